import { RightsSupportType } from "../../../../codes/amc/RightsSupportType.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { required } from "../../../../foundation/objects/required.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { ADRiCase } from "../ADRiValidatingCaseChecker.js";
import { absentQuestion, noLongerReturnedQuestion, thirdPayingOffer, updateQuestion } from "./questions.js";
import { callsForAmoThirdPaying, lacksComplementary, type Reconciliation } from "./Reconciliation.js";

type Case = ADRiCase<Reconciliation>;

const { Yes, No, Ok } = DialogResult;
const keep = () => {};

export const isFromADRi = ({ invoice }: Reconciliation): boolean =>
  invoice.AmcSupport?.isVitaleADRiAmcSupport() === true;

export const convertToAttestation = (subject: Reconciliation): void =>
  subject.spread(required(subject.invoice, "AmcSupport").toAttestationAmcSupport());

const substituteOrIgnore: Case["answers"] = {
  [Ok]: (subject) => subject.spread(subject.invoice.getADRiSubstituableAmcSupport()),
  [No]: (subject) => subject.spread(null),
};

/** In single management, where the AMO rights of ADRi were set aside, as after the forcing of an ALD. */
const incompatible: Case = {
  concerns: (subject) => isFromADRi(subject) && !subject.invoice.isVitaleADRiAmcSupportUsable(),
  answers: { [Yes]: convertToAttestation },
};

const noLongerReturned: Case = {
  concerns: (subject) => isFromADRi(subject) && !subject.getRecentSupport(),
  question: noLongerReturnedQuestion,
  answers: { ...substituteOrIgnore, [Yes]: convertToAttestation },
};

const takeRecent = (subject: Reconciliation) => subject.spread(subject.getUsableSupport());

const confirmed: Case = {
  concerns(subject) {
    const [current, recent] = [subject.invoice.AmcSupport, subject.getUsableSupport()];
    if (!current || !recent) return false;
    const date = subject.invoice.getAmcRightsReferenceDate();
    const isCmuOutgoing = (support: AmcSupportBase) => support.getAmcSpecificityInfos(date).isCmuOutgoing();
    return current.isSameComplementary(recent, date) || [current, recent].every(isCmuOutgoing);
  },
  answers: { [Yes]: takeRecent },
};

/** An answer that only holds a service of the AMO, such as the social third paying of the ACS, is no complementary. */
const different = (wasFromADRi: boolean): Case => ({
  concerns: (subject) =>
    subject.invoice.AmcSupport != null &&
    isFromADRi(subject) === wasFromADRi &&
    subject.getUsableSupport()?.isComplementary() === true,
  question: updateQuestion,
  answers: { ...substituteOrIgnore, [Yes]: takeRecent },
});

/** The AMO knows the complementaries that it manages. The card, or an attestation that was just seen, is believed. */
const absent: Case = {
  concerns(subject) {
    const { invoice } = subject;
    if (!invoice.AmcPayingThird || !invoice.isAmoSupportFromADRiUsable() || subject.getRecentSupport()) return false;
    const support = invoice.getMergedAmcSupport();
    if (!support || support.isVitaleCardAmcSupport() || support.isVitaleADRiAmcSupport()) return false;
    return support.isSingleManagement() && support.RightsSupportType !== RightsSupportType.OrganizationCertificate;
  },
  question: absentQuestion,
  answers: { ...substituteOrIgnore, [Yes]: keep },
};

/** In single management there is no AMC third paying without that of the AMO. */
const unexpected: Case = {
  concerns(subject) {
    const { invoice } = subject;
    const support = lacksComplementary(invoice) ? subject.getUsableSupport() : null;
    if (!support?.isComplementary()) return false;
    return support.isSeparateManagement() || invoice.AmoPayingThird || callsForAmoThirdPaying(invoice, support);
  },
  question: thirdPayingOffer,
  answers: { [Yes]: (subject) => subject.spread(subject.getUsableSupport(), true), [No]: keep },
};

/** The first that concerns an invoice settles it. Each remembers its own answer. */
export const complementaryCases: readonly Case[] = [
  incompatible,
  noLongerReturned,
  confirmed,
  different(true),
  different(false),
  absent,
  unexpected,
];
