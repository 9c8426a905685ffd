/*
 * Checks how a prescription proposes a source for the complementary, turns the chosen source into
 * a support and words the messages of that step. The cases build prescriptions from fixtures and
 * read the answers of methods that are mixed into `Prescription`. Rights of 2024 count as open on
 * the fixture's own date, those of 2023 as closed. The rights service is offered as a source only
 * after `configure` has switched it on.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import {
  adriSupport,
  amoService,
  cardSupport,
  patientSupport,
  rightsOfYear,
  serviceOfYear,
} from "../../amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import { aPatient } from "../../people/people.fixture.js";
import { mutualGroup } from "../../vitale/vitale.fixture.js";
import { anAmoSupport, aPatientWithCard, aPrescription, march, stored } from "../prescriptions.fixture.js";
import type { Prescription } from "./Prescription.js";

const mode = InvoiceStepMode.CreatingPrescription;
const { None, SelectVitaleADRiAmc, SelectVitaleCardAmc, SelectPatientFileAmc, SelectAttestationAmo } = AmcSupportAction;
const { CmuOutgoing, CmuOperatedByAmo } = BeneficiaryAmoServiceCode;

/** A complementary from each source, each valid for one year. */
function withSources(
  years: { adri: number; card: number; file: number },
  values: Partial<Prescription> = {},
): Prescription {
  // One mutnum for all three, so that only the year of the rights tells the sources apart.
  const mutual = (year: number) => ({ mutnum: "12345678", ...rightsOfYear(year) });
  const Patient = aPatientWithCard(
    { G107: mutualGroup() },
    { VitaleAmcSupport: cardSupport(mutual(years.card)), AttestationAmcSupport: patientSupport(mutual(years.file)) },
  );
  // `values` comes last, so that a case can replace the secure type, the patient with both
  // supports, or the AMO support.
  return aPrescription({
    SecureType: SecureType.SV_Vitale,
    Patient,
    ADRiAmcSupport: adriSupport(mutual(years.adri), anAmoSupport()),
    ...values,
  });
}

describe("the default source", () => {
  const closed = { adri: 2023, card: 2023, file: 2023 };
  const open = { adri: 2024, card: 2024, file: 2024 };

  // In the second row the service's rights are of 2023 and the card's of 2024, so the card wins.
  // Paper rules out both the service and the card although their rights are open. The fifth row
  // swaps in a plain patient, which leaves the AMO's own service; in the last, the sources are
  // closed and the service doesn't qualify.
  it.each<[typeof open, Partial<Prescription>, AmcSupportAction]>([
    [open, {}, SelectVitaleADRiAmc],
    [{ ...open, adri: 2023 }, {}, SelectVitaleCardAmc],
    [open, { SecureType: SecureType.Paper }, SelectPatientFileAmc],
    [{ ...closed, file: 2024 }, {}, SelectPatientFileAmc],
    [closed, { Patient: aPatient(), AmoSupport: amoService(CmuOperatedByAmo) }, SelectAttestationAmo],
    [closed, { AmoSupport: amoService(CmuOutgoing) }, None],
  ])("is the first with open rights in case %#", (years, values, action) => {
    configure({ isADRiFeatureActivated: true });
    expect(withSources(years, values).getDefaultAmcSupportAction(mode)).toBe(action);
  });

  it("is never the rights service while that is switched off", () => {
    // Without `configure`, the same open rights lead to the card instead of the service. A setting
    // left over from the cases above would break this.
    expect(withSources(open).getDefaultAmcSupportAction(mode)).toBe(SelectVitaleCardAmc);
  });
});

it("refuses a patient's file that names an attestation without holding it", () => {
  const prescription = aPrescription({ Patient: aPatient({ AttestationAmcSupportId: "s" }) });
  // The identifier alone makes `isComplementaryInPatient` true, so the getter goes on to look for
  // the object and throws instead of answering null.
  expect(() => prescription.getPatientAmcSupport()).toThrow("est renseigné à la valeur s mais");
});

