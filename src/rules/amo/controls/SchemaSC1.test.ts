/*
 * Tests which invoices the control schema lets pass, stops or lets the user force. Each case opens
 * a complete set of controls, spoils it with a small change, runs the schema with the buttons that
 * will be pressed, and then reads titles, messages, ending and forcing codes. The changes are
 * functions built by the helpers at the top, so that a table row can describe them before any
 * controls exist. The groups cover the problems that stop a run, the rules that can be forced, and
 * the warnings tied to a patient's age.
 */
import { describe, expect, it } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { replace } from "../../../foundation/lists/editing.js";
import { required } from "../../../foundation/objects/required.js";
import { day, secondaryRow } from "../../../records/acts/acts.fixture.js";
import { attestationSupport, cardSupport, type SupportFields } from "../../../records/amc/amcSupports.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { type Controls, openControls, rowOf } from "./controls.fixture.js";

const { Paper, SV_Degraded, SV_Sans_Vitale, HadSsiad } = SecureType;

/**
 * A change works on the controls in place. What it returns is ignored, which lets the helpers be
 * single expressions.
 */
type Change = (controls: Controls) => unknown;

/**
 * Alters one invoice only. The controls hold a second one, which keeps its values.
 */
const onInvoice =
  (values: Partial<Controls["invoice"]>): Change =>
  ({ invoice }) =>
    Object.assign(invoice, values);
/**
 * Reaches a single line; the forcing tests use a helper of their own to reach the act in every
 * invoice.
 */
const onLine =
  (values: Partial<Controls["line"]>): Change =>
  ({ line }) =>
    Object.assign(line, values);
const onPatient =
  (values: Partial<Controls["patient"]>): Change =>
  ({ patient }) =>
    Object.assign(patient, values);
/**
 * The child has to exist on the invoice, so in a combined change it must not have been removed
 * before.
 */
const onChild =
  (name: "Prescriber" | "AmoSupport" | "Hp", values: object): Change =>
  ({ invoice }) =>
    Object.assign(required(invoice, name), values);
/**
 * The defaults describe an agreement that passes: refused, but answered, and sent on the day of
 * the act. Each case overrides the one value it is about, and null leaves the line with no
 * agreement at all.
 */
const agreement = (values: Partial<TreatmentCareAgreement> | null) =>
  onLine({
    AgreementRequired: true,
    TreatmentCareAgreement:
      values && Object.assign(new TreatmentCareAgreement(), { SendDate: day("01/03/2021"), ResponseCode: "R" }, values),
  });
/**
 * The support is built from the invoice's AMO support, so it can only be made once the controls
 * are open. By default it comes from an attestation, not from a card.
 */
const complementary =
  (fields: SupportFields, build: typeof attestationSupport | typeof cardSupport = attestationSupport): Change =>
  ({ invoice }) => {
    invoice.AmcSupport = build(fields, required(invoice, "AmoSupport"));
  };
/**
 * The changes run from left to right on the same controls, so a later one sees what an earlier one
 * did.
 */
const both =
  (...changes: Change[]): Change =>
  (controls) =>
    changes.map((change) => change(controls));
/**
 * Takes the act's rows out of one table, as if that table didn't know the code. The rows of the
 * other codes stay.
 */
const without =
  (table: "allowanceSpecialities" | "allowanceBeneficiaries" | "allowanceDiverses" | "allowanceQualifiers"): Change =>
  ({ tables }) => {
    const rows: { AllowanceCode: string }[] = tables[table];
    // The list itself is edited rather than exchanged for another, as the schema reads it from the
    // same tables.
    replace(
      rows,
      rows.filter((row) => row.AllowanceCode !== "AMI"),
    );
  };
/**
 * Spoils the act's row in one table and leaves the rest of that table alone, where the helper
 * above removes the row altogether.
 */
const onRow =
  (values: object, table: "allowanceDiverses" | "allowances" | "allowanceSpecialities" = "allowanceDiverses"): Change =>
  ({ tables }) =>
    Object.assign(rowOf<{ AllowanceCode: string }>(tables[table], "AMI"), values);

const untitled = "Problème de facturation";
/**
 * Shared by the cases R4, R30 and R31, which each add the one value that makes the maternity
 * invalid.
 */
const maternity = { RiskType: RiskType.Maternity, AmoPayingThird: true };

