import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { toAnyDate } from "../../../foundation/dates/serverDates.js";
import { describeThrown } from "../../../foundation/exceptions/describeThrown.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { isSameId } from "../../../foundation/identifiers/isSameId.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getOrCreateAmoByAmoCodes } from "../../../invoicing/amo/AmoSupportManager.js";
import { selectVitaleBeneficiary } from "../../../invoicing/patients/beneficiaryChoice.js";
import { initPatientFromVitale } from "../../../invoicing/patients/filling.js";
import { decodeBase64 } from "../../../platform/base64.js";
import { Group101 } from "../../../records/groups/vitale/Group101.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import { globals } from "../../../shared.js";
import { toBridgeJson } from "../../bridge/WebViewBridge.js";
import { isSimulated } from "../../loader/EngineLoader.js";
import { sampleCard } from "./sampleCard.js";

type PlainData = Record<string, unknown>;

interface ConversionError {
  Description: string;
  Key: "Base64Conversion" | "Unknown";
  TechnicalDescription: string;
}

type Conversion = { vitale: VitaleCard } | { error: ConversionError };

/** The members that travel. An object that occurs twice is written at each place. */
export function transformResult(value: object): PlainData {
  return JSON.parse(toBridgeJson(value));
}

export function convertVitale(group101: object, callback: (vitale: PlainData) => void): void {
  callback(transformResult(buildWithProperties(group101, Group101).toVitale()));
}

/** Never throws: a failure is an `error` of the result. */
export function convertVitaleBinary(base64: string, callback: (result: Conversion) => void): void {
  callback(checkBase64(base64) ?? readDump());
}

/** Fills the patient, or a new one, and saves nothing. Calls back with null where the user gives up. */
export function createOrUpdatePatientFromVitale(
  patientData: object | null,
  cardData: object | null,
  rightDateText: string | null,
  callback: (patient: PlainData | null) => void,
): void {
  const vitale = cardData && buildWithProperties(withInstants(cardData), VitaleCard);
  const patient = buildWithProperties(patientData, Patient);
  const rightDate = rightDateText ? toAnyDate(rightDateText) : null;
  const onFilled = (success: boolean) => {
    const read = patient.getVitale();
    if (success && read && rightDate) read.RightDate = rightDate;
    callback(success ? transformResult(patient) : null);
  };
  globals.TheRunTracker.apart(() =>
    selectVitaleBeneficiary(vitale, null, (outcome) => {
      if (outcome !== eSuccess.Success) return callback(null);
      findFund(patient, vitale, (isDone) => {
        if (isDone) initPatientFromVitale(patient, vitale, vitale?.VitaleBeneficiary ?? null, false, onFilled);
        else callback(null);
      });
    }),
  );
}

/** A host may know a patient's fund by its identifier alone. It mostly is that of the card, or of the one read before. */
function findFund(patient: Patient, vitale: VitaleCard | null, callback: (isDone: boolean) => void): void {
  const { AmoSupport: support } = patient;
  if (!support?.AmoId || support.Amo) {
    callback(true);
    return;
  }
  const codes = distinct([vitale, patient.getVitale()].flatMap((card) => card?.getAmoCode() ?? []));
  getOrCreateAmoByAmoCodes(codes, (success, amoes) => {
    support.Amo = amoes?.find(({ Id }) => isSameId(Id, support.AmoId)) ?? null;
    callback(success);
  });
}

function checkBase64(base64: string): Conversion | null {
  try {
    decodeBase64(base64);
    return null;
  } catch (error) {
    const TechnicalDescription = `Erreur lors de la conversion de la donnée BASE64\n${base64}`;
    return { error: { Description: describeThrown(error).message, Key: "Base64Conversion", TechnicalDescription } };
  }
}

/** The engine can't read a card's binary form, and a real patient must never get the sample's rights. */
function readDump(): Conversion {
  try {
    if (!isSimulated()) throw new NotImplementedException("La lecture d'une carte Vitale binaire n'est pas gérée.");
    return { vitale: buildWithProperties(sampleCard(), VitaleCard) };
  } catch (error) {
    const { message, stack = "" } = describeThrown(error);
    return { error: { Description: message, Key: "Unknown", TechnicalDescription: stack } };
  }
}

const engineDate = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/;

/** A host hands a converted card back as it got it. Read as local times, its dates would be a day early. */
function withInstants(card: object): object {
  if (card instanceof VitaleCard) return card;
  return JSON.parse(JSON.stringify(card), (_name, value: unknown) =>
    typeof value === "string" && engineDate.test(value) ? new Date(value) : value,
  );
}
