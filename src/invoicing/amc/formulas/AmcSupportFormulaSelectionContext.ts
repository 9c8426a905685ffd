/*
 * Fetches from the server the tables needed to price one act and keeps the last set in memory. A
 * load answers from that set when its date matches or when no date is given, and otherwise sends a
 * request and replaces the set. The selection of a formula loads by date, while the look-up of a
 * default formula takes whatever is there.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { Allowance } from "../../../records/acts/allowances/Allowance.js";
import { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import { AllowanceQualifier } from "../../../records/acts/allowances/AllowanceQualifier.js";
import { AllowancePrice } from "../../../records/acts/prices/AllowancePrice.js";
import { Pmss } from "../../../records/acts/prices/Pmss.js";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { CtorMappingInfoArray } from "../../../records/core/CtorMappingInfo.js";
import { globals } from "../../../shared.js";

/**
 * The context is null exactly when success is false.
 */
type Loaded = (success: boolean, context: AmcSupportFormulaSelectionContext | null) => void;

/** The tables with which one act is priced at a date, so that a formula can be chosen without a real invoice. */
export class AmcSupportFormulaSelectionContext {
  /** The last load that succeeded. */
  static cached: { refDate: Date; context: AmcSupportFormulaSelectionContext } | null = null;

  /**
   * These names matter twice: the reply is mapped by them, and the selection copies them under the
   * same names into its billing context.
   */
  allowances: Allowance[] = [];
  allowanceDiverses: AllowanceDiverse[] = [];
  allowanceQualifiers: AllowanceQualifier[] = [];
  allowancePrices: AllowancePrice[] = [];
  amcFormulas: AmcFormula[] = [];
  pmsses: Pmss[] = [];

  /** The act that the tables are asked for. */
  static getAllowanceCode(): string {
    // The same code goes into the request and onto the act of the trial invoice, so the tables fit
    // the act that is priced.
    return globals.KelmConfig.specialityCode === SpecialityCode.MasseurKine ? AllowanceCode.AMK : AllowanceCode.AMI;
  }

  /** Without a date, the tables of any date will do. A failure is shown before the callback runs. */
  static load(date: Date | null, callback: Loaded): void {
    const Context = AmcSupportFormulaSelectionContext;
    // One date is held at a time. Loads for 2090, 2090 and 2091 send two requests, and going back
    // to 2090 would send a third.
    if (Context.cached && (!date || isSameValue(date, Context.cached.refDate))) {
      // This answer comes before load returns, unlike one from the server.
      callback(true, Context.cached.context);
      return;
    }
    // Without a date and without a former load, today's tables are fetched and remembered under
    // today's date.
    const refDate = date ?? dateNow();
    const request = {
      url: "Invoice/GetAmcSupportFormulaSelectionContext",
      params: {
        _refDate: refDate,
        _allowanceCodes: [Context.getAllowanceCode()],
        _specialityCode: globals.KelmConfig.specialityCode,
      },
      dataClass: Context,
      waitPopupMessage: "Chargement des données nécessaires à la sélection d'une formule de calcul...",
    };
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      const context = result.isSuccess() ? result.Data : null;
      // A successful reply without data counts as a failure too. The former set stays in place.
      if (!context) return result.showError(() => callback(false, null));
      // Stored before the callback, so a load made from within it is already answered from memory.
      Context.cached = { refDate, context };
      callback(true, context);
    });
  }

  /**
   * Turns the plain elements of the reply into instances, whose methods, such as
   * toAmcSupportFormula, are called later.
   */
  ctorMappings(): CtorMappings {
    return {
      allowances: new CtorMappingInfoArray(Allowance),
      allowanceDiverses: new CtorMappingInfoArray(AllowanceDiverse),
      allowanceQualifiers: new CtorMappingInfoArray(AllowanceQualifier),
      allowancePrices: new CtorMappingInfoArray(AllowancePrice),
      amcFormulas: new CtorMappingInfoArray(AmcFormula),
      pmsses: new CtorMappingInfoArray(Pmss),
    };
  }
}
