/*
 * Runs the controls over invoices for an accident at work or in private life, and checks which
 * rules fail, what the user is told and in which form the invoices end. Each test opens the
 * controls, then alters tables, patient, fund or invoice, and only then calls `run` with the
 * labels of the buttons to press. The fixture holds two invoices, so one label with two changed
 * invoices shows that the first answer was kept for the second.
 */
import { describe, expect, it } from "vitest";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { BeneficiaryType } from "../../../../codes/people/patients/BeneficiaryType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { first } from "../../../../foundation/lists/elements.js";
import { day } from "../../../../records/acts/acts.fixture.js";
import { AmoAllowingAtFseSending } from "../../../../records/amo/accidents/AmoAllowingAtFseSending.js";
import { TreatmentWorkAccident } from "../../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { type Controls, openControls } from "../controls.fixture.js";

const { Paper, SV_Degraded, SV_Vitale } = SecureType;

const toDisease = "Etablir la facture pour le risque Maladie";
const toPaper = "Etablir une feuille de soins Papier";
const toDegraded = "Etablir la facture en mode Dégradé";

/** The practice's fund manages it unless `AmoCode` is emptied. The card names another fund. */
async function openAccident(values: Partial<TreatmentWorkAccident> = {}, mode = SV_Degraded) {
  const controls = await openControls(mode);
  // The spread comes last, so a test's own values replace these defaults. The fund code reads as
  // regime 01, fund 349 and centre 9881, which the sending rows below name separately.
  const entered = { AccidentDate: day("01/03/2021", 20), AmoCode: "013499881", ...values };
  const accident = Object.assign(new TreatmentWorkAccident(), entered);
  controls.setAll({ RiskType: RiskType.WorkAccident, TreatmentWorkAccident: accident });
  controls.setAll({ AmoPayingThird: true, amoRightsForcing: true });
  // Only the Vitale mode reads a card here; the other modes run on what was entered.
  if (mode === SV_Vitale) controls.readCard();
  return controls;
}

/**
 * With no values given, the row names regime 01 alone and counts as published.
 */
const sendingRow = (values: Partial<AmoAllowingAtFseSending>) =>
  Object.assign(new AmoAllowingAtFseSending(), { RegimeCode: "01", IsCdcSv: true }, values);
/**
 * Replaces the whole table, so a call without rows leaves it empty.
 */
const setSending = ({ tables }: Controls, ...rows: Partial<AmoAllowingAtFseSending>[]) =>
  Object.assign(tables, { amoAllowingAtFseSending: rows.map(sendingRow) });
/**
 * Reads `realSecureType`, the value that the paper and degraded fallbacks set.
 */
const modes = ({ invoices }: Controls) => invoices.map((invoice) => invoice.realSecureType);

