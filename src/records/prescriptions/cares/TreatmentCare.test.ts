/*
 * Checks a care act from its creation to the controls before invoicing: what it sends, where its
 * quotation comes from, how an NGAP act changes it and which entries that act refuses. Most cases
 * turn on dates, because an act has rules that follow one another and the day decides which one
 * applies. The fixture's act is INJ at coefficient 1 unless a test says otherwise. `setNgap` is
 * judged both by the fields it leaves and by its boolean, which tells whether anything was
 * changed.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { NgapState } from "../../../codes/acts/NgapState.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eAgendaTimeSlot } from "../../../codes/planning/eAgendaTimeSlot.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { UserType } from "../../../codes/products/UserType.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { toDictionary } from "../../../foundation/lists/querying.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import type { NgapRule } from "../../acts/ngap/NgapRule.js";
import { aPatient } from "../../people/people.fixture.js";
import { PlanningSlotParameter } from "../../settings/PlanningSlotParameter.js";
import { aCare, anEditingContext, anNgap, aTreatment, march, receivedHour, stored } from "../prescriptions.fixture.js";
import { TreatmentCare } from "./TreatmentCare.js";
import { TreatmentCareAgreement } from "./TreatmentCareAgreement.js";
import { WithoutNgapTreatmentCareInfo } from "./WithoutNgapTreatmentCareInfo.js";

const day = march(5);
/**
 * A function and not a constant, because applying an act flags the typed quotation as deleted, and
 * a shared object would carry that into the next test.
 */
const typedQuotation = () => ({
  WithoutNgapTreatmentCareInfoId: "care-1",
  WithoutNgapTreatmentCareInfo: Object.assign(new WithoutNgapTreatmentCareInfo(), { Quantity: 2, Coefficient: 3 }),
});
/**
 * Builds one act with two rules, the first ending on 9 March and the second starting on 10 March.
 * The argument changes the second alone, so tests compare the 9th with a later day.
 */
const changedRules = (later: Partial<NgapRule>) =>
  anNgap("INJ", { EndApplicationDate: march(9) }, { StartApplicationDate: march(10), ...later });

describe("a new care act", () => {
  // The duration is read when the act is constructed, so the first expectation has to come before
  // `configure`, and a new act is needed after it.
  it("lasts one agenda slot, or 30 minutes before the host has sent its settings", () => {
    expect(new TreatmentCare().CareDuration).toBe(30);
    configure({
      agendaPlanning: Object.assign(new PlanningSlotParameter(), { AgendaTimeSlot: eAgendaTimeSlot.FifteenMinutes }),
    });
    expect(new TreatmentCare().CareDuration).toBe(15);
  });

  // The act itself is not sent, just its `NgapId`. The free ratio must arrive as the number 0 and
  // not be dropped as an empty value. The same flagged act is sent twice, and the change of
  // runtime mode alone makes `isDeleted` disappear.
  it("sends a missing hour as null, a free ratio as 0, and its deletion to a phone's server only", () => {
    const care = aCare({ Hour: null, InvoicingRatio: Ratio.Free, isDeleted: true });
    expect(asSent(care)).toMatchObject({ Hour: null, InvoicingRatio: 0, isDeleted: true, NgapId: "INJ" });
    expect(asSent(care)).not.toHaveProperty("ngap");
    configure({ tsRuntimeMode: TsRuntimeMode.HtmlSimulationBridge });
    expect(asSent(care)).not.toHaveProperty("isDeleted");
  });
});

