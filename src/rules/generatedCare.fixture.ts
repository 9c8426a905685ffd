/** A few days of generated care, and the prescription that stands for them. */

import fc from "fast-check";
import { FixedIncreaseCode } from "../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../codes/acts/QualifierCode.js";
import { CmuOrAmeType } from "../codes/amc/CmuOrAmeType.js";
import { AmoCoverageText } from "../codes/amo/AmoCoverageText.js";
import { ePatientPeriodType } from "../codes/people/patients/ePatientPeriodType.js";
import { CareLocationType } from "../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../codes/secureTypes/SecureType.js";
import { first } from "../foundation/lists/elements.js";
import { orderBy } from "../foundation/lists/ordering.js";
import { day } from "../records/acts/acts.fixture.js";
import { PatientPeriod } from "../records/people/patients/PatientPeriod.js";
import type { TreatmentCare } from "../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../records/prescriptions/prescription/Prescription.js";
import { hour, type openPractice } from "../simulation/practice/practice.fixture.js";
import { getNgaps } from "../simulation/referenceData/ngapMockOptionsBig.js";
import { aldCoverageText } from "../simulation/referenceData/nurse/coverages.js";
import { type Guarantee, insurerByDre, mutualInFse, publicScheme } from "./complementaries.fixture.js";

/**
 * The keys are the values that `Care.complementary` may take. Each entry is a function, so that
 * every use makes a new attestation. The two public schemes ignore the guarantee they're called
 * with.
 */
export const complementaries = {
  none: () => null,
  mutualInFse,
  insurerByDre,
  cmuC: () => publicScheme(CmuOrAmeType.CmuC),
  ameB: () => publicScheme(CmuOrAmeType.AmeB),
};

/**
 * An act as the user enters it. The optional fields take effect only under the conditions in
 * `enter`, so a value here may leave no trace on the care.
 */
export interface Act {
  name: string;
  isAldRelated?: boolean;
  qualifier?: QualifierCode;
  /** The excess fee at the patient's demand, or the whole fee of an act outside the nomenclature. */
  excess?: number;
  /** The hour for which its night increase was entered, where it has been regrouped since. */
  enteredAt?: string;
}

/**
 * All that one invoicing needs to be repeated: what is entered, the practice's settings, and how
 * the user answers. The times of the visits must differ, since `prescribeCare` keys them by time.
 */
export interface Care {
  visits: { time: string; acts: Act[] }[];
  from: string;
  days: number;
  /** By default the first day of care. */
  prescribedOn?: string;
  location: CareLocationType;
  kilometers: number;
  coverage: string;
  complementary: keyof typeof complementaries;
  guarantee?: Guarantee;
  hasCovid: boolean;
  isElectronic: boolean;
  isStsOn: boolean;
  isThirdPaying: boolean;
  /** Which of the buttons that go on the user presses. */
  answer: number;
  /** The beginnings of the buttons that the user presses rather than that one. */
  prefers?: readonly string[];
}

const { ExigenceMalade, ActeGratuit, NonRemboursableAMO } = QualifierCode;

/**
 * Drawn as whole cents and then divided, so no fraction of a cent arises: `euros(20)` yields 0.01
 * to 20, and never 0.
 */
const euros = (max: number) => fc.integer({ min: 1, max: max * 100 }).map((cents) => cents / 100);

/** With their coefficients: the simulated practice doesn't store them. */
const covidActs = { PC19: 4.2, PRCC19: 3.1, TAC19: 8.3, VC19: 5.8 };

/**
 * The weights leave four acts in five without a qualifier. An excess is drawn for each act, though
 * `enter` uses it only for an HN act or at the patient's demand.
 */
const act = fc.record({
  name: fc.constantFrom(
    ...["IM", "PSG", "ISCI", "OBSD", "PSTD", "PLU", "NUR1", "SAP", "BSB", "BSI1", "HN", "AMI 4.1"],
    ...Object.keys(covidActs),
  ),
  isAldRelated: fc.boolean(),
  qualifier: fc.oneof(
    { arbitrary: fc.constant(undefined), weight: 4 },
    fc.constantFrom(ExigenceMalade, ActeGratuit, NonRemboursableAMO),
  ),
  excess: euros(20),
});

/**
 * One to four acts, with no name twice in the same visit. The same act may come back in another
 * visit.
 */
const visit = fc.record({
  time: fc.constantFrom("04:30", "07:00", "08:00", "09:30", "12:00", "18:00", "21:00", "23:30"),
  acts: fc.uniqueArray(act, { minLength: 1, maxLength: 4, selector: ({ name }) => name }),
});

/**
 * The visits have distinct times and are put in order; "04:30" sorts before "12:00" as text
 * because the hours have two digits. Without a guarantee the formula that takes no percentage is
 * used.
 */
