import { randomUUID } from "node:crypto";
import { BeneficiaryAmoServiceCode } from "../../src/codes/amc/BeneficiaryAmoServiceCode.js";
import { RightsSupportType } from "../../src/codes/amc/RightsSupportType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { Host } from "./Host.js";
import type { Json } from "./json.js";
import { NodePage } from "./NodePage.js";
import { insurerCode } from "./PracticeServer.js";
import { attestation, cardWith, disease, header, invoicesScreen, summary, User } from "./User.js";

export const views = {
  header: "PW_EditPrescriptionHeader",
  amo: "PW_SelectAmoDataToEdit",
  amc: "PW_SelectAmcSupportAction",
  maternity: "PW_EditAmoSupportedCareType_SpecificMaternity",
  ald: "PW_EditAmoSupportedCareType_SpecificAld",
  risk: "PW_EditAmoSupportedCareType",
  accident: "PW_EditWorkAccidentInfos",
  freeCare: "PW_EditFreeCareInfos",
  newTreatment: "PW_CreateTreatment",
  treatment: "PW_EditTreatment",
  agreement: "PW_EditTreatmentAgreement",
} as const;

/** Cards, by their coverage. */
export const cards = { ald: { ald: "1" }, maternity: { ald: "1", coverage: "0103" }, localPlan: { coverage: "0105" } };

export const acsService = {
  BeneficiaryAmoService: true,
  BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode.AcsSocialAmo,
  BeneficiaryAmoServiceBegin: "2021-01-01T00:00:00",
  BeneficiaryAmoServiceEnd: "2021-12-31T00:00:00",
};

export const accident = {
  atDate: "2021-02-01T00:00:00",
  amoCodeExists: true,
  regimeCode: "01",
  caisseCode: "751",
  centreCode: "0001",
  atNumberExists: false,
};

export interface Situation {
  readonly secureType?: SecureType;
  readonly card?: Parameters<typeof cardWith>[0];
  /** What the AMO support of the patient's file holds besides the card's data. */
  readonly onFile?: object;
  /** The file holds the attestation of a mutual. */
  readonly hasMutual?: boolean;
}

/** The button to press, by the start of an alert's title. Any other alert gets its first button. */
export type Buttons = Readonly<Record<string, string>>;

const mostAlerts = 12;

/** One patient's prescriptions, entered view by view and handed back as the server's JSON. */
export class Entry {
  /** The titles of the alerts since the run began. */
  alerts: string[] = [];
  buttons: Buttons = {};

  private constructor(
    readonly user: User,
    readonly patient: Json,
    readonly situation: Situation,
  ) {}

  static async open(situation: Situation = {}): Promise<Entry> {
    const { secureType = SecureType.SV_Visite, card, onFile, hasMutual } = situation;
    const user = new User(await Host.open(new NodePage()));
    await user.signIn(secureType);
    const patient = await user.admit(cardWith(card));
    Object.assign(patient.AmoSupport, onFile);
    if (hasMutual) {
      patient.AttestationAmcSupportId = randomUUID();
      const stored = { Id: patient.AttestationAmcSupportId, TimeStampDatas: "v1", AmcCode: insurerCode };
      patient.AttestationAmcSupport = attestation({
        ...stored,
        RightsSupportType: RightsSupportType.PatientFile,
      }).amcSupport;
    }
    return new Entry(user, patient, situation);
  }

  get host(): Host {
    return this.user.host;
  }

  get onShow(): string | undefined {
    return this.host.screen?.subject;
  }

  async create(operation: "createPrescription" | "startInvoicing" = "createPrescription"): Promise<void> {
    await this.start(operation, this.patient);
    await this.fill(views.header, header);
  }

  edit(id: string, operation: "editOrConsultPrescription" | "renewPrescription" = "editOrConsultPrescription") {
    return this.start(operation, this.host.server.getPrescription(id));
  }

  /** Stores a prescription of one injection a day, for a disease unless the steps say otherwise. */
  async store(steps: () => Promise<unknown> = () => this.chooseRisk(disease), ald = false): Promise<string> {
    await this.create();
    await steps();
    await this.addTreatment(ald);
    return (await this.save()).Id;
  }

