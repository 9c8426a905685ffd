import type { DefaultAmcFormulaCode } from "../../codes/amcPhase/DefaultAmcFormulaCode.js";
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import type { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { AbstractMethodException } from "../../foundation/exceptions/AbstractMethodException.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { isSameValue } from "../../foundation/objects/comparer.js";
import { AllowanceIkAbatement } from "../../records/acts/allowances/AllowanceIkAbatement.js";
import { getPmss } from "../../records/acts/getPmss.js";
import { getAllowancePrice } from "../../records/acts/lookups/prices.js";
import type { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";
import { Pmss } from "../../records/acts/prices/Pmss.js";
import { AmcFormula } from "../../records/amc/formulas/AmcFormula.js";
import { getAmcFormula } from "../../records/amc/getAmcFormula.js";
import { Amo } from "../../records/amo/Amo.js";
import { AmoCodification } from "../../records/amo/AmoCodification.js";
import { AmoAllowingAtFseSending } from "../../records/amo/accidents/AmoAllowingAtFseSending.js";
import { AmoRefusingAvpFse } from "../../records/amo/accidents/AmoRefusingAvpFse.js";
import { AmoRegimeAcceptingAtFse } from "../../records/amo/accidents/AmoRegimeAcceptingAtFse.js";
import { AmoRegimeCoveringAtRisk } from "../../records/amo/accidents/AmoRegimeCoveringAtRisk.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { engine } from "../../shared.js";
import { AmcNormedTablesManager } from "../amc/normedTables/AmcNormedTablesManager.js";
import { getAmcNormedTablesManager } from "../helpers/requests/referenceManagers.js";
import { TreatmentEditingContext } from "../referenceData/TreatmentEditingContext.js";

type ManagerCallback = (success: boolean, manager: AmcNormedTablesManager | null) => void;

/** A billing context comes with the invoices of its run, and is never loaded on its own as its base is. */
function refuseLoading(): never {
  throw new AbstractMethodException();
}

/** The tables with which the acts of an invoicing run are priced, and the answers that hold for all its invoices. */
export class BillingContext extends TreatmentEditingContext {
  static override getLoadingUrl = refuseLoading;
  static override getLoadingUrlParams = refuseLoading;
  static override getLoadingWaitMessage = refuseLoading;
  static override startSingletonLoading = refuseLoading;
  static override waitOnSingletonLoading = refuseLoading;

  aldForcingAlreadyAccepted = false;
  aldForcingAlreadyRefused = false;
  invoiceStepMode?: InvoiceStepMode;
  /** A prescription was corrected after the run's invoices were numbered: only new ones would hold the correction. */
  areInvoicesOutdated?: boolean;
  /** The run's own list, which outlives these invoices. */
  correctedPrescriptionIds: string[] = [];

  /** The organisations that the run's prescriptions, patients and cards name. */
  amoes: Amo[] = [];
  amoCodifications: AmoCodification[] = [];
  // Which insurers take the FSE of an accident at work (AT) or in private life (AVP).
  amoAllowingAtFseSending: AmoAllowingAtFseSending[] = [];
  amoRefusingAvpFse: AmoRefusingAvpFse[] = [];
  amoRegimeAcceptingAtFse: AmoRegimeAcceptingAtFse[] = [];
  amoRegimeCoveringAtRisk: AmoRegimeCoveringAtRisk[] = [];
  /** The monthly social-security ceilings. */
  pmsses: Pmss[] = [];
  amcFormulas: AmcFormula[] = [];
  allowanceIkAbatements: AllowanceIkAbatement[] = [];

  private _amcNormedTablesManager: AmcNormedTablesManager | null = null;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      amoes: new CtorMappingInfoArray(Amo),
      amoesAllowingAtFseSending: new CtorMappingInfoArray(AmoAllowingAtFseSending, "amoAllowingAtFseSending"),
      amoesRefusingAvpFse: new CtorMappingInfoArray(AmoRefusingAvpFse, "amoRefusingAvpFse"),
      amoesRegimeAcceptingAtFse: new CtorMappingInfoArray(AmoRegimeAcceptingAtFse, "amoRegimeAcceptingAtFse"),
      amoesRegimeCoveringAtRisk: new CtorMappingInfoArray(AmoRegimeCoveringAtRisk, "amoRegimeCoveringAtRisk"),
      amoCodifications: new CtorMappingInfoArray(AmoCodification),
      pmsses: new CtorMappingInfoArray(Pmss),
      amcFormulas: new CtorMappingInfoArray(AmcFormula),
      amcNormedTablesManager: new CtorMappingInfoObject(AmcNormedTablesManager, "_amcNormedTablesManager"),
      allowanceIkAbatements: new CtorMappingInfoArray(AllowanceIkAbatement),
    };
  }

  /** A fund's row of table 11.4. */
  getAvpRefusal({ RegimeCode, CaisseCode }: Amo): AmoRefusingAvpFse | null {
    const isOfFund = (row: AmoRefusingAvpFse) => row.RegimeCode === RegimeCode && row.CaisseCode === CaisseCode;
    return singleOrDefault(this.amoRefusingAvpFse, null, isOfFund);
  }

  getPmss(refDate: Date): Pmss | null {
    return getPmss(this.pmsses, refDate);
  }

  /** Gives an invoice the ceiling that its AMC formulas read, or tells the user that there is none. */
  initPmssAmount(invoice: Invoice, callback: (success: boolean) => void): void {
    const refDate = invoice.getAmcRightsReferenceDate();
    const pmss = this.getPmss(refDate);
    if (pmss) {
      invoice.pmssAmount = pmss.Amount;
      callback(true);
      return;
    }
    showAndCallback(
      `Le montant du Plafond Mensuel de la Sécurité Sociale (PMSS) n'a pas pu être déterminé à la date du ${Dates.getDefaultDateText(refDate)}.`,
      "Montant du PMSS non défini",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Error,
      () => callback(false),
    );
  }

  getDefaultAmcFormula(code: DefaultAmcFormulaCode): AmcFormula | null {
    return getAmcFormula(this.amcFormulas, code);
  }

  getAllowancePrice(code: string, refDate: Date, specialityCode: SpecialityCode): AllowancePrice | null {
    return getAllowancePrice(this.allowancePrices, code, refDate, specialityCode);
  }

  /** The prices, of every speciality, that start on the same date as the speciality's latest. */
  getAllowancePrices(refDate: Date, specialityCode: SpecialityCode): AllowancePrice[] {
    // The table is held from the latest date to the earliest.
    const latest = this.allowancePrices.find(
      (price) => price.SpecialityCode === specialityCode && Dates.compare(price.ApplicationDate, refDate) <= 0,
    );
    if (!latest) return [];
    return this.allowancePrices.filter((price) => isSameValue(price.ApplicationDate, latest.ApplicationDate));
  }

  getLoadedAmcNormedTablesManager(): AmcNormedTablesManager | null {
    return this._amcNormedTablesManager;
  }

  /** Without a callback nothing is loaded. A failure is shown, and the next call asks again. */
  getAmcNormedTablesManager(): AmcNormedTablesManager | null;
  getAmcNormedTablesManager(callback: ManagerCallback): void;
  getAmcNormedTablesManager(callback?: ManagerCallback): AmcNormedTablesManager | null {
    const manager = this._amcNormedTablesManager;
    if (manager) callback?.(true, manager);
    else if (callback) this.loadAmcNormedTablesManager(callback);
    return manager;
  }

  resetAmcNormedTablesManager(): void {
    this._amcNormedTablesManager = null;
  }

  /** Calls back once the user has left the list, or at once where it can't be loaded or shown. */
  showAmcConventionsList(callback: () => void): void {
    const leave = () => {
      // The user may have changed the conventions, and tables that can't be shown are of no use.
      this.resetAmcNormedTablesManager();
      callback();
    };
    guarded(leave, [], (done, resume) =>
      this.getAmcNormedTablesManager(
        resume((_success, manager) => {
          if (!manager) return done();
          engine.UiProvider.singleton.engine2ui.openAmcConventionListRequired(manager.getAmcConventions(), done);
        }),
      ),
    );
  }

  private loadAmcNormedTablesManager(callback: ManagerCallback): void {
    getAmcNormedTablesManager(
      (manager) => {
        this._amcNormedTablesManager = manager;
        callback(true, manager);
      },
      (result) => {
        // Not as an error: its box would open the caller's wait popup again after the caller has closed it.
        result.showMessage();
        callback(false, null);
      },
    );
  }
}