describe("the care information", () => {
  // The typed quantity 2 and coefficient 3 give "2 AIS 3". Once the act is applied, the
  // coefficient follows the date asked for, 1 on the 9th and 1.5 on the 10th, without a second
  // `setNgap`. The typed quotation is kept, but flagged.
  it("is the rule of the day, or what was typed until an NGAP act replaces it", () => {
    const care = Object.assign(new TreatmentCare(), { AllowanceCode: "AIS" }, typedQuotation());
    expect([care.toCotationName(day), care.isCotationWithoutNgap(day)]).toEqual(["2 AIS 3", true]);
    care.setNgap(changedRules({ Coefficient: 1.5 }), day);
    expect([care.getCareInfo(march(9)).Coefficient, care.getCareInfo(march(10)).Coefficient]).toEqual([1, 1.5]);
    expect(asSent(care).WithoutNgapTreatmentCareInfo.isDeleted).toBe(true);
  });

  it("names only the NGAP act that replaced a stored quotation, which travels to be deleted", () => {
    const care = Object.assign(new TreatmentCare(), typedQuotation());
    // Gives the quotation the identifier of a stored record, which is why it has to travel after
    // its replacement.
    Object.assign(care.WithoutNgapTreatmentCareInfo, stored("care-1"));
    expect(asSent(care).WithoutNgapTreatmentCareInfoId).toBe("care-1");
    care.setNgap(anNgap("INJ"), day);
    const sent = asSent(care);
    expect(sent).toMatchObject({
      NgapId: "INJ",
      WithoutNgapTreatmentCareInfoId: null,
      WithoutNgapTreatmentCareInfo: { Id: "care-1", isDeleted: true },
    });
    // The act is added by hand because it isn't sent. The rebuilt care must ignore the flagged
    // quotation: the coefficient is 1 from the act, not the typed 3.
    expect(buildWithProperties({ ...sent, ngap: care.ngap }, TreatmentCare).getCareInfo(day).Coefficient).toBe(1);
  });

  // `aCare` already has an act, so adding the typed quotation gives it two sources. The next two
  // cases differ in what is absent, and the message names `NgapId` or `ngap` accordingly. The
  // partner's user is configured last, since the same empty care that threw before must then be
  // quoted 1 and 1.
  it("refuses both sources, and neither of them unless the user is of the partner service", () => {
    expect(() => aCare(typedQuotation()).getCareInfo(day)).toThrow("ne peuvent pas être différent de null");
    expect(() => new TreatmentCare().getCareInfo(day)).toThrow("TreatmentCare.NgapId et");
    expect(() => aCare({ ngap: null }).getCareInfo(day)).toThrow("TreatmentCare.ngap et");
    configure({ logedUserType: UserType.TarvoTempsLibre });
    expect(new TreatmentCare().getCareInfo(day)).toEqual({ Quantity: 1, Coefficient: 1 });
  });
});

