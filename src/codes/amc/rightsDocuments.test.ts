/*
 * Pins the labels and mappings for where a patient's mandatory and complementary rights come from.
 * The first group covers the document that proves the mandatory rights, the second the source of a
 * complementary, and the last test the kinds of data a complementary support can hold. Most
 * expectations are whole tables in enum order, so a new or reordered member shows up as a
 * difference.
 */
import { describe, expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { adriSupport, amoService, cardSupport, patientSupport } from "../../records/amc/amcSupports.fixture.js";
import { AmoRightsDocumentType, AmoRightsDocumentTypeHelper } from "../amo/AmoRightsDocumentType.js";
import { InvoicingFlowType } from "../invoices/InvoicingFlowType.js";
import { SecureType } from "../secureTypes/SecureType.js";
import { AmcDataType, AmcDataTypeHelper } from "./AmcDataType.js";
import { AmcSupportAction } from "./AmcSupportAction.js";
import { RightsSupportType } from "./RightsSupportType.js";
import { RightsSupportTypeHelper } from "./RightsSupportTypeHelper.js";

describe("the document of the mandatory rights", () => {
  const { None, NoPiece, RightsAttestation, SocialInsuranceCard, VitaleCard, VitaleADRi } = AmoRightsDocumentType;
  const { toShortText, getAmoRightsSupportTypeShortText, toTextValuePairArray } = AmoRightsDocumentTypeHelper;

  // Without a document, None and NoPiece make the patient the subject of the sentence.
  test.each([
    [None, "Aucun choix", "Le patient", "le patient"],
    [NoPiece, "Aucune pièce présentée", "Le patient", "le patient"],
    [RightsAttestation, "Attestation de droits", "L'attestation de droits", "l'attestation de droits"],
    [SocialInsuranceCard, "Carte d'assuré social", "La carte d'assuré social", "la carte d'assuré social"],
    [VitaleCard, "Carte Vitale", "La carte Vitale", "la carte Vitale"],
    [VitaleADRi, "Service ADR", "Le service ADR", "le service ADR"],
  ])("%d alone, at the start and within a sentence", (type, alone, atStart, within) => {
    // The first flag asks for the form with its article, the second for a lower-case start.
    expect([toShortText(type), toShortText(type, true), toShortText(type, true, true)]).toEqual([
      alone,
      atStart,
      within,
    ]);
  });

  // The least that the helper needs from a prescription; a null type means no mandatory support at
  // all.
  const holder = (secureType: SecureType, type: AmoRightsDocumentType | null, isADRiUsable = false) => ({
    SecureType: secureType,
    AmoSupport: type === null ? null : { AmoRightsDocumentType: type },
    isAmoSupportFromADRiUsable: () => isADRiUsable,
  });

  const { SV_Vitale, SV_Degraded } = SecureType;

  // With SV_Vitale the card wins over the recorded attestation, unless the rights service's
  // support is usable. With SV_Degraded the recorded document decides, and None or no support
  // gives "/".
  test.each([
    [holder(SV_Vitale, RightsAttestation), "Carte Vitale"],
    [holder(SV_Vitale, null), "Carte Vitale"],
    [holder(SV_Vitale, VitaleADRi, true), "Service ADR"],
    [holder(SV_Degraded, RightsAttestation), "Attestation de droits"],
    [holder(SV_Degraded, None), "/"],
    [holder(SV_Degraded, null), "/"],
  ])("shown for a prescription or an invoice: %j", (source, text) => {
    expect(getAmoRightsSupportTypeShortText(source)).toBe(text);
    // The two added members turn the same data into an invoice, whose text must not change while
    // it has a mandatory flow.
    const invoice = { ...source, FlowType: InvoicingFlowType.Fse_And_Dre, isAmoFlow: () => true };
    expect(getAmoRightsSupportTypeShortText(invoice)).toBe(text);
    // Without that flow the document is hidden, even where the same source showed "Carte Vitale"
    // just above.
    expect(getAmoRightsSupportTypeShortText({ ...invoice, isAmoFlow: () => false })).toBe("/");
  });

  test("the user can't choose the rights service", () => {
    expect(toTextValuePairArray().map(({ value }) => value)).toEqual([
      None,
      NoPiece,
      RightsAttestation,
      SocialInsuranceCard,
      VitaleCard,
    ]);
    // The list has its own wording: toShortText gives "Aucun choix" for None, and "Carte Vitale"
    // without a number.
    expect(toTextValuePairArray().at(0)?.text).toBe("Veuillez faire un choix");
    expect(toTextValuePairArray().at(-1)?.text).toBe("4 - Carte Vitale");
  });
});

describe("the source of a complementary", () => {
  const { toAmcSupportAction, toAmcSupportClass, getAmcRightsSupportTypeShortText } = RightsSupportTypeHelper;

  test("has its action in the wizard and its record", () => {
    // Turns a thrown error into a word, so that sources without an action fit in the same table as
    // the others.
    const actionOf = (type: RightsSupportType) => {
      try {
        // The reverse mapping of a numeric enum gives the member's name, which reads better in a
        // failure than a number.
        return AmcSupportAction[toAmcSupportAction(type)];
      } catch {
        return "refused";
      }
    };
    const rows = getValues(RightsSupportType).map((type) => [
      RightsSupportType[type],
      actionOf(type),
      toAmcSupportClass(type)?.name ?? null,
    ]);
    // None is accepted and means ignoring the complementary, whereas SocialSecurityCard and
    // AmcSupportedReference throw. All three have no record class.
    expect(rows).toEqual([
      ["None", "IgnoreAmcSupport", null],
      ["OrganizationCertificate", "EditPrescriptionAmcSupport", "PrescriptionAmcSupport"],
      ["SocialSecurityCard", "refused", null],
      ["VitaleCard", "SelectVitaleCardAmc", "AmcSupportFromVitaleCard"],
      ["PatientFile", "SelectPatientFileAmc", "PatientAmcSupport"],
      ["AmcSupportedReference", "refused", null],
      ["VitaleADRi", "SelectVitaleADRiAmc", "AmcSupportFromVitaleADRi"],
    ]);
    expect(toAmcSupportClass(null)).toBeNull();
  });

  test("is that of its own data, or else of a service that stands for a mutual", () => {
    expect(getAmcRightsSupportTypeShortText(patientSupport({ mutnum: "12345678" }, amoService(1)))).toBe(
      "Fiche Patient",
    );
    expect(getAmcRightsSupportTypeShortText(adriSupport({ mutnum: "12345678" }))).toBe("Service ADR");
    // No mutnum is given here, so service 1 decides and the patient file isn't named as the
    // source.
    expect(getAmcRightsSupportTypeShortText(patientSupport({}, amoService(1)))).toBe("Attestation");
    // Service 10 doesn't stand for a mutual, so the card isn't named either.
    expect(getAmcRightsSupportTypeShortText(cardSupport({ BeneficiaryAmoServiceCode: 10 }))).toBe("/");
    expect(getAmcRightsSupportTypeShortText(null)).toBe("/");
  });

  test("is only shown where an invoice has a complementary part", () => {
    // An undefined passed explicitly must give "/", although the calls above that leave the
    // argument out do get a text. A default parameter value would merge the two cases.
    const shown = [true, false, null, undefined].map((isAmcFlow) =>
      getAmcRightsSupportTypeShortText(cardSupport({ mutnum: "12345678" }), isAmcFlow),
    );
    expect(shown).toEqual(["Carte Vitale", "/", "/", "/"]);
  });
});

test("what a complementary support holds", () => {
  const { isMutualAtLeast, isAmcAtLeast, isBeneficiaryAmoServiceAtLeast, isComplementaryAtLeast } = AmcDataTypeHelper;
  // One string per data type, with a column for each predicate in the order mutual, AMC, service,
  // complementary; null is the last row.
  const rows = [...getValues(AmcDataType), null].map((type) =>
    [isMutualAtLeast, isAmcAtLeast, isBeneficiaryAmoServiceAtLeast, isComplementaryAtLeast]
      .map((test) => (test(type) ? "x" : "-"))
      .join(""),
  );
  // The last column is set exactly where one of the first two is: "--x-" shows that a service
  // alone isn't a complementary.
  expect(rows).toEqual(["----", "x--x", "-x-x", "--x-", "x-xx", "-xxx", "----"]);
});