export const generatedCare: fc.Arbitrary<Care> = fc.record({
  visits: fc
    .uniqueArray(visit, { minLength: 1, maxLength: 3, selector: ({ time }) => time })
    .map((visits) => orderBy(visits, ({ time }) => time)),
  // The 7th is a Sunday.
  from: fc.constantFrom("04/03/2021", "05/03/2021", "06/03/2021", "07/03/2021"),
  days: fc.integer({ min: 1, max: 3 }),
  location: fc.constantFrom(CareLocationType.Domicile, CareLocationType.Cabinet, CareLocationType.IFsansIK),
  kilometers: fc.integer({ min: 0, max: 40 }),
  coverage: fc.constantFrom(AmoCoverageText.NoExemption, aldCoverageText, AmoCoverageText.CentPercentsAllPrestations),
  complementary: fc.constantFrom("none", "mutualInFse", "insurerByDre", "cmuC", "ameB"),
  guarantee: fc.option(fc.tuple(fc.integer({ min: 0, max: 150 }), euros(3), euros(30)), { nil: undefined }),
  hasCovid: fc.boolean(),
  isElectronic: fc.boolean(),
  isStsOn: fc.boolean(),
  isThirdPaying: fc.boolean(),
  answer: fc.nat(2),
});

/** The patient is old enough for a daily package, and always the same person. */
export async function prescribeCare(practice: ReturnType<typeof openPractice>, care: Care): Promise<Prescription> {
  const { from, days, location, kilometers } = care;
  // The acts are added only where the nomenclature lacks them, as this runs for every prescription
  // and would otherwise add them again.
  for (const [name, Coefficient] of Object.entries(covidActs)) {
    if (!getNgaps().some(({ NgapName }) => NgapName === name)) practice.addAct(name, { Coefficient });
  }
  // The period ends on 07/03/2021, so care may outlast it: three days from the 6th end on the 8th,
  // one day after it.
  const PatientPeriods = care.hasCovid ? [covidPeriod()] : [];
  const patient = practice.patient({ kilometers, Birthday: "01/01/1930", PatientPeriods });
  const isAld = care.coverage === aldCoverageText;
  // The ALD flag follows the coverage, so the two can't contradict each other.
  Object.assign(patient.AmoSupport ?? {}, { AmoCoverageText: care.coverage, AldBeneficiary: isAld });
  const AmcSupport = complementaries[care.complementary](care.guarantee);
  // A complementary brings third-party payment for both shares, even where `isThirdPaying` is
  // false. Without one, the AMO share follows `isThirdPaying` and the AMC share is never paid that
  // way.
  const values = {
    SecureType: care.isElectronic ? SecureType.SV_Degraded : SecureType.Paper,
    PrescriptionDate: day(care.prescribedOn ?? from),
    AmcSupport,
    AmoPayingThird: care.isThirdPaying || AmcSupport !== null,
    AmcPayingThird: AmcSupport !== null,
  };
  // Keyed by time, so of two visits at the same time the later would replace the earlier, and the
  // acts would no longer match by position below.
  const visits = Object.fromEntries(care.visits.map(({ time, acts }) => [time, acts.map(({ name }) => name)]));
  const options = { patient, from, days, location, values, withCps: true, increases: true };
  const prescription = await practice.prescribe(visits, options);
  const acts = care.visits.flatMap((each) => each.acts);
  // The entered acts are matched to the created cares by position across all visits, so both must
  // be in the same order. A care without a counterpart is treated as an act with no options.
  for (const [i, entered] of first(prescription.Treatments).TreatmentCares.entries()) enter(entered, isAld, acts[i]);
  return prescription;
}

const covidPeriod = () =>
  Object.assign(new PatientPeriod(null, ePatientPeriodType.CovidPositiveTest), {
    StartDate: day("01/03/2021"),
    EndDate: day("07/03/2021"),
  });

/**
 * Completes a created care with what the user enters by hand: the night increase, the ALD
 * relation, the excess fee and the qualifier.
 */
function enter(care: TreatmentCare, isAld: boolean, act: Partial<Act> = {}): void {
  const { isAldRelated, qualifier, excess, enteredAt } = act;
  // The hour of entry comes before the present hour, so an act that was regrouped from 21:00 to
  // 19:00 keeps its night increase. With neither hour, 12 stands in and gives none.
  const hours = (enteredAt ? hour(enteredAt) : care.Hour)?.getHours() ?? 12;
  // Night runs from 20:00 until before 08:00: 07:30 and 20:30 get the increase, 08:00 and 19:00
  // don't.
  if (hours < 8 || hours >= 20) care.IncreaseCode = FixedIncreaseCode.Night;
  // An act counts as related only if the patient has the ALD coverage too, whatever was drawn for
  // the act.
  care.AldRelated = isAld && isAldRelated === true;
  if (care.isHn() || qualifier === ExigenceMalade) care.ExcessAmount = excess;
  // An HN act never takes a qualifier, so one that was drawn for it is dropped here.
  if (!care.isHn() && qualifier) care.CostQualifier = qualifier;
}
