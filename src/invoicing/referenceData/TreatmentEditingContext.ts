import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { min, orderByDescending } from "../../foundation/lists/ordering.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { dateNow } from "../../foundation/objects/Values.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { Allowance } from "../../records/acts/allowances/Allowance.js";
import { AllowanceAssociation } from "../../records/acts/allowances/AllowanceAssociation.js";
import { AllowanceBeneficiary } from "../../records/acts/allowances/AllowanceBeneficiary.js";
import { AllowanceQualifier } from "../../records/acts/allowances/AllowanceQualifier.js";
import { AllowanceSmg } from "../../records/acts/allowances/AllowanceSmg.js";
import { AllowanceSpeciality } from "../../records/acts/allowances/AllowanceSpeciality.js";
import { SpecialitySaturdayIncrease } from "../../records/acts/increases/SpecialitySaturdayIncrease.js";
import * as AllowanceHelper from "../../records/acts/lookups/AllowanceHelper.js";
import { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";
import { ExecutingHp } from "../../records/people/professionals/ExecutingHp.js";
import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { AmoCodificationManager } from "./AmoCodificationManager.js";
import { AmoRateGettingContext } from "./AmoRateGettingContext.js";
import { IncreaseManager } from "./IncreaseManager.js";
import * as ObjectLoader from "./loading/ObjectLoader.js";

/** The tables against which the acts of a treatment are entered. */
export class TreatmentEditingContext extends AmoRateGettingContext {
  allowances: Allowance[] = [];
  allowanceAssociations: AllowanceAssociation[] = [];
  allowanceBeneficiaries: AllowanceBeneficiary[] = [];
  /** Latest first: the price in force is the first that has begun. */
  allowancePrices: AllowancePrice[] = [];
  allowanceQualifiers: AllowanceQualifier[] = [];
  allowanceSpecialities: AllowanceSpeciality[] = [];
  allowanceSmgs: AllowanceSmg[] = [];
  /** Both lists stay here, so that a context that is rebuilt from this one can make its own increase manager. */
  _publicHolidayDates: Date[] = [];
  _specialitySaturdayIncreases: SpecialitySaturdayIncrease[] = [];
  executingHps: ExecutingHp[] = [];
  hpExecutes: HpExecute[] = [];
  increaseManager = new IncreaseManager(Date);
  amoCodificationManager = new AmoCodificationManager();

  static override getLoadingUrl(): string {
    return "Invoice/GetTreatmentEditingContext";
  }

  static override getLoadingUrlParams(): object {
    // Dates leave as UTC, where noon is still the same day.
    const noon = dateNow();
    noon.setHours(12);
    return {
      _currentDate: noon,
      _specialityCode: this.getSpecialityCode(),
      _currentInvoicingNumber: "",
      _addOnlyCpe: true,
    };
  }

  static override getLoadingWaitMessage(): string | null {
    return "Chargement des données pour<br />la saisie de la prescription...";
  }

  /** The practice has changed its holidays. Tables that are still on their way may lack the change, so they aren't kept. */
  static forgetHolidays(): void {
    const loaded = ObjectLoader.getLoadedSingleton(TreatmentEditingContext);
    if (!loaded) {
      ObjectLoader.removeLoadedSingleton(TreatmentEditingContext);
      return;
    }
    // Each year is requested again once it is needed.
    loaded._publicHolidayDates = [];
    loaded.initIncreaseManager();
  }

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      allowances: new CtorMappingInfoArray(Allowance),
      allowanceAssociations: new CtorMappingInfoArray(AllowanceAssociation),
      allowanceBeneficiaries: new CtorMappingInfoArray(AllowanceBeneficiary),
      allowancePrices: new CtorMappingInfoArray(AllowancePrice),
      allowanceQualifiers: new CtorMappingInfoArray(AllowanceQualifier),
      allowanceSpecialities: new CtorMappingInfoArray(AllowanceSpeciality),
      allowanceSmgs: new CtorMappingInfoArray(AllowanceSmg),
      publicHolidayDates: new CtorMappingInfoArray(Date, "_publicHolidayDates"),
      specialitySaturdayIncreases: new CtorMappingInfoArray(SpecialitySaturdayIncrease, "_specialitySaturdayIncreases"),
      amoCodificationManager: new CtorMappingInfoObject(AmoCodificationManager),
      executingHps: new CtorMappingInfoArray(ExecutingHp),
      hpExecutes: new CtorMappingInfoArray(HpExecute),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this.allowancePrices = orderByDescending(this.allowancePrices, (price) => price.ApplicationDate);
    this.initIncreaseManager();
    this.amoCodificationManager ??= new AmoCodificationManager();
  }

  private initIncreaseManager(): void {
    this.increaseManager = new IncreaseManager(Date, this._publicHolidayDates, this._specialitySaturdayIncreases);
  }

  /** The acts with which a secondary act may be invoiced on a day; with a speciality, those that it may invoice. */
  getCompatibleSupportAllowances(
    secondaryAllowanceCode: string | null | undefined,
    executionDate: Date | null | undefined,
    fromCdcSv: boolean,
    specialityCode?: SpecialityCode,
  ): Allowance[] {
    const search = [
      this.allowances,
      this.allowanceAssociations,
      secondaryAllowanceCode,
      executionDate,
      fromCdcSv,
    ] as const;
    return specialityCode === undefined
      ? AllowanceHelper.getCompatibleSupportAllowances(...search)
      : AllowanceHelper.getCompatibleSupportAllowances(...search, this.allowanceSpecialities, specialityCode);
  }

  /** The server may send only the acts of the invoicing in progress, and the usual act need not be among them. */
  override getPreferedAllowanceCodeForInvoicingSimulation(hpSpecialityCode: SpecialityCode): string {
    const ratedCodes = new Set(this.allowanceDiverses.map((row) => row.AllowanceCode));
    const acts = this.allowances.filter((act) => act.isSupport() && ratedCodes.has(act.AllowanceCode));
    const code = min(acts, (act) => act.AllowanceCode);
    return Strings.isNullOrWhiteSpace(code)
      ? super.getPreferedAllowanceCodeForInvoicingSimulation(hpSpecialityCode)
      : code;
  }
}