describe("applying an NGAP act", () => {
  // Of the two allowed codes, the first is taken, and the quotation joins quantity, code and
  // coefficient into "1BSA1.5". The care has to be observable before the listener is bound. The
  // list of fields is checked as a subset, so further change events don't break the test.
  it("takes the quotation of its rule and tells the screens", () => {
    const care = toObservable(new TreatmentCare());
    const fields: string[] = [];
    care.bind("change", ({ field }) => fields.push(field));
    expect(care.setNgap(anNgap("BSA", { AllowanceCodeList: "BSA;AMI", Coefficient: 1.5 }), day)).toBe(true);
    expect(care).toMatchObject({
      Cotation: "1BSA1.5",
      AllowanceCode: "BSA",
      IfdCode: "IFI",
      BsiDistribution: 30,
      AutomaticInvoicingRatio: true,
      Designation: "Acte BSA",
      ExcessAmount: 0,
    });
    expect(fields).toEqual(expect.arrayContaining(["Cotation", "AllowanceCode", "IfdCode", "Designation"]));
  });

  // The first call passes an act of the same name and rule: nothing changes and the forced half
  // ratio stays. The second passes another name, so the ratio returns to the rule's own, free, and
  // the agreement goes together with its identifier.
  it("keeps a forced ratio and the agreement for the same act only", () => {
    const rule = { AgreementRequired: true, DefaultRatio: Ratio.Free };
    const forced = {
      InvoicingRatio: Ratio.Half,
      TreatmentCareAgreement: new TreatmentCareAgreement(),
      TreatmentCareAgreementId: "a",
    };
    const care = aCare(forced, anNgap("INJ", rule));
    expect(care.setNgap(anNgap("INJ", rule), day)).toBe(false);
    expect(care).toMatchObject(forced);
    expect(care.setNgap(anNgap("PST", rule), day)).toBe(true);
    expect(care).toMatchObject({
      InvoicingRatio: 0,
      AutomaticInvoicingRatio: false,
      TreatmentCareAgreement: null,
      TreatmentCareAgreementId: null,
    });
  });

  // The mode is set before the act is built. The full ratio then counts as not automatic.
  it("invoices in full during certification tests", () => {
    configure({ cndaMode: eCndaMode.Enabled });
    expect(aCare()).toMatchObject({ InvoicingRatio: Ratio.Full, AutomaticInvoicingRatio: false });
  });

  // The columns are the entry, the rule and the corrected entry. Extra visits are brought down to
  // the supported number, 3 to 2, or to 0 where the rule names none. In the last row the agreement
  // object goes but its identifier stays, unlike after a change of act.
  it.each<[Partial<TreatmentCare>, Partial<NgapRule>, Partial<TreatmentCare>]>([
    [{ ExtraVisitCount: 3 }, { AmoSupportedExtraVisitCount: 2 }, { ExtraVisitCount: 2 }],
    [{ ExtraVisitCount: 1 }, {}, { ExtraVisitCount: 0 }],
    [{ IncreaseCode: "N" }, { NightIncreaseForbidden: true }, { IncreaseCode: "" }],
    [{ IncreaseCode: "F" }, { PublicHolidayIncreaseForbidden: true }, { IncreaseCode: "" }],
    [
      { TreatmentCareAgreement: new TreatmentCareAgreement(), TreatmentCareAgreementId: "a" },
      {},
      { TreatmentCareAgreement: null, TreatmentCareAgreementId: "a" },
    ],
  ])("corrects and reports %j under the rule %j", (entered, rule, corrected) => {
    const care = aCare(entered);
    expect(care.setNgap(anNgap("INJ", rule), day)).toBe(true);
    expect(care).toMatchObject(corrected);
  });

  // The array is evaluated from left to right, so the act is first applied for the 9th, where the
  // rule agrees with the entry, and then for the 10th, where AIS replaces the code and ends its
  // forcing.
  it("reports a later rule of the same act only where it differs", () => {
    const ngap = changedRules({ AllowanceCodeList: "AIS" });
    const care = aCare({ AllowanceForcing: true }, ngap);
    expect([care.setNgap(ngap, march(9)), care.setNgap(ngap, march(10))]).toEqual([false, true]);
    expect(care).toMatchObject({ AllowanceCode: "AIS", AllowanceForcing: false });
  });

  // The price of 7 becomes the excess amount when HN is the sole code. With "HN;AMI" the same
  // price gives an empty text. The qualifier E is cleared by the first act.
  it("gives an act outside the nomenclature its price, and no qualifier but that of no reimbursement", () => {
    const care = aCare({ CostQualifier: "E" });
    care.setNgap(anNgap("HN", { AllowanceCodeList: "HN", SinglePrice: 7 }), day);
    expect([care.getNgapOrCotationText(day), care.getExcessAmountText(), care.CostQualifier]).toEqual([
      "HN à 7 €",
      "7.00",
      "",
    ]);
    care.setNgap(anNgap("MIX", { AllowanceCodeList: "HN;AMI", SinglePrice: 7 }), day);
    expect(care.getExcessAmountText()).toBe("");
  });

  // The second call returns false because nothing is left to take away. What belongs to the
  // quotation is emptied, while the hour, the counting and the ALD flag stay.
  it("without an act takes the quotation away and keeps the passage", () => {
    const care = aCare({ AldRelated: true, IncreaseCode: "N", ExcessAmount: 4, Counting: 2 });
    expect([care.setNgap(null, day), care.setNgap(null, day)]).toEqual([true, false]);
    expect(care).toMatchObject({ NgapId: null, AllowanceCode: "", IncreaseCode: "", ExcessAmount: null, ngapName: "" });
    expect(care).toMatchObject({ AldRelated: true, Counting: 2, Hour: receivedHour(8) });
  });
});