describe("the problems that stop a run", () => {
  // biome-ignore format: a table
  it.each<[string, string, Change]>([
    ["Actes trop anciens", "<br />Vous devez <strong>enlever ces actes</strong>", onInvoice({ PeriodBegin: day("01/12/2018") })],
    ["R2", "n'a pas été saisie sur sa fiche", onPatient({ BeneficiaryType: BeneficiaryType.None })],
    ["R4", "saisir une fiche Patient spécifique", both(onInvoice({ RiskType: RiskType.WorkAccident }), onPatient({ BeneficiaryType: BeneficiaryType.Enfant }))],
    ["R4", "« <strong>Maternité</strong> »", both(onInvoice(maternity), onPatient({ BeneficiaryType: BeneficiaryType.Ascendant }))],
    ["R5", "La date de prescription doit", onInvoice({ PrescriptionDate: null })],
    ["R5", "Le prescripteur doit", onInvoice({ Prescriber: null })],
    ["R5", "prescription « 02/03/2021 »", onInvoice({ PrescriptionDate: day("02/03/2021") })],
    ["R5", "(série ou isolé)", onInvoice({ IsolatedItems: null })],
    ["R5", "Le n° d'identification du prescripteur", both(onInvoice({ SecureType: Paper, AmoPayingThird: true }), onChild("Prescriber", { InvoicingNumber: "" }))],
    ["R5", "Impossible de déterminer", both(without("allowanceDiverses"), onLine({ AmoForcingCode: null }))],
    ["R6", "« DUPONT &lt;b&gt; » n'est <strong>pas indiqué", onChild("Prescriber", { InvoicingNumber: "", LastName: "DUPONT", FirstName: "<b>" })],
    ["R6", "« <strong>000000000</strong> »", onChild("Prescriber", { InvoicingNumber: "000000000" })],
    ["R6", "<strong>RPPS</strong>", both(onInvoice({ SecureType: HadSsiad }), onChild("Prescriber", { InvoicingNumber: "", RppsNumber: "123" }))],
    ["R6bis", "manquant", onPatient({ SocialSecurityNumber: " " })],
    ["R6bis", "incomplet", onPatient({ SocialSecurityNumber: "15001341720017" })],
    ["R6bis", "incorrect", onPatient({ SocialSecurityNumber: "150013417200171" })],
    ["R8", "sur l'acte <strong>AMI 4</strong> du 01/03/21 à 08:00.", agreement(null)],
    ["R8", "n'est pas saisie dans le traitement", agreement({ SendDate: null })],
    ["R8", "antérieure à celle de la prescription (<strong>01/03/2021", agreement({ SendDate: day("28/02/2021") })],
    ["R8", "postérieure à celle de la facture", agreement({ SendDate: day("16/03/2021") })],
    ["R8", "postérieure à celle de l'acte <strong>01/03/2021", agreement({ SendDate: day("02/03/2021") })],
    ["R8", "n'a pas été saisie", agreement({ ResponseCode: null })],
    ["R8", "<strong>Non soumis</strong>", agreement({ ResponseCode: "9" })],
    ["R15", "pour la spécialité <strong>Infirmier", onLine({ IncreaseCode: "F" })],
    ["R16", "égal à zéro", onLine({ QualifierCode: "G", TotalAmount: 3 })],
    ["R30", "grossesse", onInvoice({ ...maternity, SecureType: Paper })],
    ["R31", "(<strong>02/03/2021</strong>)", onInvoice({ ...maternity, MaternityDate: day("02/03/2021") })],
    ["R33", "SESAM sans Vitale", onInvoice({ SecureType: SV_Sans_Vitale })],
    ["R33bis", "n'a pas été sélectionnée", onChild("AmoSupport", { AmoCoverageText: "" })],
    ["Pas de données d'attestations AMO", "du <strong>01/03/2021</strong> établie par", onInvoice({ AmoSupport: null })],
    ["Couverture AMO inconnue", "du patient <strong>MOREAU Louis</strong> ne correspond", ({ tables }) => replace(tables.amoCoverages, [])],
    ["Couverture AMO requise", "pièce justificative", both(onInvoice({ useVitaleCoverage: true }), onChild("AmoSupport", { AmoCoverageText: "", AmoRightsDocumentType: AmoRightsDocumentType.None }))],
    [untitled, "accident de vie privée", onInvoice({ PrivacyAccidentDate: null })],
    ["N° de mutuelle réservé", "<strong>0088888888</strong> saisi comme n° <strong>mutuelle</strong> en gestion unique", complementary({ mutnum: "0088888888" })],
    ["N° de mutuelle réservé", "séparée ne peut pas être utilisé.<br />En effet, il s'agit d'un numéro réservé pour la facturation <strong>« TPi ACS contrat C »", complementary({ ManagementType: AmcManagementType.Separate, AmcCode: "33333337" })],
    [untitled, "le numéro de mutuelle doit être composé uniquement <strong>de chiffres</strong>", complementary({ mutnum: "1234567A" })],
    [untitled, "séparée</strong>, le numéro amc", complementary({ ManagementType: AmcManagementType.Separate, AmcCode: "AB-12" })],
    ["Tiers-payant AMC impossible sans tiers-payant AMO", "gestion unique", both(complementary({ mutnum: "12345678" }), onInvoice({ AmcPayingThird: true }))],
  ])("%s: %s", async (title, text, change) => {
    // Every case gets its own controls, because a change can empty whole tables.
    const controls = await openControls();
    change(controls);
    // The button is the one that refuses. These problems end the run, and forcing isn't what is
    // tested here.
    controls.run("Arrêter");
    // The whole list is compared, so a second alert would fail the case as well.
    expect(controls.titles()).toEqual([title]);
    expect(controls.alert().message).toContain(text);
    expect(controls.ending().result).toBe("Stopped");
  });

  // biome-ignore format: a table
  it.each<[string, SecureType, Change]>([
    ["a complete invoice", SV_Degraded, () => {}],
    ["a paper sheet without third paying, whatever it lacks", Paper, both(onInvoice({ Prescriber: null, RiskType: RiskType.Maternity }), agreement(null), onPatient({ SocialSecurityNumber: "" }))],
    ["a HAD invoice without numbers or agreement", HadSsiad, both(onChild("Prescriber", { InvoicingNumber: "" }), agreement(null), onPatient({ SocialSecurityNumber: "", BeneficiaryType: BeneficiaryType.None }))],
    ["a refused agreement that was sent on the day of the act", SV_Degraded, agreement({})],
    ["a coefficient at its bound", SV_Degraded, onRow({ CoeffMaximumValue: 4 })],
    ["an act that was halved below the bound", SV_Degraded, both(onRow({ CoeffMinimumValue: 4 }), onLine({ InvoiceCoefficient: 2 }))],
    ["a reserved number on the card", SV_Degraded, both(complementary({ mutnum: "88888888" }, cardSupport), onInvoice({ AmoPayingThird: true, AmcPayingThird: true }))],
  ])("lets pass %s", async (_name, mode, change) => {
    // The mode matters as much as the change: a sheet without third paying passes on paper with
    // gaps that stop an electronic invoice.
    const controls = await openControls(mode);
    change(controls);
    // No button is given, since no question may come up.
    controls.run();
    expect(controls.titles()).toEqual([]);
    // The halved act passes because its quotation of 4 meets the minimum, although it is invoiced
    // with 2. The coefficient of 4 with a maximum of 4 shows that the bound itself is allowed.
    expect(controls.ending().result).toBe("Success");
    // An invoice that passes by itself must not look as if it had been forced.
    expect(controls.line.AmoForcingCode).toBe("");
  });

  // These values aren't problems that the user could solve: the alert only takes an "Ok" and the
  // run ends as an exception instead of a stop.
  it.each<[string, Change]>([
    ["Pédicure", onChild("Hp", { SpecialityCode: SpecialityCode.Pedicure })],
    ["svEnums.RiskType", onInvoice({ RiskType: RiskType.Prevention })],
  ])("ends with an exception about %s", async (text, change) => {
    const controls = await openControls();
    change(controls);
    controls.run("Ok");
    // The message names the value or the enumeration that has no case in the rules.
    expect(controls.alert().message).toContain(text);
    expect(controls.ending().result).toBe("Exception");
  });
});