it("selects the patient's own support, or a new copy where it carries an insurer's answer", () => {
  const support = patientSupport({ ...stored("s"), mutnum: "12345678" });
  const prescription = aPrescription({ Patient: aPatient({ AttestationAmcSupport: support }) });
  expect(prescription.getSelectedAmcSupport(mode, SelectPatientFileAmc)).toBe(support);
  // Without this, the first answer would be kept and the flag set below would change nothing.
  prescription.clearSelectedAmcSupport();
  support.PecResponsePresentation = true;
  const copy = prescription.getSelectedAmcSupport(mode, SelectPatientFileAmc);
  // The copy keeps the type and the mutnum but has no time stamp and another identifier, while the
  // patient's object is still "s".
  expect([
    copy instanceof PatientAmcSupport,
    copy?.getOriginalMutnum(),
    copy?.TimeStampDatas,
    copy?.Id === "s",
    support.Id,
  ]).toEqual([true, "12345678", null, false, "s"]);
  // The copy comes back although the action is now `None`: the action isn't looked at while an
  // answer is held.
  expect(prescription.getSelectedAmcSupport(mode, None)).toBe(copy);
});

describe("the text of the complementary step", () => {
  // Puts a fixed text on this one object, so that the test checks how paragraphs are joined and
  // not how real supports word them.
  const saying = <T extends AmcSupportBase>(support: T, text: string): T =>
    Object.assign(support, { getComplementaryBeneficiaryMessageInfos: () => text });
  const mutual = { mutnum: "12345678" };
  const textOf = (values: Partial<Prescription>) =>
    aPrescription({ SecureType: SecureType.SV_Vitale, ...values }).getComplementaryBeneficiaryMessageInfos(mode);

  it("says where there is none", () => {
    expect(textOf({})).toBe("Il n'existe pas de complémentaire en carte Vitale ni en fiche Patient.");
    // On paper the sentence leaves the card out and names only the patient's file.
    expect(textOf({ SecureType: SecureType.Paper, AmoSupport: null })).toBe(
      "Il n'existe pas de complémentaire en fiche Patient.",
    );
    // An outgoing CMU on the card doesn't count as a complementary, but it adds a paragraph of its
    // own after the sentence.
    const Patient = aPatient({ VitaleAmcSupport: cardSupport(serviceOfYear(CmuOutgoing, 2024)) });
    expect(textOf({ Patient })).toMatch(/fiche Patient\.\n\n<strong>La carte Vitale<\/strong> du patient indique/);
    expect(textOf({ AmoSupport: amoService(CmuOperatedByAmo) })).toMatch(/fiche Patient\.\n\n.*CMU/);
  });

  it("shows a paragraph of both the card and the file once, and then the rights service", () => {
    const Patient = aPatient({
      VitaleAmcSupport: saying(cardSupport(mutual), "Carte.\n\nCMU-C."),
      AttestationAmcSupport: saying(patientSupport(mutual), "CMU-C.\n\nFiche."),
    });
    const values = { Patient, ADRiAmcSupport: saying(adriSupport(mutual), "Service.") };
    expect(textOf(values)).toBe("Carte.\n\nCMU-C.\n\nFiche.");
    configure({ isADRiFeatureActivated: true });
    // With the service on, single line breaks join the card and the file, and the blank line sets
    // off the service's text.
    expect(textOf(values)).toBe("Carte.\nCMU-C.\nFiche.\n\nService.");
  });
});

it("tells of open rights, and of stale data of the rights service for a stored prescription", () => {
  const AmoSupport = anAmoSupport("017510001", { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi });
  const AmcSupport = adriSupport({ mutnum: "12345678", ...rightsOfYear(2024) }, AmoSupport);
  AmcSupport.ADRiQueryDate = march(1);
  const textOf = (values: Partial<Prescription>, withNotes: boolean) =>
    aPrescription({ AmcSupport, AmoSupport, ...values }).getMessageInfosAboutRightsOpenedComplementary(withNotes);
  const plain = aPrescription({ AmcSupport }).getComplementaryMessageInfos();
  // An empty text would let the equalities below pass without proving anything.
  expect(plain).not.toBe("");
  // The note on stale data needs both a stored prescription and `withNotes`; with either one
  // missing the text stays plain.
  expect([textOf({}, true), textOf(stored("p"), false)]).toEqual([plain, plain]);
  expect(textOf(stored("p"), true)).toContain("périmées depuis le");
  // Beside entered AMO data, a mutual of the rights service only counts as an attestation.
  expect(textOf({ ...stored("p"), AmoSupport: anAmoSupport() }, true)).toBe(plain);
  // Month 0 is January: on 1 January 2025 the rights of 2024 are over, and no text is left.
  expect(textOf({ PrescriptionDate: new Date(2025, 0, 1) }, true)).toBe("");
  expect(textOf({ AmcSupport: null, AmoSupport: amoService(CmuOutgoing) }, true)).toContain(
    "est bénéficiaire du dispositif",
  );
});