  /** The questions that come before the view are answered as they stand. */
  async jump(view: string, id?: string): Promise<void> {
    await this.user.jump(view, id);
    await this.answerAlerts();
    for (const earlier of [views.maternity, views.ald]) {
      if (this.onShow === earlier && view !== earlier && view.startsWith(views.risk)) await this.answer();
    }
  }

  /** Validates the view on show, and tells whether the answer was accepted. */
  async answer(changes: object = {}): Promise<boolean> {
    const view = this.onShow ?? "";
    // The attestation comes back under another name.
    await this.user.validate(view, { amcSupport: this.user.view.prescriptionAmcSupport, ...changes });
    await this.answerAlerts();
    return this.onShow !== view;
  }

  /** Answers one view, and goes back to the summary. Gives false after a refusal, or where the view isn't reached. */
  async fill(view: string, changes: object = {}, id?: string): Promise<boolean> {
    await this.jump(view, id);
    const isAccepted = this.onShow === view && (await this.answer(changes));
    await this.back();
    return isAccepted;
  }

  async chooseRisk(risk: object, aldSpecificQuestionResponse?: number): Promise<boolean> {
    if (aldSpecificQuestionResponse === undefined) return this.fill(views.risk, risk);
    await this.jump(views.ald);
    await this.answer({ aldSpecificQuestionResponse });
    const isAccepted = await this.answer(risk);
    await this.back();
    return isAccepted;
  }

  addTreatment(ald = false, act = "IM"): Promise<boolean> {
    const cares = [{ ...this.user.care("08:00", act), ald }];
    return this.fill(views.newTreatment, { ...this.user.treatment({}, 2), cares });
  }

  /** Passes every step unseen, from the header to the treatments. */
  async passSteps(): Promise<void> {
    for (const view of [views.header, views.newTreatment]) {
      await this.jump(view);
      await this.back();
    }
  }

  async back(): Promise<void> {
    while (this.onShow && this.onShow !== summary) await this.host.answer(this.onShow, { action: "Back" });
  }

  /** The prescription as it is sent, or null where the save is refused. */
  async save(): Promise<Json> {
    const saves = () => this.host.requestsOf("Invoice/SavePrescription");
    const count = saves().length;
    await this.user.save();
    await this.answerAlerts();
    return saves()[count]?.params._prescriptionSavingInfo.PrescriptionToSave ?? null;
  }

  /** The same, but the server keeps the prescription as it was. */
  async peekSave(): Promise<Json> {
    const { prescriptions } = this.host.server;
    const before = [...prescriptions];
    const sent = await this.save();
    for (const [id, prescription] of before) prescriptions.set(id, prescription);
    return sent;
  }

  /** After the save of an invoicing: the invoices as they are stored, or none where it has stopped. */
  async confirmInvoices(): Promise<Json[]> {
    const { invoices } = this.host.server;
    const count = invoices.length;
    if (await this.user.isAtInvoicingEntry()) {
      await this.host.run(invoicesScreen.confirm);
      await this.answerAlerts();
    }
    if (this.onShow || !(await this.user.isAtInvoices())) return [];
    await this.host.run(invoicesScreen.confirm);
    await this.answerAlerts();
    return invoices.slice(count);
  }

  private async start(operation: string, subject: Json): Promise<void> {
    this.alerts = [];
    this.host.screens.length = 0;
    this.host.messages.length = 0;
    this.host.replies.length = 0;
    await this.host.call(operation, subject);
    await this.answerAlerts();
  }

  private async answerAlerts(): Promise<void> {
    for (let count = 0; this.host.screen?.name === "AlertOpen"; count++) {
      const { title, buttonsText } = this.host.screen.request;
      if (count > mostAlerts) throw new Error(`The alerts go round in circles: ${this.alerts.slice(-3)}`);
      this.alerts.push(title);
      const chosen = Object.entries(this.buttons).find(([start]) => title.startsWith(start));
      await this.user.press(chosen?.[1] ?? buttonsText[0]);
    }
  }
}