describe("the consistency with the NGAP act", () => {
  // The columns are the rule, the entry, the property held responsible and a part of the message.
  // The name "A<B" shows that the message escapes it. The night row also has a qualifier that is
  // refused further down, yet reports `IncreaseCode`, so the increase is checked before the
  // qualifier.
  it.each<[Partial<NgapRule>, Partial<TreatmentCare>, string, string]>([
    [
      { AllowanceCodeList: "AMI;AMX" },
      { AllowanceCode: "AIS" },
      "AllowanceCode",
      "Le code Prestation saisi (AIS) diffère de celui indiqué dans l'acte NGAP « A&lt;B » (AMI;AMX).",
    ],
    [
      { AgreementRequired: true },
      { AgreementRequired: false },
      "AgreementRequired",
      "L'acte NGAP « A&lt;B » nécessite une demande d'accord préalable.",
    ],
    [{}, { ExtraVisitCount: 1 }, "ExtraVisitCount", "ne sont pas autorisées"],
    [{ AmoSupportedExtraVisitCount: 2 }, { ExtraVisitCount: 3 }, "ExtraVisitCount", "est limité à 2 pour"],
    [{ NightIncreaseForbidden: true }, { IncreaseCode: "N", CostQualifier: "E" }, "IncreaseCode", "de Nuit"],
    [{ PublicHolidayIncreaseForbidden: true }, { IncreaseCode: "F" }, "IncreaseCode", "de Jour Férié"],
    [
      { IfdCode: "IFA" },
      { IfdCode: "IFS" },
      "IfdCode",
      "(IFS) diffère de celui indiqué dans l'acte NGAP « A&lt;B » (IFA).",
    ],
    [{}, { CostQualifier: "E" }, "CostQualifier", "n'est pas autorisé pour l'acte NGAP"],
  ])("under the rule %j refuses %j", (rule, entered, property, message) => {
    const result = aCare(entered, anNgap("A<B", rule)).validateNgapConsistency(anEditingContext(), day);
    expect([result.success, result.invalidModelProperty]).toEqual([false, property]);
    expect(result.invalidMsgBoxInfo?.message).toContain(message);
  });

  // Two extra visits equal the limit of 2, which is still within it. The second care has 9 visits
  // and the qualifier E, but no act whose rule could refuse them.
  it("accepts what the rule allows, and anything without an NGAP act", () => {
    const allowed = aCare(
      { ExtraVisitCount: 2, CostQualifier: "G", IncreaseCode: "N" },
      anNgap("INJ", { AmoSupportedExtraVisitCount: 2 }),
    );
    for (const care of [allowed, aCare({ ngap: null, ExtraVisitCount: 9, CostQualifier: "E" })]) {
      expect(care.validateNgapConsistency(anEditingContext(), day).success).toBe(true);
    }
  });
});

// Both the code and the place count: AMI needs the allowance when no place is given but not at the
// practice, while HN and MAU don't need it even at home. The code XYZ is treated like AMI here.
it.each([
  ["AMI", CareLocationType.None, true],
  ["AMI", CareLocationType.Cabinet, false],
  ["HN", CareLocationType.Domicile, false],
  ["MAU", CareLocationType.Domicile, false],
  ["XYZ", CareLocationType.Domicile, true],
])("a %s act at location %d needs a flat travel allowance: %s", (AllowanceCode, CareLocation, isRequired) => {
  expect(aCare({ AllowanceCode }).isIfdCodeRequired(aTreatment({ CareLocation }), anEditingContext())).toBe(isRequired);
});

describe("the checks before invoicing", () => {
  // The checks receive the current acts by name, which is how a care finds its own.
  const tableOf = (...ngaps: Ngap[]) => toDictionary(ngaps, (ngap) => ngap.NgapName);

  // Three cases pass before the one that throws. On the 9th the first rule still applies; an act
  // with a single rule has no change to report, even at coefficient 2 against 1; and an act absent
  // from the table is not compared. On the 12th the second rule applies, and its coefficient of 2
  // differs from the entry.
  it("refuse an appointment under a rule that has changed since the entry", () => {
    const table = tableOf(changedRules({ Coefficient: 2 }));
    aCare().throwIfInconsistentWithNgap(march(9), table);
    aCare().throwIfInconsistentWithNgap(march(12), tableOf(anNgap("INJ", { Coefficient: 2 })));
    aCare().throwIfInconsistentWithNgap(march(12), tableOf());
    expect(() => aCare().throwIfInconsistentWithNgap(march(12), table)).toThrow(
      "« INJ » a été modifié depuis le 10/03/2024.\nLes informations trouvées dans le traitement pour le rendez-vous du 12/03/2024",
    );
  });

  // The deactivation starts with the second rule, so the appointment of the 9th passes and that of
  // the 12th is refused. The message takes the start from the rule, the hour from the appointment
  // and the closing explanation from the rule's `Notes`.
  it("refuse a deactivated act", () => {
    const table = tableOf(changedRules({ ActivationState: NgapState.Deactivated, Notes: "Abrogé" }));
    aCare().throwIfNgapActivationStateNotCompatible(march(9), aPatient(), table);
    expect(() => aCare().throwIfNgapActivationStateNotCompatible(march(12, 8), aPatient(), table)).toThrow(
      "utilisé <b>à partir</b> du 10/03/2024.<br/><br/>Cela concerne le rendez-vous de <b>Marie Dupont</b> du <b>12/03/2024 à 08h00</b>.<br/><br/>Pour information :<br/>Abrogé",
    );
  });
});
