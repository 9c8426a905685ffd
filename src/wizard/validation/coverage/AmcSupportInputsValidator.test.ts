/*
 * Tests the checks of a complementary insurance through what the user meets: the title of a
 * message box, "valid", or "silent" for a refusal that shows no box. One validator in invoicing
 * mode serves the whole file, while tests that involve dialogs create their own practice and
 * screen. A question is answered by pressing the label of one of its buttons on the host. The
 * recorded outcomes then show the question first, followed by what the answer led to.
 */
import { expect, test } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import {
  adriSupport,
  amoService,
  attestationSupport,
  cardSupport,
  rightsOfYear,
  type SupportFields,
} from "../../../records/amc/amcSupports.fixture.js";
import { anAmoSupport, aPatientWithCard, aPrescription } from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { outcomeOf, screen } from "../treatments/validators.fixture.js";
import { AmcSupportInputsValidator } from "./AmcSupportInputsValidator.js";

const validator = new AmcSupportInputsValidator(PrescriptionValidationInputsMode.forInvoicing);
const mutual = { mutnum: "12345678" };

test.each([
  ["Oui", "Attestation requise"],
  ["Non", "valid"],
  ["Annuler", "Opération annulée"],
])("to the question for an attestation, %s ends in: %s", (answer, outcome) => {
  const { host } = newPractice();
  const { callback, outcomes } = screen();
  // This support is one that requires an attestation, so the question opens. The prescription may
  // be null, since the check also serves callers that have none.
  validator.validateAttestationRequirement(cardSupport({ mutnum: "88888888" }), null, callback);
  host.press(answer);
  // Two outcomes come from one validation: the callback first receives the question itself, then
  // the result of the pressed button.
  expect(outcomes()).toEqual(["Saisir une attestation de complémentaire ?", outcome]);
});

test("only a complementary needs a management type", () => {
  newPractice();
  const { callback, outcomes } = screen();
  for (const DataType of [AmcDataType.Mutual, AmcDataType.BeneficiaryAmoService]) {
    const support = cardSupport({ DataType });
    // Presets the computed management type to None for both data types, so that only the data type
    // can explain the different outcomes.
    support._computedManagementType = AmcManagementType.None;
    validator.validateAttestationRequirement(support, null, callback);
  }
  // The order follows the loop: the mutual is refused, while the AMO service alone passes with the
  // same None.
  expect(outcomes()).toEqual(["Type de gestion indéterminé", "valid"]);
});

test("closed rights are corrected, or accepted once and for all", () => {
  const { host, config } = newPractice();
  // Months count from zero, so this is 20 March 2024, after the rights of 2023 have ended.
  config.dateNow = new Date(2024, 2, 20);
  const { callback, outcomes, message } = screen();
  const support = cardSupport({ ...mutual, ...rightsOfYear(2023) });
  validator.validateRights(support, null, callback);
  expect(message()).toBe(
    "Les droits de la complémentaire ne sont <strong>pas ouverts au 20/03/2024</strong> (ouvert du 01/01/2023 au 31/12/2023).",
  );
  host.press("Corriger");
  const prescription = aPrescription();
  validator.validateRights(support, prescription, callback);
  host.press("Poursuivre avec cette complémentaire");
  // A third call with the same support shows that the acceptance is remembered: it reports "valid"
  // without asking.
  validator.validateRights(support, prescription, callback);
  const question = "Droits de la complémentaire fermés";
  // The first question ends in "silent" through "Corriger", which stores nothing, so the second
  // call asks again. Accepting then runs the validation again and gives the first "valid"; the
  // third call gives the last one.
  expect(outcomes()).toEqual([question, "silent", question, "valid", "valid"]);
  // Accepting closed rights must also leave the prescription marked for saving.
  expect(prescription.medicalObjectUpdatedForSavingToServer).toBe(true);
});

test("a mutual must guarantee the practice's speciality", () => {
  newPractice();
  const { callback, outcomes, message } = screen();
  // The refused guaranties end the validation before the rights period is looked at, hence a
  // single outcome.
  validator.validateRights(cardSupport({ ...mutual, EffectiveGuaranties: "NNNNNNNN" }), aPrescription(), callback);
  expect(outcomes()).toEqual(["Garanties effectives incompatibles"]);
  expect(message()).toContain("« 24 - ");
});

