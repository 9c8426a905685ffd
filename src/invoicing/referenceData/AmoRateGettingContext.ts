import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import { AllowanceDiverse } from "../../records/acts/allowances/AllowanceDiverse.js";
import { AmoCoverage } from "../../records/amo/coverages/AmoCoverage.js";
import { AmoCoverageAllowance } from "../../records/amo/coverages/AmoCoverageAllowance.js";
import { AmoCoverageSpeciality } from "../../records/amo/coverages/AmoCoverageSpeciality.js";
import { CtorMappingInfoArray } from "../../records/core/CtorMappingInfo.js";
import { globals } from "../../shared.js";
import * as choiceLists from "./coverages/choiceLists.js";
import * as coverageTexts from "./coverages/coverageTexts.js";
import * as equivalence from "./coverages/equivalence.js";
import type { ILoadableObjectByUrl, LoadingCallback } from "./loading/ILoadableObjectByUrl.js";
import * as ObjectLoader from "./loading/ObjectLoader.js";

const usualActs: Readonly<Partial<Record<SpecialityCode, string>>> = {
  [SpecialityCode.Infirmier]: AllowanceCode.AMI,
  [SpecialityCode.MasseurKine]: AllowanceCode.AMC,
  [SpecialityCode.Orthoptiste]: AllowanceCode.AMY,
  [SpecialityCode.Orthophoniste]: AllowanceCode.AMO,
};

/** The tables of mandatory coverages for the practice's speciality, and what they tell outside any invoice. */
export class AmoRateGettingContext extends WithOperations(ObservableObject, coverageTexts, choiceLists, equivalence) {
  allowanceDiverses: AllowanceDiverse[] = [];
  amoCoverages: AmoCoverage[] = [];
  amoCoverageAllowances: AmoCoverageAllowance[] = [];
  amoCoverageSpecialities: AmoCoverageSpeciality[] = [];
  /** The coverages that the pricing has already accepted: text or code, then regime and speciality. */
  knowedCoverageKeys: string[] | null = null;

  static getLoadingUrl(): string {
    return "Invoice/GetAmoRateGettingContext";
  }

  static getLoadingUrlParams(): object {
    return { _specialityCode: this.getSpecialityCode() };
  }

  static getLoadingWaitMessage(): string | null {
    return "Chargement des données de couverture...";
  }

  /** A derived class loads a singleton of its own. */
  static startSingletonLoading(): void {
    ObjectLoader.startSingletonLoading(this);
  }

  static waitOnSingletonLoading<T extends object>(this: ILoadableObjectByUrl<T>, callback: LoadingCallback<T>): void {
    ObjectLoader.waitOnSingletonLoading(this, callback);
  }

  static getSpecialityCode(): SpecialityCode {
    return globals.KelmConfig.specialityCode;
  }

  getSpecialityCode(): SpecialityCode {
    return AmoRateGettingContext.getSpecialityCode();
  }

  ctorMappings(_received: unknown): CtorMappings {
    return {
      allowanceDiverses: new CtorMappingInfoArray(AllowanceDiverse),
      amoCoverages: new CtorMappingInfoArray(AmoCoverage),
      amoCoverageAllowances: new CtorMappingInfoArray(AmoCoverageAllowance),
      amoCoverageSpecialities: new CtorMappingInfoArray(AmoCoverageSpeciality),
    };
  }

  /** For derived contexts; the rebuild has already made an empty list of each absent table. */
  finalizeCtorMappings(): void {}

  /** A coverage has a rate only for an act, so the pricing simulates this one. */
  getPreferedAllowanceCodeForInvoicingSimulation(hpSpecialityCode: SpecialityCode): string {
    const code = usualActs[hpSpecialityCode];
    if (!code) throw new NotImplementedException(`Le cas de la spécialité ${hpSpecialityCode} n'est pas implémentée.`);
    return code;
  }
}
