/** Generated days of care, and a user who takes their invoices through the AMO and AMC phases. */
import fc from "fast-check";
import { FixedIncreaseCode } from "../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../codes/acts/QualifierCode.js";
import { CmuOrAmeType } from "../codes/amc/CmuOrAmeType.js";
import { PhaseAmcApplyResult } from "../codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../codes/amcPhase/PhaseAmcMode.js";
import { AmoCoverageText } from "../codes/amo/AmoCoverageText.js";
import { CdcSvRuleApplyResult } from "../codes/amo/CdcSvRuleApplyResult.js";
import { ePatientPeriodType } from "../codes/people/ePatientPeriodType.js";
import { CareLocationType } from "../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../codes/secureTypes/SecureType.js";
import { first } from "../foundation/lists/elements.js";
import type { InvoiceContext } from "../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { day } from "../records/acts/acts.fixture.js";
import { PatientPeriod } from "../records/people/patients/PatientPeriod.js";
import type { TreatmentCare } from "../records/prescriptions/cares/TreatmentCare.js";
import { getLockNextInvoiceCountMockOptions } from "../simulation/answers/invoiceMockOptions.js";
import { aldCoverageText } from "../simulation/referenceData/nurse/coverages.js";
import { ScreenDouble } from "../wizard/screens/ScreenDouble.fixture.js";
import { ForcingIndicatorManager } from "./amc/forcing/ForcingIndicatorManager.js";
import { stsOf } from "./amc/phase/amcPhase.fixture.js";
import { PhaseAmcManager } from "./amc/phase/PhaseAmcManager.js";
import { openPhasePractice } from "./amo/phase/amoPhase.fixture.js";
import { type Guarantee, insurerByDre, mutualInFse, publicScheme } from "./complementaries.fixture.js";

const complementaries = {
  none: () => null,
  mutualInFse,
  insurerByDre,
  cmuC: () => publicScheme(CmuOrAmeType.CmuC),
  ameB: () => publicScheme(CmuOrAmeType.AmeB),
} satisfies Record<string, (guarantee?: Guarantee) => unknown>;

const euros = (max: number) => fc.integer({ min: 1, max: max * 100 }).map((cents) => cents / 100);
const rarely = <T>(value: fc.Arbitrary<T>) =>
  fc.oneof({ arbitrary: fc.constant(undefined), weight: 4 }, { arbitrary: value, weight: 1 });

const act = fc.record({
  name: fc.constantFrom("IM", "PSG", "ISCI", "OBSD", "PSTD", "PLU", "NUR1", "SAP", "BSB", "BSI1", "HN", "AMI 4.1"),
  isAldRelated: fc.boolean(),
  qualifier: rarely(
    fc.constantFrom(QualifierCode.ExigenceMalade, QualifierCode.ActeGratuit, QualifierCode.NonRemboursableAMO),
  ),
  excess: euros(20),
});

const visit = fc.record({
  time: fc.constantFrom("04:30", "07:00", "08:00", "09:30", "12:00", "18:00", "21:00", "23:30"),
  acts: fc.uniqueArray(act, { minLength: 1, maxLength: 4, selector: ({ name }) => name }),
});

export const generatedCare = fc.record({
  visits: fc.uniqueArray(visit, { minLength: 1, maxLength: 3, selector: ({ time }) => time }),
  /** The 7th is a Sunday. */
  from: fc.constantFrom("04/03/2021", "05/03/2021", "06/03/2021", "07/03/2021"),
  days: fc.integer({ min: 1, max: 3 }),
  location: fc.constantFrom(CareLocationType.Domicile, CareLocationType.Cabinet, CareLocationType.IFsansIK),
  kilometers: fc.integer({ min: 0, max: 40 }),
  coverage: fc.constantFrom(AmoCoverageText.NoExemption, aldCoverageText, AmoCoverageText.CentPercentsAllPrestations),
  complementary: fc.constantFrom(...(Object.keys(complementaries) as (keyof typeof complementaries)[])),
  guarantee: fc.option(fc.tuple(fc.integer({ min: 0, max: 150 }), euros(3), euros(30)), { nil: undefined }),
  hasCovid: rarely(fc.constant(true)),
  isElectronic: fc.boolean(),
  isStsOn: fc.boolean(),
  isThirdPaying: fc.boolean(),
  /** Which of the buttons that go on the user presses. */
  answer: fc.nat(2),
});

export type Care = typeof generatedCare extends fc.Arbitrary<infer T> ? T : never;

