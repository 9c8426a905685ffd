import { settled } from "../../../test/settled.fixture.js";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { handedBack } from "../../records/vitale/vitale.fixture.js";
import { globals } from "../../shared.js";
import { PrescriberBuilder } from "../../simulation/practice/PrescriberBuilder.js";
import { getNgaps } from "../../simulation/referenceData/ngapMockOptionsBig.js";
import { openWizardPractice } from "../../wizard/stack/run.fixture.js";
import { toBridgeJson } from "../bridge/WebViewBridge.js";
import { install as installOperations } from "../operations/install.js";
import { MobileUiProvider } from "../operations/MobileUiProvider.js";
import { install } from "./install.js";
import { onShow } from "./stepOnShow.js";

type Json = Record<string, unknown>;

/** A record as the host holds it. */
export const asHostData = (record: unknown): Json => handedBack(toBridgeJson(record));

/** A new act as the treatment view answers it. */
export const act = (name: string, values: Json = {}): Json => ({
  id: null,
  hour: "08:00:00",
  ngap: asHostData(getNgaps().find(({ NgapName }) => NgapName === name)),
  costQualifier: "",
  excessAmount: 0,
  nightIncrease: false,
  invoicingRatio: null,
  ap: false,
  ald: false,
  bsiDistribution: null,
  ...values,
});

/** A mutual's attestation with open rights, as it is typed on the phone. */
export const attestation = (Id: string): Json => ({
  Id,
  Mutnum: "12345678",
  EffectiveGuaranties: "OOOOOOOO",
  ManagementType: AmcManagementType.Single,
  RightsPeriodOpened: true,
  RightsPeriodBegin: "2021-01-01T00:00:00",
  RightsPeriodEnd: "2021-12-31T00:00:00",
});

export const prescriber = {
  ...asHostData(new PrescriberBuilder().getDefaultLiberalPrescriber()),
  LastName: "Martin",
  FirstName: "paul",
};

/** Some validations wait for promises. */
function settle(action: () => void): Promise<void> {
  action();
  return settled();
}

/** The simulated practice on a phone, whose user the test plays. New prescriptions are on paper. */
export function openPhone() {
  const practice = openWizardPractice();
  install();
  installOperations();
  Object.assign(practice.config.prescriptionParams ?? {}, { InvoicingType: SecureType.Paper });
  const operations = MobileUiProvider.singleton.ui2engine;
  const messages = (handler: string) => practice.host.sent.filter(({ name }) => name === handler);
  const shown = () => messages("ShowUi").map(({ request }) => request as { view: string; data: Json });
  const answer = (action: string, data?: unknown) => settle(() => last(messages("ShowUi")).reply({ action, data }));
  const view = () => last(shown());
  const jump = (name: string, id?: unknown) => answer("Jump", { view: name, id });
  /** Answers the view on show with its own data and the changes. */
  const validate = (changes: Json = {}) => answer("Validate", { ...asHostData(view().data), ...changes });

  return {
    ...practice,
    operations,
    messages,
    view,
    answer,
    jump,
    validate,
    press: (button: string) => settle(() => practice.host.press(button)),
    views: () => shown().map((request) => request.view),
    titles: () => practice.alerts().map(({ title }) => title),
    prescription: () => onShow(globals.TheMainContext).currentTreatment,
    /** Starts a new prescription, and enters its header. */
    async create(patient: Patient = practice.patient()): Promise<void> {
      operations.createPrescription(patient);
      await jump("PW_EditPrescriptionHeader");
      await validate({ prescriptionDate: "2021-03-01T00:00:00", isolatedCare: false, prescriber });
    },
    /** Opens a prescription of the practice as one that the server has stored. */
    edit(prescription: Prescription): void {
      prescription.TimeStampDatas = "v1";
      operations.editOrConsultPrescription(prescription);
    },
  };
}
