/*
 * Detects that acts added to a passage undo the single-act condition of a MAU already invoiced.
 * The support acts are counted, invoiced and added together, and with more than one the invoiced
 * MAU is reported. The added support acts are then named as the cause, both in the question and to
 * the inherited code.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingValidatorAbs } from "./NgapOverInvoicingValidatorAbs.js";
import type { OverInvoicingWording } from "./overInvoicingQuestion.js";
import { addedAmong, describeAct, invoicedAmong, isMau, mauDescription } from "./passageActs.js";

/** An act is added to one that was invoiced with the increase for a single act. */
export class NgapOverInvoicingMauValidator extends NgapOverInvoicingValidatorAbs {
  /** An assessment (DI) leaves an act single, and so does the IFI that it brings. */
  protected findOverInvoicedAct(session: NgapCareSession): NgapCareSessionItem | undefined {
    const uncounted = AllowanceCode.RemoveMauExcludedAllowanceCodeLogic;
    // One invoiced act and one added act count as two, unless the code of either is in the list.
    const cares = session.getSupportActs().filter(({ allowanceCode }) => !uncounted.includes(allowanceCode));
    // Without an invoiced MAU the search gives undefined too, however many acts there are.
    return cares.length > 1 ? invoicedAmong(session.careSessionItems).find(isMau) : undefined;
  }

  protected getCausingActs(session: NgapCareSession): NgapCareSessionItem[] {
    return addedAmong(session.getSupportActs());
  }

  protected getWording(_mau: NgapCareSessionItem, session: NgapCareSession): OverInvoicingWording {
    const invoiced = invoicedAmong(session.getSupportActs()).map(describeAct);
    // Said only when exactly one support act was invoiced, as the sentence names it as the single
    // act.
    const remark =
      invoiced.length === 1
        ? `Lors de l'établissement de cette facture, cette majoration était autorisée car il n'y avait que l'acte <strong>${invoiced[0]}</strong> (acte unique).`
        : undefined;
    return {
      subject: "de MAU",
      invoiced: { description: mauDescription, isIncrease: true, remark },
      added: { descriptions: this.getCausingActs(session).map(describeAct), isIncrease: false },
      reason: "le passage contient dans ce cas plusieurs actes au lieu de 1 seul",
      target: "les actes ajoutés",
      mayBeFree: true,
    };
  }
}