export function openCarePractice() {
  const practice = openPhasePractice();
  const screens = ScreenDouble.install();
  const sts = stsOf(practice.host);
  practice.server.mocks.push(getLockNextInvoiceCountMockOptions());

  async function fetchInvoices(care: Care): Promise<InvoiceContext> {
    practice.config.stsParams.IsStsDeactivated = !care.isStsOn;
    const PatientPeriods = care.hasCovid ? [covidPeriod()] : [];
    const patient = practice.patient({ kilometers: care.kilometers, Birthday: "01/01/1930", PatientPeriods });
    Object.assign(patient.AmoSupport ?? {}, {
      AmoCoverageText: care.coverage,
      AldBeneficiary: care.coverage === aldCoverageText,
    });
    const AmcSupport = complementaries[care.complementary](care.guarantee);
    const values = {
      SecureType: care.isElectronic ? SecureType.SV_Degraded : SecureType.Paper,
      AmcSupport,
      AmoPayingThird: care.isThirdPaying || AmcSupport !== null,
      AmcPayingThird: AmcSupport !== null,
    };
    const visits = Object.fromEntries(care.visits.map(({ time, acts }) => [time, acts.map(({ name }) => name)]));
    const { from, days, location } = care;
    const options = { patient, from, days, location, values, withCps: true, increases: true };
    const prescription = await practice.prescribe(visits, options);
    const entered = care.visits.flatMap(({ acts }) => acts);
    for (const [i, act] of first(prescription.Treatments).TreatmentCares.entries()) enter(act, entered[i], care);
    return (await practice.invoice(prescription)).context;
  }

  /** Answers each box until the stage has called back. */
  async function answering<T>(care: Care, log: string[], stage: (done: (result: T) => void) => void): Promise<T> {
    const results: T[] = [];
    practice.host.sent.length = 0;
    stage((result) => results.push(result));
    for (let answered = 0, idle = 0, priced = 0; !results.length; ) {
      const call = sts.stsCalls()[priced];
      if (call) {
        priced++;
        sts.answerSts({ amounts: call.groups.G16X0.map(ticketModerateurOf) });
        continue;
      }
      const box = practice.alerts()[answered];
      if (!box) {
        if (++idle > 5) throw new Error(`silent ${screens.opened.at(-1)} ${practice.server.sent.at(-1)?.url} ${log}`);
        await new Promise((resolve) => setTimeout(resolve));
        continue;
      }
      if (++answered > 100) throw new Error(`loop ${log.slice(-3)}`);
      const buttons = box.buttonsText.filter((text) => !/^(Arr|Annul|Non$)/.test(text));
      const button = buttons[care.answer % buttons.length] ?? first(box.buttonsText);
      log.push(`${box.title} | ${box.buttonsText} | ${button} || ${box.message}`);
      practice.host.press(button);
    }
    return first(results);
  }

  async function runPhases(context: InvoiceContext, care: Care, log: string[]): Promise<boolean> {
    const amo = await answering(care, log, (done) => context.applyCdcSvRules((_step, result) => done(result)));
    if (amo !== CdcSvRuleApplyResult.Success) return false;
    const invoices = context.getInvoicableItemsInvoices();
    if (!invoices.length) return true;
    if (!invoices[0]?.InvoiceNumber || invoices[0].InvoiceNumber < 0)
      await answering(care, log, (done) => context.applyInvoiceNumber(done));
    if (
      !(await answering(care, log, (done) =>
        new ForcingIndicatorManager(context).checkForcingIndicators(invoices, done),
      ))
    )
      return false;
    const manager = new PhaseAmcManager(context, PhaseAmcMode.Invoicing);
    const amc = await answering(care, log, (done) => manager.applyPhaseAmc(invoices, true, false, done));
    return amc === PhaseAmcApplyResult.Success;
  }

  return { fetchInvoices, runPhases };
}

const covidPeriod = () =>
  Object.assign(new PatientPeriod(null, ePatientPeriodType.CovidPositiveTest), {
    StartDate: day("01/03/2021"),
    EndDate: day("07/03/2021"),
  });

/** The basis less the AMO part, of a line as the STS receive it. */
const ticketModerateurOf = (line: Record<string, unknown>): number =>
  (line.Id === 1610 ? Number(line.P12) - Number(line.P14) : Number(line.P07) - Number(line.P09)) / 100;

function enter(act: TreatmentCare, entered: Care["visits"][number]["acts"][number] | undefined, care: Care): void {
  const hours = act.Hour?.getHours() ?? 12;
  if (hours < 8 || hours >= 20) act.IncreaseCode = FixedIncreaseCode.Night;
  act.AldRelated = care.coverage === aldCoverageText && entered?.isAldRelated === true;
  if (act.isHn() || entered?.qualifier === QualifierCode.ExigenceMalade) act.ExcessAmount = entered?.excess;
  if (!act.isHn() && entered?.qualifier) act.CostQualifier = entered.qualifier;
}