describe("forcing", () => {
  // The rule about new codes asks its question in this mode. The table without questions below
  // leaves the mode alone, and the same new code is marked "A" there without asking.
  const inCndaTest: Change = ({ config }) => Object.assign(config, { cndaMode: eCndaMode.Enabled });
  // Changes the act in every invoice. Looking it up by its code fits both invoices, whatever other
  // lines they hold.
  const onActs =
    (values: Partial<Controls["line"]>): Change =>
    ({ invoices }) =>
      invoices.map((invoice) => Object.assign(rowOf(invoice.InvoiceItems, "AMI"), values));
  // The act is the first line of each invoice, so the result has one code per invoice.
  const actCodes = ({ invoices }: Controls) => invoices.map((invoice) => invoice.InvoiceItems[0]?.AmoForcingCode);
  // Lowers the age limit to 7 years in the act's rows, which the adult patient then exceeds. For
  // other codes the expression is just false, and nothing reads it.
  const agedUnder7: Change = ({ tables }) =>
    tables.allowanceBeneficiaries.map(
      (row) => row.AllowanceCode === "AMI" && Object.assign(row, { AgeMaximum: "7:0" }),
    );

  // biome-ignore format: a table
  it.each<[string, string, string, Change]>([
    ["R1", "A", "exécutée le <strong>01/03/2021</strong> est nouvelle.", both(inCndaTest, onRow({ IsCdcSv: false }, "allowances"))],
    ["R1", "C", "par un « <strong>Infirmier</strong> »", without("allowanceSpecialities")],
    ["R2", "C", "pour un bénéficiaire", without("allowanceBeneficiaries")],
    ["R2bis", "C", "ayant <strong>moins de 7 ans</strong>.", agedUnder7],
    ["R3", "C", "nature d'assurance", onRow({ MaladyAllowed: false })],
    ["R7", "C", "situé entre 1 et 3<br/><br/>Or, le coefficient facturé a la valeur 4.00.", onRow({ CoefficientRequired: true, CoeffMinimumValue: 1, CoeffMaximumValue: 3 })],
    ["R12", "C", "telle que <strong>IFA</strong>", onRow({ CompatibleWithTravelAllowance: false })],
    ["R14", "C", "de <strong>Nuit</strong>", both(onRow({ CompatibleWithNight: false }), onActs({ IncreaseCode: "N" }))],
    ["R17", "C", "Le qualificatif de dépense", both(without("allowanceQualifiers"), onActs({ QualifierCode: "E" }))],
  ])("%s is asked once and marks the acts of every invoice with %s", async (rule, code, text, change) => {
    const controls = await openControls();
    change(controls);
    // One answer is given for two invoices, which both break the rule.
    controls.run("Forcer cette règle");
    // A single title proves that the second invoice didn't ask again.
    expect(controls.titles()).toEqual([rule]);
    expect(controls.alert().message).toContain(text);
    expect(controls.ending().result).toBe("Success");
    // The answer given once has marked both invoices. A new code is marked "A", the other rules
    // leave "C".
    expect(actCodes(controls)).toEqual([code, code]);
  });

  it.each<[string, string, Change]>([
    [
      "a new code, whatever else it needs",
      "A",
      both(onRow({ IsCdcSv: false }, "allowances"), onRow({ IsCdcSv: false })),
    ],
    ["the practice's own properties", "C", onRow({ IsCdcSv: false })],
    ["the practice's own speciality row", "C", onRow({ IsCdcSv: false }, "allowanceSpecialities")],
    ["a code forced at entry", "C", both(without("allowanceSpecialities"), onActs({ allowanceForcing: true }))],
    ["a coefficient forced at entry", "C", both(onRow({ CoeffMaximumValue: 3 }), onActs({ coefficientForcing: true }))],
  ])("marks %s without a question", async (_name, code, change) => {
    const controls = await openControls();
    change(controls);
    // Without a button, a question would stay unanswered and the run couldn't succeed.
    controls.run();
    // The first case breaks two things at once, a new code and the practice's own properties: "A"
    // wins over "C".
    expect(actCodes(controls)).toEqual([code, code]);
    expect(controls.ending().result).toBe("Success");
  });

  it("stops, and marks nothing, when the user refuses", async () => {
    const controls = await openControls();
    // The helper returns a change, which is applied at once here instead of from a table.
    onRow({ MaladyAllowed: false })(controls);
    controls.run("Arrêter");
    // The ending also names the rule that was refused.
    expect(controls.ending()).toMatchObject({ result: "Stopped", failure: { ruleName: "R3" } });
    // A refusal leaves both invoices without a code, not only the one that raised the question.
    expect(actCodes(controls)).toEqual(["", ""]);
  });

  it("offers to force the ages of an MIP, which tells the insurer nothing", async () => {
    const controls = await openControls();
    // The travel line is turned into an MIP, which saves prescribing an act that would carry one.
    const increase = Object.assign(rowOf(controls.invoice.InvoiceItems, "IFA"), { AllowanceCode: "MIP" });
    // A code is set beforehand so that the last expectation means something: the line has to end
    // without one, not merely never get one.
    increase.AmoForcingCode = "C";
    controls.run("Forcer cette règle");
    // Only the first alert is looked at; the case doesn't say whether others follow.
    expect(controls.alerts()[0]).toMatchObject({ title: "R2bis" });
    expect(increase.AmoForcingCode).toBe("");
  });

  it("doesn't let a lone increase that was forced on paper pass on an electronic invoice", async () => {
    const controls = await openControls();
    // Only the first invoice becomes a paper one. The second stays electronic, so the same fault
    // meets both treatments in one run.
    controls.invoice.SecureType = Paper;
    for (const { InvoiceItems } of controls.invoices) {
      // Keeps the first line alone, so that nothing is left for the increase to follow.
      InvoiceItems.length = 1;
      // From here on the line is found under its new code, which is why the next lookup asks for
      // "MCI".
      Object.assign(rowOf(InvoiceItems, "AMI"), { AllowanceCode: "MCI", InvoiceCoefficient: 1 });
      // The line also needs the matching allowance, as its code alone doesn't make it an increase.
      rowOf(InvoiceItems, "MCI").allowance = secondaryRow("MCI");
    }
    // Two answers this time, one for each invoice: forcing the first doesn't settle the second.
    controls.run("Forcer cette règle", "Arrêter");
    // The paper invoice may be forced or stopped. On the electronic one the only way out is to
    // stop.
    expect(controls.alerts().map(({ buttonsText }) => buttonsText)).toEqual([
      ["Forcer cette règle", "Arrêter"],
      ["Arrêter"],
    ]);
    // The second alert is about the act of 02/03/2021, the day of the second invoice.
    expect(controls.alert().message).toContain(
      "<strong>02/03/2021 à 08h00</strong>, la prestation <strong>MCI</strong> ne peut pas être <strong>facturée seule</strong>.<br />Elle <strong>doit être précédée</strong> <strong>de</strong> l'une",
    );
    // The first invoice keeps the code from its forcing even though the run stops afterwards.
    expect(actCodes(controls)).toEqual(["C", ""]);
    expect(controls.ending().result).toBe("Stopped");
  });

  it("names the acts before an increase that none of them may carry", async () => {
    const controls = await openControls(SV_Degraded, ["NUR1"]);
    // The travel line becomes an increase that follows the act of the same invoice, so it isn't
    // alone but in the wrong company.
    Object.assign(rowOf(controls.invoice.InvoiceItems, "IFA"), { AllowanceCode: "MAU" });
    controls.run("Arrêter");
    // The message gives the code that the act is invoiced with, AIS, not the NUR1 that was
    // prescribed.
    expect(controls.alert().message).toContain("<strong>MAU</strong> est <strong>précédée de AIS</strong>.");
  });
});

