import { randomUUID } from "node:crypto";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import type { Message } from "./Host.js";
import type { Json } from "./json.js";
import { insurerCode } from "./PracticeServer.js";
import {
  attestation,
  attestationForFile,
  disease,
  header,
  invoicesScreen,
  summary,
  type User,
  type Visits,
} from "./User.js";

/** "silent": the host has nothing to show, and nothing to wait for. */
export type RoadEnd = "PW_PrescriptionSaved" | "PW_PrescriptionCanceled" | "silent";

interface Care {
  visits?: Visits;
  days?: number;
  /** In March 2021. */
  firstDay?: number;
}

/** The AMC part that the user types for the first act, in place of the 5.04 of the STS. */
export const correctedAmcPart = 4;

const mostMoves = 60;
const mostTries = 3;

/**
 * An invoicing of home visits with a mutual in third paying: a convention is chosen, and an AMC part corrected. The
 * user acts on whatever is on show, so she finds her way after any mishap, and she accepts every offer to try again.
 */
export class InvoicingRoad {
  /** What the user does with the invoices once she has corrected them; after the list, she confirms them. */
  readonly lastMoves: string[] = [];
  /** What she types when she corrects an invoice's mutual. */
  newMutual: object = attestationForFile("NEW");
  private readonly entries: Map<string, object>;
  private readonly alertsSeen: string[] = [];
  private firstMessage = 0;
  private hasOpenedActs = false;
  private hasOpenedAmount = false;

  constructor(
    private readonly user: User,
    private readonly patient: Json,
    { visits = { "08:00": ["PLU", "IM"] }, days = 2, firstDay = 1 }: Care = {},
  ) {
    this.entries = new Map([
      ["PW_EditPrescriptionHeader", header],
      ["PW_SelectAmcSupportAction", attestation({ Id: randomUUID(), AmcCode: insurerCode })],
      ["PW_EditAmoSupportedCareType", disease],
      ["PW_CreateTreatment", user.treatment(visits, days, firstDay)],
    ]);
  }

  async play(operation = "startInvoicing"): Promise<RoadEnd> {
    await this.start(operation);
    return this.goOn();
  }

  start(operation = "startInvoicing"): Promise<void> {
    this.firstMessage = this.user.host.messages.length;
    return this.user.host.call(operation, this.patient);
  }

  /** Plays up to the end, or until the condition holds before a move. */
  async goOn(until?: () => boolean | Promise<boolean>): Promise<RoadEnd> {
    const { host } = this.user;
    for (let move = 0; move < mostMoves; move++) {
      if (await until?.()) return "silent";
      if (host.screen) await this.answer(host.screen);
      else if (await this.user.isAtInvoices()) await this.reviewInvoices();
      else if (await this.user.isAtInvoicingEntry()) await host.run(invoicesScreen.confirm);
      else return host.subjects().slice(this.firstMessage).find(isEndView) ?? "silent";
    }
    throw new Error(`The run goes round in circles: ${host.subjects().slice(-6).join(", ")}`);
  }

  private async answer({ name, subject, request }: Message): Promise<void> {
    const { user } = this;
    if (name === "AlertOpen") return this.answerAlert(subject, request.buttonsText);
    if (subject === summary) return this.leaveSummary(request.data);
    if (await user.isCorrectingMutual()) return user.validate(subject, this.newMutual);
    if (name === "ShowUi") return user.validate(subject, this.entries.get(subject));
    if (subject === "EditInvoiceItems" && !this.hasOpenedAmount) {
      this.hasOpenedAmount = true;
      return user.host.ask("openEditAmcPart", [0]);
    }
    const choice = {
      AmcConventionList: { amcConventionIndex: 1 },
      EditAmcAmount: { amount: correctedAmcPart },
      SelectEditStsAction: { action: PhaseAmcAction.CorrectAmcInfos },
    }[subject];
    return user.host.answer(subject, { success: true, ...choice });
  }

  private leaveSummary(shown: Json): Promise<void> {
    const isEntered = [
      shown.prescriberDescription,
      shown.amcCoverage.includes(insurerCode),
      shown.riskType,
      shown.treatments.length,
    ];
    const missing = [...this.entries.keys()].find((_view, index) => !isEntered[index]);
    return missing ? this.user.jump(missing) : this.user.save();
  }

  private answerAlert(title: string, buttons: string[]): Promise<void> {
    this.alertsSeen.push(title);
    const isHopeless = this.alertsSeen.filter((seen) => seen === title).length > mostTries;
    return this.user.host.answer(title, { selectedIndex: isHopeless ? buttons.length - 1 : 0 });
  }

  private reviewInvoices(): Promise<void> {
    const script = this.hasOpenedActs ? (this.lastMoves.shift() ?? invoicesScreen.confirm) : invoicesScreen.openActs;
    this.hasOpenedActs = true;
    return this.user.host.run(script);
  }
}

export const isEndView = (subject: string): subject is Exclude<RoadEnd, "silent"> =>
  subject === "PW_PrescriptionSaved" || subject === "PW_PrescriptionCanceled";
