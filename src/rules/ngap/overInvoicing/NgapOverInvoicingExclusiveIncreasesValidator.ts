import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingValidatorAbs } from "./NgapOverInvoicingValidatorAbs.js";
import { addedAmong, invoicedAmong } from "./passageActs.js";

/** Of two increases that one passage may not both earn, one is invoiced and the other is added. */
export abstract class NgapOverInvoicingExclusiveIncreasesValidator extends NgapOverInvoicingValidatorAbs {
  protected abstract isInvoicedIncrease(act: NgapCareSessionItem): boolean;

  protected abstract isAddedIncrease(act: NgapCareSessionItem): boolean;

  /** An act outside the nomenclature may have an increase on its line, but not in its fee. */
  protected findOverInvoicedAct(session: NgapCareSession): NgapCareSessionItem | undefined {
    if (!this.getCausingActs(session).length) return undefined;
    return invoicedAmong(session.careSessionItems).find(
      (act) => act.allowanceCode !== AllowanceCode.HN && this.isInvoicedIncrease(act),
    );
  }

  protected getCausingActs(session: NgapCareSession): NgapCareSessionItem[] {
    return addedAmong(session.careSessionItems).filter((act) => this.isAddedIncrease(act));
  }

  protected explainExclusion(invoiced: string, added: string): string {
    return `il n'est pas autorisé de facturer une ${invoiced} et une ${added} pour un même passage`;
  }
}