describe("the acts that are tied to an age", () => {
  // On the acts' dates in March 2021 the patients are 91 and 71. NUR1 is refused to the older one
  // and BSI1 to the younger one, while SAP shows that not every nursing act has such a limit.
  it.each([
    ["NUR1", "01/01/1930", ["Patient trop âgé"]],
    ["NUR1", "01/01/1950", []],
    ["SAP", "01/01/1930", []],
    ["BSI1", "01/01/1950", ["Patient trop jeune"]],
    ["BSI1", "01/01/1930", []],
  ])("%s for a patient born on %s warns at most once", async (act, birthday, titles) => {
    // These tests run on paper, which shows that the age warning isn't reserved for electronic
    // invoices.
    const controls = await openControls(Paper, [act]);
    controls.patient.Birthday = birthday;
    // One press is prepared per expected title. Where none is expected the run gets no answer, so
    // an unexpected warning would keep it from succeeding.
    controls.run(...titles.map(() => "Continuer quand même"));
    // Both invoices hold the act, yet the list has one title at most.
    expect(controls.titles()).toEqual(titles);
    expect(controls.ending().result).toBe("Success");
  });

  it("are known by the coefficient that was entered", async () => {
    const controls = await openControls(Paper, ["NUR1"]);
    controls.patient.Birthday = "01/01/1930";
    // Only the invoiced coefficient is changed, in every invoice, while the entered one still
    // identifies the act.
    for (const { InvoiceItems } of controls.invoices) Object.assign(InvoiceItems[0] ?? {}, { InvoiceCoefficient: 1.5 });
    // No answer is given because the title alone matters; the ending isn't checked.
    controls.run();
    expect(controls.titles()).toEqual(["Patient trop âgé"]);
  });

  it("stops when the user cancels", async () => {
    const controls = await openControls(Paper, ["NUR1"]);
    controls.patient.Birthday = "01/01/1930";
    // Here the warning is refused, where the table above goes on in spite of it.
    controls.run("Annuler");
    expect(controls.alert().message).toMatch(
      /ayant <b>au moins 90 ans<\/b>.*avant le <b>01\/03\/2021<\/b> pour 3 mois/,
    );
    // The age is asked of the patient instead of being written out, so the message and the
    // expectation rest on the same calculation.
    expect(controls.alert().message).toContain(`a <b>${controls.patient.getAge()}</b> ans`);
    expect(controls.ending().result).toBe("Stopped");
  });
});
