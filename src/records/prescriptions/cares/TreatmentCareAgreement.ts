/*
 * Decides whether a prior agreement is acceptable for an act, and whether it has been sent or
 * printed. checkAndShow takes the first problem from findProblem, which leaves the bounds to
 * findDateProblem, and shows at most one message. Being sent is worked out from the date and the
 * answer each time it is asked, while agreementSent is a stored field that is only filled in when
 * the constructor mappings are finalized.
 */
import {
  TreatmentCareAgreementResponse,
  TreatmentCareAgreementResponseHelper,
} from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import type { DateRange } from "../../../foundation/objects/DateRange.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";

/**
 * The order matters, since checkAndShow spreads the pair into the first two arguments of the
 * message box.
 */
type Problem = readonly [message: string, title: string];

/** A request for the AMO's prior agreement, and its answer. All acts of one quotation share the same object. */
export class TreatmentCareAgreement extends MedicalObject {
  static readonly properties = {
    ResponseCode: "ResponseCode",
    SendDate: "SendDate",
    agreementSent: "agreementSent",
  } as const;

  /**
   * The default is falsy: findProblem takes it for an answer not yet chosen, and getResponseText
   * then shows the label without a code.
   */
  ResponseCode: TreatmentCareAgreementResponse | null = TreatmentCareAgreementResponse.None;
  /** Describes the acts. */
  Care: string | null = "";
  /** `Care` holds a computed text. */
  CalculateCare = false;
  /** The motive, which is keyed in to print the form. */
  Reason: string | null = "";
  IsActeSerieAboveTreshold = false;
  IsUrgent = false;
  SendDate?: Date | null;
  HpExecute?: HpExecute | null;
  HpExecuteId?: string | null;
  /** Absent while the user hasn't said. */
  agreementSent?: boolean | null;

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return {
      ...super.ctorMappings(received),
      HpExecute: new CtorMappingInfoObject(HpExecute),
      Care: text,
      Reason: text,
    };
  }

  /**
   * This only ever sets true. An agreement that isn't sent keeps agreementSent as it was, so "not
   * said" doesn't turn into "no".
   */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    if (this.isSent()) this.agreementSent = true;
  }

  /**
   * The professional's object stays behind; HpExecuteId is still subject to the inherited check.
   */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return name !== "HpExecute" && super._isPropertySerializable(name, bag);
  }

  /** Tells the user what is wrong. The range goes from the prescription's date to that of the act. */
  checkAndShow(range: Pick<DateRange, "min" | "max">, secureType: SecureType | null): boolean {
    const problem = this.findProblem(range, secureType);
    if (problem) showAndCallback(...problem, MessageBoxButtons.Ok, MessageBoxIcon.Information);
    // The result depends on the check alone and not on what the user does with the message.
    return !problem;
  }

  /**
   * A date that is present is checked even for a paper care sheet: with a prescription of 2 March,
   * 1 March is refused on paper too, while no date at all passes. For other secure types the date
   * is asked for before the answer, so the user meets one problem at a time.
   */
  private findProblem(range: Pick<DateRange, "min" | "max">, secureType: SecureType | null): Problem | null {
    const dateProblem = this.SendDate ? findDateProblem(this.SendDate, range) : null;
    // A paper care sheet carries neither the date nor the answer.
    if (dateProblem || SecureTypeHelper.isPaperSecureType(secureType)) return dateProblem;
    if (!this.SendDate) return ["Veuillez indiquer une date d'accord.", "Date d'accord requise"];
    if (this.ResponseCode) return null;
    return ["Veuillez sélectionner la réponse donnée par l'AMO à la demande d'accord.", "Réponse non sélectionnée"];
  }

  /**
   * Gives "R - Refusé" for a code with a label, the label alone when the code is falsy, and an
   * empty text when there is no label either.
   */
  getResponseText(): string {
    const label = TreatmentCareAgreementResponseHelper.toText(this.ResponseCode) ?? "";
    return this.ResponseCode ? `${this.ResponseCode} - ${label}` : label;
  }

  getSendDateString(): string {
    return Dates.getDefaultShortDateText(this.SendDate);
  }

  /**
   * Any non-empty Reason counts, even one made of spaces.
   */
  isPrinted(): boolean {
    return Boolean(this.Reason);
  }

  uiIsPrinted(): boolean {
    return this.isPrinted();
  }

  isNotPrinted(): boolean {
    return !this.isPrinted();
  }

  uiIsNotPrinted(): boolean {
    return this.isNotPrinted();
  }

  /**
   * Either sign is enough: a date without an answer, or an answer that the helper counts as sent
   * without a date.
   */
  isSent(): boolean {
    return !Dates.isNullOrEmpty(this.SendDate) || TreatmentCareAgreementResponseHelper.isSent(this.ResponseCode);
  }

  /** Such an agreement can still be shared with further acts. */
  isLikeEmpty(): boolean {
    // Without TimeStampDatas the agreement is like empty even when it has a date or a motive. With
    // them, it must be neither sent nor printed.
    return Strings.isNullOrWhiteSpace(this.TimeStampDatas) || !(this.isSent() || this.isPrinted());
  }
}

/**
 * Compares calendar days and leaves out the time, so a date equal to either bound passes: 5 March
 * at 18:00 is accepted for an act of 5 March. A bound that is absent isn't checked, and the lower
 * one is tested first.
 */
function findDateProblem(sendDate: Date, { min, max }: Pick<DateRange, "min" | "max">): Problem | null {
  const outOfOrder = (relation: string, bound: Date): Problem => [
    `La date d'accord du ${Dates.getDefaultDateText(sendDate)} ne peut pas être ${relation} du ${Dates.getDefaultDateText(bound)}.\n\nVeuillez corriger.`,
    `Date d'accord ${relation}`,
  ];
  if (min && datePart(sendDate) < datePart(min)) return outOfOrder("antérieure à celle de la prescription", min);
  if (max && datePart(sendDate) > datePart(max)) return outOfOrder("postérieure à celle de l'acte", max);
  return null;
}