describe("an accident at work", () => {
  // Each case spoils one value of an accident that otherwise passes: no date, a number of eight
  // characters, or a date one day after the default of 1 March 2021.
  it.each<[string, Partial<TreatmentWorkAccident>]>([
    ["R26", { AccidentDate: null }],
    ["R27", { AccidentNumber: "12345678" }],
    ["R28", { AccidentDate: day("02/03/2021") }],
  ])("fails %s", async (rule, values) => {
    const controls = await openAccident(values);
    controls.run("Arrêter");
    expect(controls.titles()).toEqual([rule]);
  });

  // Only the fund differs between the cases: within regime 02, 151 accepts the spouse and 155
  // doesn't.
  it.each([
    ["151", "Success"],
    ["155", "Stopped"],
  ])("of a farmer's spouse with fund %s ends with %s", async (fund, result) => {
    const controls = await openAccident();
    controls.patient.BeneficiaryType = BeneficiaryType.Conjoint;
    Object.assign(controls.fund, { RegimeCode: "02", CaisseCode: fund });
    controls.setAll({ realSecureType: Paper });
    // A label is given only where a question is expected, so the passing case has to get through
    // without any.
    controls.run(...(result === "Stopped" ? ["Arrêter"] : []));
    expect(controls.ending().result).toBe(result);
  });

  // An entered fund fails as R25.1, an empty one as R25.4 with a message that asks for the code.
  // The covering table is emptied for both, and a single answer turns both invoices into disease.
  it.each([
    ["013499881", "R25.1", "Ce régime a le code <strong>01 (régime général - CPAM)</strong>."],
    ["", "R25.4", "<strong>indiquez le code 01 349 9881</strong>"],
  ])("with fund '%s' becomes a disease where the regime doesn't cover it", async (AmoCode, rule, text) => {
    const controls = await openAccident({ AmoCode });
    controls.tables.amoRegimeCoveringAtRisk = [];
    controls.run(toDisease);
    expect(controls.titles()).toEqual([rule]);
    expect(controls.alert().message).toContain(text);
    expect(controls.invoices.map((invoice) => invoice.RiskType)).toEqual([RiskType.Disease, RiskType.Disease]);
    expect(controls.ending().result).toBe("Success");
  });

  // The cases are no row at all, a row for the regime that doesn't allow sending, and a row for
  // fund 349 that doesn't allow it beside one for the regime that does. In the last the fund's row
  // wins, so the invoice still goes on paper.
  it.each<[Partial<AmoAllowingAtFseSending>[], RegExp]>([
    [[], /n'est pas défini dans la table 11.2/],
    [[{}], /<p>Le régime de la caisse gérant.*<strong>01 349 9881<\/strong> \(Cpam Cnda\)<br \/><br \/>Si/],
    [[{ CaisseCode: "349" }, { AtFseSendingAllowed: true }], /<p>La caisse gérant/],
  ])("goes on paper where its fund takes nothing else: %j", async (rows, message) => {
    const controls = await openAccident();
    setSending(controls, ...rows);
    controls.run(toPaper);
    expect(controls.alert().message).toMatch(message);
    expect(modes(controls)).toEqual([Paper, Paper]);
    // The fallback sets only the real mode: `SecureType` keeps the mode that the run was opened
    // with.
    expect(controls.invoice.SecureType).toBe(SV_Degraded);
    expect(controls.ending().result).toBe("Success");
  });

  it("follows the most specific row, and tells the insurer when that is the practice's own", async () => {
    const controls = await openAccident();
    // This row matches fund and centre, so it wins over the row for 349 and the one for the
    // regime, neither of which allows sending. As it isn't published, the act is forced and the
    // invoice shows W.
    const own = { CaisseCode: "349", CentreCode: "9881", AtFseSendingAllowed: true, IsCdcSv: false };
    setSending(controls, {}, own, { CaisseCode: "349" }, { CaisseCode: "751" });
    controls.run();
    expect(controls.ending().result).toBe("Success");
    expect(controls.invoice.AmoForcingCode).toBe("W");
  });

  it("sends the ship owner a sheet, unasked in a run that was started on paper", async () => {
    const controls = await openAccident({ AccidentCoveredByShipOwner: true });
    controls.fund.RegimeCode = "06";
    first(controls.tables.amoRegimeCoveringAtRisk).RegimeCode = "06";
    // Sending is allowed for the regime, so only the ship owner can be what calls for paper.
    setSending(controls, { RegimeCode: "06", AtFseSendingAllowed: true });
    // Set on the first invoice alone. That one goes on paper unasked, while the second still asks,
    // gets "Arrêter" and keeps the degraded mode.
    controls.invoice.invoicingSecureType = Paper;
    controls.run("Arrêter");
    expect(controls.alert().message).toContain("Comme l'armateur");
    expect(modes(controls)).toEqual([Paper, SV_Degraded]);
    expect(controls.ending().result).toBe("Stopped");
  });

  it("without a fund takes the default row for the patient's regime", async () => {
    const controls = await openAccident({ AmoCode: "" });
    const { tables } = controls;
    // Takes out the rows for regime 01, so that no row of its own can decide for the patient's
    // regime.
    tables.amoRegimeAcceptingAtFse = tables.amoRegimeAcceptingAtFse.filter((row) => row.RegimeCode !== "01");
    controls.run(toPaper);
    expect(controls.alert().message).toContain("Cette caisse d'affiliation est <strong>Cpam Cnda</strong>");
    expect(modes(controls)).toEqual([Paper, Paper]);
  });

  // The card read on opening names another fund than the one entered, which fails R25.6. One
  // answer moves both invoices to the degraded mode.
  it("can't be secured for a fund that the card doesn't name", async () => {
    const controls = await openAccident({}, SV_Vitale);
    controls.run(toDegraded);
    expect(controls.titles()).toEqual(["R25.6"]);
    expect(controls.alert().message).toContain("possible de télétransmettre une");
    expect(modes(controls)).toEqual([SV_Degraded, SV_Degraded]);
  });

  it.each(["013499881", ""])("with fund '%s' needs no table when the card names that fund for it", async (AmoCode) => {
    const controls = await openAccident({ AmoCode }, SV_Vitale);
    // The card now names the fund for the accident. As the covering table is emptied next, the
    // invoices can stay secured only because of the card.
    controls.readCard({}, { G103: { P01: "013499881" } });
    controls.tables.amoRegimeCoveringAtRisk = [];
    controls.run();
    expect(controls.titles()).toEqual([]);
    expect(modes(controls)).toEqual([SV_Vitale, SV_Vitale]);
  });
});

describe("an accident of private life", () => {
  async function openPrivateAccident() {
    const controls = await openControls(SV_Vitale);
    controls.setAll({ PrivacyAccidentDate: day("20/02/2021") });
    // The fixture's table holds a refusal for this fund, which the first test meets as it stands
    // and the second lifts.
    Object.assign(controls.fund, { RegimeCode: "02", CaisseCode: "571" });
    return controls;
  }

  it("goes to the degraded mode where the fund refuses to take it secured", async () => {
    const controls = await openPrivateAccident();
    controls.run(toDegraded);
    expect(controls.titles()).toEqual(["R35"]);
    expect(modes(controls)).toEqual([SV_Degraded, SV_Degraded]);
  });

  it("is forced where the practice has lifted the refusal", async () => {
    const controls = await openPrivateAccident();
    // The row no longer refuses but isn't published either, so the run asks nothing and leaves W
    // on the invoice.
    Object.assign(first(controls.tables.amoRefusingAvpFse), { AvpFseRefused: false, IsCdcSv: false });
    controls.run();
    expect(controls.invoice.AmoForcingCode).toBe("W");
  });
});
