/*
 * Drives the checker through `checkIsNeeded` and looks at the two arguments that reach the
 * callback. The card cases build a real card from a changed read reply, so they cover its
 * conversion as well as the choice of the reason. The feature level lives in the global settings:
 * a test sets it before it calls `check`, and the hook puts it back to null. Where a dialog is
 * expected, a host double records it and presses its buttons.
 */
import { afterEach, expect, test, vi } from "vitest";
import { eADRiCallType } from "../../codes/cards/eADRiCallType.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Group101 } from "../../records/groups/vitale/Group101.js";
import { vitaleReadReply } from "../../records/groups/vitale/vitaleRead.fixture.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { AdrCallNeededChecker } from "./AdrCallNeededChecker.js";

const { TargetedCall, SystematicCall } = eADRiFeatureLevel;

const setInvoicingParams = (invoicingParams: object | null) => Object.assign(globals.KelmConfig, { invoicingParams });
afterEach(() => void setInvoicingParams(null));

/**
 * Months count from 0, so the reference date is 1 June 2024. The mock is returned at once; where a
 * dialog opens, it hasn't been called until a button is pressed.
 */
function check(checker: AdrCallNeededChecker, secureType = SecureType.SV_Vitale, patient: Patient | null = null) {
  const callback = vi.fn();
  checker.checkIsNeeded(new Date(2024, 5, 1), secureType, patient, callback);
  return callback;
}

/** A card whose mandatory rights are open in 2024. */
function cardWith(changes: object) {
  // The changes override the fields of the first beneficiary, and that one alone is kept on the
  // card.
  const { G104, ...insured } = vitaleReadReply().Data.G101;
  const card = buildWithProperties({ ...insured, G104: [{ ...G104[0], ...changes }] }, Group101).toVitale();
  return Object.assign(card, { VitaleBeneficiary: card.VitaleBeneficiaries?.[0] });
}

/**
 * It lies before the reference date, so a period that ends then is closed, while one that begins
 * then and has no end is open.
 */
const past = "202312310000";
const closedMutual = { P01: "12345678", G108: [{ P01: "", P02: past }] };
const ald = [{ P01: "", P02: past, P03: "1", P04: "0102" }];

// Some rows hold two reasons at once to fix the precedence: the ALD card wins over the systematic
// level, and closed mandatory rights win over the closed mutual. The names are also the keys of
// `eADRiCallType`, so they must match its members.
test.each([
  ["None", TargetedCall, { P15: "04", G109: { P01: "1234567890", P05: past, P06: "" } }],
  ["TargetedVitaleMissing", TargetedCall, null],
  ["TargetedVitaleAld", SystematicCall, { G106: ald }],
  ["Systematic", SystematicCall, {}],
  ["TargetedVitaleAmoObsolete", TargetedCall, { G105: [], G107: closedMutual }],
  ["TargetedVitaleAmoBeneficiaryObsolete", TargetedCall, { P15: "04", P17: past, G107: closedMutual }],
  ["TargetedVitaleMutualObsolete", TargetedCall, { G107: closedMutual }],
  ["TargetedVitaleAmcObsolete", TargetedCall, { G109: { P01: "1234567890", P05: "", P06: past } }],
] as const)("a card gives the reason %s", (reason, ADRiFeatureLevel, beneficiary) => {
  setInvoicingParams({ ADRiFeatureLevel });
  // The null row passes no card at all, rather than an empty one.
  const callback = check(AdrCallNeededChecker.buildVitaleCard(beneficiary && cardWith(beneficiary)));
  expect(callback).toHaveBeenCalledExactlyOnceWith(reason === "None", eADRiCallType[reason]);
});

test("without a card the request is always wanted, unless the caller wants none", () => {
  setInvoicingParams({ ADRiFeatureLevel: SystematicCall });
  expect(check(AdrCallNeededChecker.buildWithoutVitaleCard())).toHaveBeenCalledWith(
    false,
    eADRiCallType.TargetedVitaleMissing,
  );
  // Both report false; the reason alone tells the caller whether to send a request.
  expect(check(AdrCallNeededChecker.buildNoCall())).toHaveBeenCalledWith(false, eADRiCallType.None);
});

// Null settings and settings without a level both fall back to `Deactivated`. The reason is then
// `None` and not that of the builder, which shows that the builder's own decision isn't run.
test.each([null, {}])("with the settings %j the service is off, and what isn't mandatory isn't asked", (settings) => {
  setInvoicingParams(settings);
  const checker = AdrCallNeededChecker.buildWithoutVitaleCard();
  const patient = Object.assign(new Patient(), { isVitaleRead: () => true });
  expect(check(checker)).toHaveBeenCalledExactlyOnceWith(true, eADRiCallType.None);
  expect(check(checker, SecureType.SV_Mobile, patient)).toHaveBeenCalledExactlyOnceWith(true, eADRiCallType.None);
});

// No level is set here: the service is off because the settings are null. Both buttons give false,
// and the reason separates going on from giving up.
test.each([
  ["Poursuivre en appelant le service ADR", eADRiCallType.TargetedVitaleMissing],
  ["Annuler", eADRiCallType.Canceled],
])("a mandatory request to a service that is off is up to the user: %s", (button, reason) => {
  // The double must be in place before `check`, which sends the dialog.
  const host = HostDouble.install();
  const callback = check(AdrCallNeededChecker.buildNoCall(), SecureType.SV_Visite);
  expect(host.sent[0]?.request).toMatchObject({ title: "Service ADR désactivé" });
  host.press(button);
  expect(callback).toHaveBeenCalledExactlyOnceWith(false, reason);
});