const { AcsTpiA, CmuOperatedByAmo } = BeneficiaryAmoServiceCode;
const cmu: SupportFields = { mutnum: "99999997", ...rightsOfYear(2024) };

test("the scheme of the AMO service must be that of the mutual's number, where both are open", () => {
  newPractice().config.dateNow = new Date(2024, 2, 20);
  // The defaults form the conflicting case, a service and a mutual that are both open on 20 March
  // 2024, so each call below states only what it changes.
  const check = (service = amoService(AcsTpiA), fields = cmu) =>
    validator.validateSpecificityInfosConsistency(
      cardSupport(fields, service),
      aPrescription({ Patient: aPatientWithCard() }),
    );
  const service = amoService(AcsTpiA);
  const { invalidMsgBoxInfo: box } = check(service);
  expect(box?.title).toBe("Données de la complémentaire incohérentes");
  expect(box?.message).toMatch(
    /^Le code du service AMO bénéficiaire saisi dans l'<strong>onglet AMO.*\(code 12\)\.\nAlors que la mutuelle présente <strong>en carte Vitale<\/strong>.* \(n° mutuelle 99999997\)\.\n\nVous avez peut-être/,
  );
  // The conflict is only reported: the code that was entered on the service stays as it was.
  expect(service.BeneficiaryAmoServiceCode).toBe(AcsTpiA);

  // Each of the next four cases removes one condition of the conflict: the service code agrees,
  // the service ended in 2020, the mutual's rights are those of 2020, or the mutual has another
  // number.
  expect(check(amoService(CmuOperatedByAmo)).success).toBe(true);
  expect(check(Object.assign(amoService(AcsTpiA), { BeneficiaryAmoServiceEnd: new Date(2020, 0, 1) })).success).toBe(
    true,
  );
  expect(check(service, { ...cmu, ...rightsOfYear(2020) }).success).toBe(true);
  expect(check(service, { ...cmu, ...mutual }).success).toBe(true);
  // The same conflict on an attestation must point to the AMC tab, where it was entered, and not
  // to the Vitale card.
  const entered = attestationSupport({ ...cmu, CmuOrAmeType: CmuOrAmeType.CmuC }, service);
  expect(validator.validateSpecificityInfosConsistency(entered, aPrescription()).invalidMsgBoxInfo?.message).toContain(
    "saisie dans l'<strong>onglet AMC",
  );
});

test("a complementary AME can't be invoiced", () => {
  const support = attestationSupport({ CmuOrAmeType: CmuOrAmeType.AmeC });
  expect(outcomeOf(validator.validateNoAMEComplementaryPresent(support))).toBe(
    "Facturation d'AME complémentaire interdite",
  );
  expect(validator.validateNoAMEComplementaryPresent(null).success).toBe(true);
});

test("in single management, a complementary of the rights service needs that service's AMO data", () => {
  const { VitaleADRi, RightsAttestation } = AmoRightsDocumentType;
  // The complementary comes from the rights service by default, so only the AMO document type
  // varies between the two calls.
  const titleFor = (type: AmoRightsDocumentType, support = adriSupport(mutual)) =>
    outcomeOf(
      validator.validateADRiAmcSupportCompatibility(
        support,
        aPrescription({ AmoSupport: anAmoSupport("017510001", { AmoRightsDocumentType: type }) }),
      ),
    );
  expect(titleFor(RightsAttestation)).toBe("Complémentaire non autorisée");
  expect(titleFor(VitaleADRi)).toBe("valid");
  // A complementary read from the card is outside this rule, so it passes even without any AMO
  // support.
  expect(validator.isADRiAmcSupportCompatible(cardSupport(mutual), null)).toBe(true);
  const { Separate, AttestationRequiredElseSingle } = AmcManagementType;
  // Separate management passes whatever the AMO document is. AttestationRequiredElseSingle counts
  // as single management, so it fails with a document other than VitaleADRi.
  expect(
    [Separate, AttestationRequiredElseSingle].map((management) =>
      validator.isADRiManagementCompatible(management, RightsAttestation),
    ),
  ).toEqual([true, false]);
});
