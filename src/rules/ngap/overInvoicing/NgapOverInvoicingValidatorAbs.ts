import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { getSupplementLines } from "../covid/getSupplementLines.js";
import { removeAny } from "../removals/choices.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import { NgapOverInvoicingResponse } from "./NgapOverInvoicingResponse.js";
import { amoControlMessage, buildOverInvoicingQuestion, type OverInvoicingWording } from "./overInvoicingQuestion.js";

const { None, RemoveCare, MakeCareFree, AllowOverInvoicing } = eNgapOverInvoicingResponse;

/** It fails exactly when it has a question to ask. */
export interface NgapOverInvoicingValidationResult {
  success: boolean;
  messageBoxInfo: MessageBoxInfo | null;
}

/** Checks a passage for one kind of over-invoicing. What is invoiced can't change, so the added acts must give way. */
export abstract class NgapOverInvoicingValidatorAbs {
  static getAmoControlMessage(): string {
    return amoControlMessage;
  }

  /** The first invoiced act that is no longer due, now that the passage holds more. */
  protected abstract findOverInvoicedAct(session: NgapCareSession): NgapCareSessionItem | undefined;

  /** The added acts that an answer removes or makes free. */
  protected abstract getCausingActs(session: NgapCareSession): NgapCareSessionItem[];

  protected abstract getWording(invoicedAct: NgapCareSessionItem, session: NgapCareSession): OverInvoicingWording;

  /** Applies the previous answer. Without one it gives the question, whose answer only goes to `onAnswer`. */
  validateOverInvoicing(
    session: NgapCareSession,
    previousResponse: NgapOverInvoicingResponse,
    onAnswer: (response: NgapOverInvoicingResponse) => void,
  ): NgapOverInvoicingValidationResult {
    // What a HAD or SSIAD pays is no concern of the insurance.
    const act = session.isOnlyHadSsiadCares() ? undefined : this.findOverInvoicedAct(session);
    if (act && previousResponse.getResponse() === None) {
      const messageBoxInfo = buildOverInvoicingQuestion(act, this.getWording(act, session), (answer) =>
        onAnswer(new NgapOverInvoicingResponse(previousResponse.getOverInvoicingType(), answer)),
      );
      return { success: false, messageBoxInfo };
    }
    if (act) this.apply(previousResponse, session);
    return { success: true, messageBoxInfo: null };
  }

  protected removeCare(session: NgapCareSession): void {
    const acts = this.getCausingActs(session);
    removeAny(session, [...acts, ...getSupplementLines(session, acts)]);
  }

  /** An act outside the nomenclature can't be free, and costs the insurance nothing. */
  protected makeCareFree(session: NgapCareSession): void {
    const acts = this.getCausingActs(session).filter(({ allowanceCode }) => allowanceCode !== AllowanceCode.HN);
    const travel = acts.flatMap((act) => session.makeCareSessionItemFree(act, true, false));
    removeAny(session, [...travel, ...getSupplementLines(session, acts)]);
  }

  private apply(response: NgapOverInvoicingResponse, session: NgapCareSession): void {
    const answer = response.getResponse();
    if (answer !== AllowOverInvoicing) {
      response.yieldingLines.push(...this.getCausingActs(session).map(({ invoiceItem }) => invoiceItem));
    }
    if (answer === RemoveCare) this.removeCare(session);
    else if (answer === MakeCareFree) this.makeCareFree(session);
    else if (answer !== AllowOverInvoicing) throw new InvalidEnumException("Kelm.Ngap.OverInvoicingResponse", answer);
    response.incrementTreatedOverInvoicingCount();
  }
}
