import { randomUUID } from "node:crypto";
import { AllowancePriceLocation } from "../../src/codes/acts/AllowancePriceLocation.js";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { EditingDiseaseSpecificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { CareDurationType } from "../../src/codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../src/codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../src/codes/prescriptions/CareLocationType.js";
import { InvoiceStep } from "../../src/codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../src/codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { testGroup101 } from "../../src/shell/testPage/testCard.js";
import { cardNurse, hpExecuteIdOf } from "../../src/simulation/referenceData/nurse/professionals.js";
import type { Host } from "./Host.js";
import type { Json } from "./json.js";
import { insurerCode, prescriber } from "./PracticeServer.js";
import { today } from "./simulation.js";

export const summary = "PW_PrescriptionSummary";

/** What the buttons of the invoices screen evaluate. */
export const invoicesScreen = {
  confirm: `TheStepJumper.validateUiInput(TheInvoiceStepContext, (isValid) => {
    if (isValid) InvoiceStepWizard.terminateCurrentStep({ goBack: false });
  })`,
  goBack: "InvoiceStepWizard.terminateCurrentStep({ goBack: true })",
  cancel: "InvoiceStepWizard.cancel()",
  openActions: "MobileUiProvider.singleton.ui2engine.openSelectEditStsActionOnInvoice(0, () => {})",
  /** The acts are edited on a copy, which the host puts in the place of the invoice. */
  openActs: `MobileUiProvider.singleton.ui2engine.openEditInvoiceItems(0, (success, invoice) => {
    if (success) TheInvoiceStepContext.invoices.splice(0, 1, invoice);
    TheInvoiceStepContext.calculateTotaux();
  })`,
};

/** The acts of each visit, by its hour. */
export type Visits = Readonly<Record<string, readonly string[]>>;

/** The test page's card with AMO rights until 2025, and its insured's coverage: "0100" has no exemption. */
export function cardWith({ ald = "0", coverage = "0100" } = {}): object {
  const card = testGroup101();
  const period = { P01: "202001010000", P02: "202512310000" };
  const [insured, child] = card.G104;
  return { ...card, G104: [{ ...insured, G105: [period], G106: [{ ...period, P03: ald, P04: coverage }] }, child] };
}

/** The nurse at her phone. */
export class User {
  constructor(readonly host: Host) {}

  /** The data of the view on top. */
  get view(): Json {
    return this.host.screen?.request.data;
  }

  signIn(InvoicingType = SecureType.SV_Visite, dateNow = today): Promise<void> {
    return this.host.call("initParams", {
      dateNow,
      prescription: {
        InvoicingType,
        HpExecuteId: hpExecuteIdOf(cardNurse),
        AmoPayingThird: true,
        AmcPayingThird: true,
        CareLocationType: CareLocationType.Domicile,
        CareDurationType: CareDurationType.Days,
        CareIntervalType: CareIntervalType.AllDays,
        SundaysAndHolidays: true,
      },
      invoicing: { AllowancePriceLocation: AllowancePriceLocation.Metropolitan },
    });
  }

  /** Reads a card, and saves its insured as a new patient. */
  async admit(card: object = cardWith()): Promise<Json> {
    return this.host.server.savePatient(await this.readCard(null, card));
  }

  async readCard(patient: Json, card: object): Promise<Json> {
    const { host } = this;
    const vitale = await host.ask("convertVitale", [card]);
    const choose = async () => {
      await host.answer("SelectBeneficiary", { success: true, index: 0 });
      // Asked where the card names another fund than the file.
      if (host.screen) await this.press("Mettre à jour la caisse");
    };
    return host.ask("createOrUpdatePatientFromVitale", [patient, vitale, today], choose);
  }

  jump(view: string, id?: string): Promise<void> {
    return this.host.answer(summary, { action: "Jump", data: { view, id } });
  }

  /** Answers the view on top with its own data and the changes. */
  validate(view: string, changes: object = {}): Promise<void> {
    return this.host.answer(view, { action: "Validate", data: { ...this.view, ...changes } });
  }

  async fill(view: string, changes: object, id?: string): Promise<void> {
    await this.jump(view, id);
    await this.validate(view, changes);
  }

  save(): Promise<void> {
    return this.host.answer(summary, { action: "Validate" });
  }

  press(button: string): Promise<void> {
    const { subject = "", request } = this.host.screen ?? {};
    const selectedIndex = request?.buttonsText?.indexOf(button) ?? -1;
    if (selectedIndex < 0) throw new Error(`No button "${button}" in ${this.host.screen?.json}`);
    return this.host.answer(subject, { selectedIndex });
  }

  /** What the treatment view is answered with, for daily visits from a day of March 2021 on. */
  treatment(visits: Visits, days: number, firstDay = 1): object {
    const day = (number: number) => `2021-03-${String(number).padStart(2, "0")}T00:00:00`;
    const cares = Object.entries(visits).flatMap(([hour, acts]) => acts.map((act) => this.care(hour, act)));
    return { careBeginDate: day(firstDay), careEndDate: day(firstDay + days - 1), careDuration: days, cares };
  }

  care(hour: string, act: string): object {
    const plain = { costQualifier: "", excessAmount: 0, nightIncrease: false, ap: false, ald: false };
    return { id: null, hour: `${hour}:00`, ngap: this.host.server.ngap(act), ...plain };
  }

  async isCorrectingMutual(): Promise<boolean> {
    return (await this.host.read("TheMainContext?.invoiceStepMode")) === InvoiceStepMode.EditingAmcSupport;
  }

  /** The invoices step has no view: the host finds it in the page. */
  async isAtInvoices(): Promise<boolean> {
    return (await this.host.read("TheStepJumper?.getStep()")) === InvoiceStep.ShowInvoices;
  }

  /** Nor has step 350, which is confirmed like the invoices. */
  async isAtInvoicingEntry(): Promise<boolean> {
    return (await this.host.read("TheStepJumper?.getStep()")) === InvoiceStep.InvoicingEntry;
  }
}

export const header = { prescriptionDate: "2021-03-01T00:00:00", isolatedCare: false, prescriber };

export const disease = {
  editingRiskType: EditingRiskType.Disease,
  editingDiseaseSpecificity: EditingDiseaseSpecificity.Other,
};

/** The complementary view's answer for an attestation with rights in 2021. */
export const attestation = (fields: object) => ({
  amc: AmcSupportAction.EditPrescriptionAmcSupport,
  thirdPayingMode: true,
  amcSupport: {
    ManagementType: AmcManagementType.Separate,
    RightsPeriodOpened: true,
    RightsPeriodBegin: "2021-01-01T00:00:00",
    RightsPeriodEnd: "2021-12-31T00:00:00",
    ...fields,
  },
});

/** The same for one that is saved on the patient's file. */
export const attestationForFile = (MembershipNumber: string) => ({
  ...attestation({ Id: randomUUID(), AmcCode: insurerCode, MembershipNumber }),
  amc: AmcSupportAction.SelectPatientFileAmc,
});
