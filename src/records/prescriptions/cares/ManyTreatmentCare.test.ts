/*
 * Checks how acts are proposed, switched and validated, for those repeated on every session and
 * those entered for one appointment. The fixtures supply treatments, prescriptions and NGAP acts,
 * and each test changes just the values it is about. Tests that depend on the user's settings call
 * `configure` first or between two expectations, so their order of statements matters.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { toTime } from "../../../foundation/dates/arithmetic.js";
import {
  aCare,
  anEditingContext,
  anNgap,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../prescriptions.fixture.js";
import { ManyTreatmentCare } from "./ManyTreatmentCare.js";
import { SingleTreatmentCare } from "./SingleTreatmentCare.js";
import type { TreatmentCare } from "./TreatmentCare.js";
import { WithoutNgapTreatmentCareInfo } from "./WithoutNgapTreatmentCareInfo.js";

const day = march(5);
/**
 * Without acts of its own, the treatment makes the new act look for its passage in the
 * prescription.
 */
const emptyTreatment = () => aTreatment({ TreatmentCares: [] });

describe("a new act of a treatment", () => {
  // Puts the given acts into the prescription's one treatment and builds a new act for another,
  // empty treatment.
  const following = (...TreatmentCares: TreatmentCare[]) =>
    ManyTreatmentCare.buildNewManyTreatmentCare(
      emptyTreatment(),
      aPrescription({ Treatments: [aTreatment({ TreatmentCares })] }),
    );

  // The last act counts, not the first: 17h and 15 minutes are taken over although an act with the
  // default hour comes before it.
  it("takes the passage of the treatment's last act, and the prescription's ALD", () => {
    const treatment = aTreatment({ TreatmentCares: [aCare(), aCare({ Hour: receivedHour(17), CareDuration: 15 })] });
    const care = ManyTreatmentCare.buildNewManyTreatmentCare(
      treatment,
      aPrescription({ allAllowanceAldRelated: true }),
    );
    expect(care).toMatchObject({
      Hour: receivedHour(17),
      CareDuration: 15,
      AldRelated: true,
      Counting: 1,
      Id: expect.any(String),
    });
  });

  // Both acts are at 8h, but one hour is passed through `toTime`, so they match by time of day and
  // form one passage. Its duration is the longer one, 45 of 15 and 45. With acts at two different
  // hours there is no single passage to propose, and the hour stays null.
  it("takes the passage of the last treatment where that has only one, whatever day its hours lie on", () => {
    const eight = toTime(receivedHour(8));
    expect(following(aCare({ CareDuration: 15 }), aCare({ Hour: eight, CareDuration: 45 }))).toMatchObject({
      Hour: eight,
      CareDuration: 45,
    });
    expect(following(aCare(), aCare({ Hour: receivedHour(17) })).Hour).toBeNull();
  });

  // A null stands for a call without context, which falls back to IFA. With a context, a single
  // code is proposed, while two leave the choice open as an empty string.
  it.each([
    [null, "IFA"],
    [["IFS"], "IFS"],
    [["IFA", "IFS"], ""],
  ])("with the travel allowances %j takes %j", (codes, expected) => {
    const context = codes && anEditingContext(codes);
    expect(ManyTreatmentCare.buildNewManyTreatmentCare(emptyTreatment(), aPrescription(), context).IfdCode).toBe(
      expected,
    );
  });
});

// A new act starts at the full ratio, so the first switch leads to not to invoice and the second
// to free.
it("switches between not to invoice and free", () => {
  const care = new ManyTreatmentCare();
  care.switchToInvoice();
  expect(care).toMatchObject({ InvoicingRatio: Ratio.NotToInvoice, AutomaticInvoicingRatio: true });
  care.switchToInvoice();
  expect(care.InvoicingRatio).toBe(Ratio.Free);
});

it("lets a physiotherapist key in the quotation of an external act only", () => {
  const external = Object.assign(new ManyTreatmentCare(), {
    WithoutNgapTreatmentCareInfo: new WithoutNgapTreatmentCareInfo(),
  });
  // This expectation must come before `configure`, since it shows the answer without the
  // physiotherapist's speciality.
  expect(new ManyTreatmentCare().isQuantifiable()).toBe(true);
  configure({ specialityCode: SpecialityCode.MasseurKine });
  expect([new ManyTreatmentCare().isQuantifiable(), external.haveCoefficient()]).toEqual([false, true]);
});

describe("an act for one appointment", () => {
  const withoutTravel = anNgap("TLS", { TravelAllowanceForbidden: true });

  // `withoutCompensation` becomes true because `addIk` was set when the act was applied. The act
  // is consistent once its allowances are cleared, and setting `addIfd` again brings the refusal.
  it("loses its travel allowances to an act that forbids them, and refuses new ones", () => {
    const care = Object.assign(new SingleTreatmentCare(), { addIk: true });
    care.setNgap(withoutTravel, day);
    expect(care).toMatchObject({ withoutCompensation: true, addIk: false, addIfd: false });
    expect(care.isSelectedNgapConsistency(anEditingContext(), day)).toBe(true);
    care.addIfd = true;
    expect(care.getInputInconsistencyMsgBoxInfo(anEditingContext(), day)?.title).toBe(
      "Indemnités de déplacement non autorisés pour l'acte NGAP",
    );
  });

  // The act's own code is IFI, so the empty code entered with `addIfd` counts as a different one.
  it("refuses a flat travel allowance other than the act's own", () => {
    const care = new SingleTreatmentCare();
    care.setNgap(anNgap("BSA", { AllowanceCodeList: "BSA" }), day);
    Object.assign(care, { addIfd: true, IfdCode: "" });
    expect(care.getInputInconsistencyMsgBoxInfo(anEditingContext(), day)?.message).toContain("« BSA » (IFI).");
  });

  // The 23h of `rdvDate` is dropped in favour of the 8h30 of `Hour`. Month 2 in the expected date
  // is March, as JavaScript counts months from 0.
  it("gives its appointment a time and a description", () => {
    const care = Object.assign(new SingleTreatmentCare(), { rdvDate: march(6, 23), Hour: receivedHour(8, 30) });
    care.setNgap(withoutTravel, day);
    expect([care.buildRdvDateTime(), care.getRdvDescription(day)]).toEqual([
      new Date(2024, 2, 6, 8, 30),
      "TLS : Acte TLS",
    ]);
  });
});
