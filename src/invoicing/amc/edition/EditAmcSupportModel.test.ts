/*
 * Exercises the form that edits a complementary, from the choices shown to the user down to the
 * verdict of a validation. Validation runs in stages: checks of the entry refuse it without any
 * request, then the insurer is searched, then come the checks and questions that depend on that
 * search, and finally one result is called back. As the user can go on typing during the search,
 * several tests change the support before replying to it. `practice` is renewed before each test,
 * and its `isInHtml` setting decides whether choices write codes and whether a missing formula is
 * asked about.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode } from "../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import {
  adriSupport,
  amoService,
  cardSupport,
  patientSupport,
  rightsOfYear,
  type SupportFields,
  serviceOfYear,
} from "../../../records/amc/amcSupports.fixture.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { globals } from "../../../shared.js";
import { AcsType } from "../kinds/AcsType.js";
import { AmeType } from "../kinds/AmeType.js";
import { CmuIssuer } from "../kinds/CmuIssuer.js";
import { CmuType } from "../kinds/CmuType.js";
import { ComplementaryType } from "../kinds/ComplementaryType.js";
import { EditAmcSupportModel } from "./EditAmcSupportModel.js";
import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";

const { None, Single, Separate } = AmcManagementType;
/**
 * The base of the attestations below. It passes the checks as it stands, so a refusal in a table
 * comes from the fields that its row overrides.
 */
const mutual = { mutnum: "12345678", CmuOrAmeType: CmuOrAmeType.None, RightsPeriodOpened: true };
/**
 * Spread after the base, it also empties the mutual number, because separate management identifies
 * the insurer by its AMC code.
 */
const separate = { ManagementType: Separate, mutnum: "", AmcCode: "0123456789" };
const pec = { PecResponsePresentation: true, PecResponseByThisAmc: true, PecPeriodValid: true };
/**
 * `pec` lacks the third-paying mode and the reference, and this one has both. A row can thus take
 * away a single answer and see that one reported.
 */
const fullPec = { ...pec, PecThirdPayingMode: AmcPecResponseThirdPayingMode.ThirdPaying, PecReference: "R" };

let practice: Practice;
/**
 * The mock outlives the tests, hence the clearing before each one. Both ways of notifying lead to
 * it, so a test sees a notice whichever of them was used.
 */
const notices = vi.fn();
beforeEach(() => {
  practice = newPractice();
  notices.mockClear();
  vi.stubGlobal("TheNotifier", { ...globals.TheNotifier, info: notices, show: notices });
});

/**
 * Goes through `build`, which picks the model that suits the kind of support, whereas
 * `attestation` makes the patient's model directly.
 */
const edit = (support: AmcSupportBase) => EditAmcSupportModelBase.build(support, aPatient(), SecureType.Paper);
const attestation = (fields: object = {}, amo?: AmoSupport) =>
  new EditAmcSupportModel(patientSupport({ ...mutual, ...fields }, amo), aPatient(), SecureType.Paper);

/** Starts a validation. Each step is a button to press, or the insurers that the server finds. */
function validate(model: EditAmcSupportModelBase, ...steps: (string | object[])[]) {
  // Every result is kept, not just the last one, so a validation that answers twice shows up as
  // two verdicts.
  const results: ModelInputsValidationResult[] = [];
  model.validateInputs((result) => results.push(result));
  // The steps must stand in the order in which the form asks for them: a text presses a button of
  // the box now open, and an array replies to the latest request.
  for (const step of steps) {
    if (typeof step === "string") practice.host.press(step);
    else practice.request().reply({ Data: step });
  }
  // A function rather than a list, because a test may reply to the server after `validate` has
  // returned. A refusal with a box reads as field and title; "refused" means that no box is left
  // for the caller to show.
  const verdicts = () =>
    results.map(({ success, invalidModelProperty: property, invalidMsgBoxInfo: box }) =>
      success ? "valid" : box ? `${property}: ${box.title}` : "refused",
    );
  return { verdicts };
}

describe("the choices", () => {
  // The last column tells whether the type of management is shown. It is for a mutual and for ACS
  // contract B, but not for an unknown scheme or an outgoing CMU. The issuer is derived from the
  // management: Separate gives ComplementaryIssued, and None gives null.
  it.each<[SupportFields, object, boolean]>([
    [{ CmuOrAmeType: CmuOrAmeType.Unknown }, { uiComplementaryType: ComplementaryType.None, uiAmeType: null }, false],
    [separate, { uiComplementaryType: ComplementaryType.Mutual, uiCmuIssuer: CmuIssuer.ComplementaryIssued }, true],
    [
      { CmuOrAmeType: CmuOrAmeType.AcsTpiB, ManagementType: None },
      { uiAcsType: AcsType.ContractB, uiCmuIssuer: null },
      true,
    ],
    [{ CmuOrAmeType: CmuOrAmeType.CmuOutgoing }, { uiCmuType: CmuType.CmuOutgoing }, false],
  ])("start from the codes %j", (fields, choices, isManagementShown) => {
    const model = attestation(fields);
    expect(model).toMatchObject(choices);
    expect(model.uiIsMTVisible()).toBe(isManagementShown);
  });

  it("write the codes on a page, and have it redrawn", () => {
    practice.config.isInHtml = true;
    const model = attestation();
    const changes: string[] = [];
    model.bind("change", ({ field }) => changes.push(field));
    const codes = () => [model.amcSupport.CmuOrAmeType, model.amcSupport.ManagementType];
    // Choosing AME fills in three things at once: the code AmeB, single management and the number
    // 75500017.
    model.set("uiComplementaryType", ComplementaryType.AME);
    expect([...codes(), model.amcSupport.Mutnum]).toEqual([CmuOrAmeType.AmeB, Single, "75500017"]);
    // The families of choices exclude each other, so picking an ACS contract puts the AME choice
    // back to None. The management falls back to None as well, and is left for the user to choose.
    model.set("uiAcsType", AcsType.ContractB);
    expect([...codes(), model.uiAmeType]).toEqual([CmuOrAmeType.AcsTpiB, None, AmeType.None]);
    model.set("uiCmuType", CmuType.CmuC);
    // The issuer decides the management: a CMU issued by the complementary is in separate
    // management, and the CMU choice itself stays.
    model.set("uiCmuIssuer", CmuIssuer.ComplementaryIssued);
    expect([...codes(), model.uiCmuType]).toEqual([CmuOrAmeType.CmuC, Separate, CmuType.CmuC]);
    // A change inside the guaranties model must surface on the form under its full path, or a
    // listener of the form would miss it.
    model.effectiveGuarantiesModel.set("pharmacie", true);
    expect(changes).toEqual(
      expect.arrayContaining([
        "uiIsAmeTypeVisible()",
        "uiIsGSVisible()",
        "uiIsMTVisible()",
        "effectiveGuarantiesModel.pharmacie",
      ]),
    );
  });

  // `isInHtml` is not set here. The choice is then just a value of the form, and the code on the
  // support stays None.
  it("leave the codes alone on a phone", () => {
    const model = attestation();
    model.set("uiComplementaryType", ComplementaryType.AME);
    expect(model.amcSupport.CmuOrAmeType).toBe(CmuOrAmeType.None);
  });

  it.each([
    [adriSupport(mutual), "Mutuelle du service ADR"],
    [cardSupport({ AmcCode: "0123456789" }), "AMC en carte Vitale"],
    [cardSupport(serviceOfYear(BeneficiaryAmoServiceCode.AcsTpiA, 2024)), "Service AMO Bénéficiaire en carte Vitale"],
    [patientSupport(mutual), "Complémentaire en fiche Patient"],
  ])("stand under a title that names the source", (support, title) => {
    expect(edit(support).uiGetPopupTitle()).toBe(title);
  });
});

describe("the search of the insurer", () => {
  const two = [{ Id: "O1" }, { Id: "O2" }];

  // All rows start with the insurer O9 and end without one, since neither zero nor two results
  // designate an insurer. Two results for a mutual number alone are passed over in silence, while
  // for an AMC code the user is told how to narrow the search.
  it.each<[object, object[], string | null]>([
    [separate, [], "Aucun nom d'organisme trouvé.<br />Avez-vous"],
    [{ mutnum: "" }, [], "veuillez indiquer la caisse"],
    [{}, two, null],
    [separate, two, "2 noms d'organismes trouvés.<br />Précisez en saisissant le type"],
    [{ ...separate, ConventionType: "MU", SecondaryEndPoint: "<1" }, two, "« 0123456789 / MU / &lt;1 »"],
  ])("for %j takes the insurer away, and may say why", (fields, found, notice) => {
    const model = attestation({ ...fields, AmcId: "O9" }, new AmoSupport());
    model.searchAmc();
    practice.request().reply({ Data: found });
    expect(model.amcSupport.AmcId).toBeNull();
    expect(notices.mock.calls).toEqual(notice ? [[expect.stringContaining(notice)]] : []);
  });

  it("asks with the criteria of the chosen convention, which the support doesn't take", () => {
    // The key contains the convention type MU, the criterion 007 and the AMC code 0123456789. The
    // first two go into the request, while the support keeps its empty convention type: they serve
    // the search and are not part of the entry.
    const model = attestation({ ...separate, SelectedConventionCompositeKey: "6240000000001MU007      0123456789T" });
    model.searchAmc();
    expect(practice.request().params._amcSupport).toMatchObject({ ConventionType: "MU", SecondaryEndPoint: "007" });
    practice.request().reply({ Data: [{ Id: "O1" }] });
    expect(model.amcSupport).toMatchObject({ AmcId: "O1", ConventionType: "" });
  });

  it("asks for another insurer without the convention that was chosen for the former one", () => {
    const model = attestation({ ...separate, SelectedConventionCompositeKey: "6240000000001MU007      0123456789T" });
    // The AMC code no longer matches the one within the key. The criteria of the convention must
    // then stay out of the request, or they would narrow the search for an insurer they don't
    // belong to.
    setPropertyValue(model.amcSupport, "AmcCode", "0987654321");
    model.searchAmc();
    const criteria = { AmcCode: "0987654321", ConventionType: "", SecondaryEndPoint: "" };
    expect(practice.request().params._amcSupport).toMatchObject(criteria);
  });

  it("leaves the insurer of a corrected number, when the answer to the mistyped one comes late", () => {
    const model = attestation({ ...separate, AmcCode: "0000000001" });
    model.searchAmc();
    // Kept because `request()` gives the latest request, and the older one has to be answered
    // last.
    const mistyped = practice.request();
    model.amcSupport.AmcCode = "0123456789";
    model.searchAmc();
    practice.request().reply({ Data: [{ Id: "O1" }] });
    // Replies can arrive in any order. The one for the former number must not overwrite O1,
    // although it too holds a single insurer.
    mistyped.reply({ Data: [{ Id: "O2" }] });
    expect(model.amcSupport.AmcId).toBe("O1");
  });

  it("is followed by new checks of whatever was changed meanwhile", () => {
    const model = attestation({ ...separate, AmcSupportFormula: { FormulaCode: "1" } });
    const { verdicts } = validate(model);
    // The contract type passed the first checks and becomes wrong while the search is running.
    // Checking only before the request would let the reserved type 99 through.
    setPropertyValue(model.amcSupport, "ContractType", "99");
    practice.request().reply({ Data: [{ Id: "O1" }] });
    expect(verdicts()).toEqual(["ContractType: Type de contrat réservé"]);
  });

  it("is followed by new checks of a period that was changed meanwhile, which a page holds until it is asked for", () => {
    const model = attestation({ ...separate, AmcSupportFormula: { FormulaCode: "1" } });
    let end = new Date(2030, 11, 31);
    // Imitates a page that keeps the typed dates to itself until the model asks for them. The
    // second date reaches the support only if the model asks again after the reply.
    model.updateRightsPeriodFromUI = () => void setPropertyValue(model.amcSupport, "RightsPeriodEnd", end);
    validate(model);
    // Months count from zero, so the end moves from 31 December 2030 to 30 June 2031.
    end = new Date(2031, 5, 30);
    practice.request().reply({ Data: [{ Id: "O1" }] });
    expect(model.amcSupport.RightsPeriodEnd).toEqual(end);
  });

  it("is made again for a number that was corrected during the validation, before the form is saved", () => {
    const model = attestation({ ...separate, AmcCode: "0000000001", AmcSupportFormula: { FormulaCode: "1" } });
    const { verdicts } = validate(model);
    model.amcSupport.AmcCode = "0123456789";
    // This insurer was found for 0000000001, a number that is no longer in the form. The
    // validation gives no verdict on it, but sends a second request with the corrected number and
    // finishes on that reply.
    practice.request().reply({ Data: [{ Id: "O2" }] });
    expect([verdicts(), practice.request().params]).toMatchObject([[], { _amcSupport: { AmcCode: "0123456789" } }]);
    practice.request().reply({ Data: [{ Id: "O1" }] });
    expect([verdicts(), model.amcSupport.AmcId]).toEqual([["valid"], "O1"]);
  });
});

describe("an attestation", () => {
  // Each row changes as little as possible and names the field that must be pointed out, with the
  // title of its box. The order of the checks shows in the rows with convention RO in separate
  // management: when the processing indicator is 01 as well, the indicator is reported and not the
  // convention.
  it.each<[object, string]>([
    [{ ManagementType: None }, "ManagementType: Type de gestion non sélectionné"],
    [{ ...separate, CmuOrAmeType: CmuOrAmeType.AmeB }, "CmuOrAmeType: Gestion séparée et AME incompatibles"],
    [{ CmuOrAmeType: CmuOrAmeType.Unknown }, "Mutnum: Type de CMU"],
    [{ mutnum: "75500017" }, "Mutnum: N° de mutuelle incorrect"],
    [{ mutnum: "22222228", CmuOrAmeType: CmuOrAmeType.AcsTpiA }, "Mutnum: N° de mutuelle incorrect"],
    [{ AmcCode: "0075500017" }, "Mutnum: N° d'organisme interdit en gestion unique"],
    [{ ...separate, AmcCode: "0075500025" }, "Mutnum: Mode de gestion incorrect"],
    [{ ...separate, AmcCode: "0" }, "AmcCode: N° d'organisme invalide"],
    [{ ManagementType: Separate }, "AmcCode: N° d'organisme requis"],
    [{ mutnum: "" }, "Mutnum: N° d'organisme requis"],
    [{ StsSwitchCode: "m" }, "StsSwitchCode: Code d'aiguillage STS incorrect"],
    [{ ProcessingIndicator: null }, "ManagementType: Indicateur de traitement requis"],
    [
      { ...separate, ProcessingIndicator: "01", ConventionType: "RO" },
      "ManagementType: Indicateur de traitement incorrect",
    ],
    [{ ...separate, ConventionType: "RO" }, "ConventionType: Type de convention incorrect"],
    [{ AmcCode: "12345678ab" }, "AmcCode: Organisme Complémentaire"],
    [{ ConventionType: "ro" }, "ConventionType: Organisme Complémentaire"],
    [{ SecondaryEndPoint: "ABCD" }, "SecondaryEndPoint: Critère secondaire incorrect"],
    [{ ContractType: "99" }, "ContractType: Type de contrat réservé"],
    [{ ContractType: "AB" }, "ContractType: Type de contrat erroné"],
    [{ RightsPeriodOpened: false }, "RightsPeriodOpened: Droits non ouverts"],
  ])("with %j is refused before any request", (fields, expected) => {
    // The empty list of requests matters as much as the verdict: these errors are found from the
    // entry alone, so the user doesn't wait for a search.
    expect([validate(attestation(fields)).verdicts(), practice.server.sent]).toEqual([[expected], []]);
  });

  // The first rows are the counterparts of refusals above: 75500017 is accepted with the AME
  // scheme, and RO with the indicator 01 in single management. The others concern the PEC answer.
  // There null means not answered and is refused, whereas false is an answer that the user has to
  // confirm.
  it.each<[object, string[], string]>([
    [{ mutnum: "75500017", CmuOrAmeType: CmuOrAmeType.AmeB }, [], "valid"],
    [{ mutnum: "", CmuOrAmeType: CmuOrAmeType.CmuC }, [], "valid"],
    [{ ConventionType: "RO", ProcessingIndicator: "01", ContractType: "5A", AmcCode: "x-12345678AB" }, [], "valid"],
    [separate, [], "valid"],
    [{ ...fullPec, PecResponseByThisAmc: null }, [], "PecResponseByThisAmc: Réponse requise"],
    [{ ...fullPec, PecResponseByThisAmc: false }, ["Non"], "refused"],
    [{ ...fullPec, PecResponseByThisAmc: false }, ["Oui"], "valid"],
    [{ ...fullPec, PecPeriodValid: false }, [], "PecPeriodValid: Période incompatible"],
    [pec, [], "PecThirdPayingMode: Choix requis"],
    [{ ...fullPec, PecReference: "" }, [], "PecReference: Référence requise"],
  ])("with %j is judged after the search", (fields, buttons, expected) => {
    // The search finds nobody in every row, and that alone refuses none of them here. The buttons
    // come after its reply because the PEC question is asked then.
    expect(validate(attestation(fields), [], ...buttons).verdicts()).toEqual([expected]);
  });

  it("is normalised once it is valid, and keeps its missing texts", () => {
    const entry = {
      Id: "S1",
      SecondaryEndPoint: " 7 ",
      MembershipNumber: "ab1",
      RoutingCode: null,
      PecPeriodValid: null,
    };
    // The formula is new and has no link to the support yet. Validation gives it the support's own
    // id, S1.
    const model = attestation({ ...entry, AmcSupportFormula: new AmcSupportFormula() });
    model.effectiveGuarantiesModel.guarantiesPresence = true;
    validate(model, []);
    // Texts are brought to their stored form: " 7 " is trimmed and padded to 007, and ab1 is put
    // in capitals. A null text stays null instead of becoming empty, while an unanswered PEC
    // period becomes false. The guaranties were switched on with none of them ticked, which gives
    // eight times N.
    expect(model.amcSupport).toMatchObject({
      SecondaryEndPoint: "007",
      MembershipNumber: "AB1",
      RoutingCode: null,
      PecPeriodValid: false,
      EffectiveGuaranties: "NNNNNNNN",
      AmcSupportFormulaId: "S1",
    });
  });

  it("computes its management from the entry, and drops a convention that has no formula", () => {
    const model = attestation({ SelectedConventionCompositeKey: "KEY" });
    // Writes to the support directly, past the choices of the form. The management must therefore
    // be worked out again from the entry during the validation, not remembered from when the model
    // was built.
    Object.assign(model.amcSupport, { ManagementType: Separate, AmcCode: "0123456789" });
    validate(model, []);
    expect([model.amcSupport.isSeparateManagement(), model.amcSupport.SelectedConventionCompositeKey]).toEqual([
      true,
      "",
    ]);
  });

  it("has its period judged by the dates of each validation", () => {
    const model = attestation({ RightsPeriodBegin: new Date(2025, 0, 1) });
    expect(validate(model, []).verdicts()).toEqual(["valid"]);
    // The same model was valid a moment ago. The end now lies a year before the beginning, and the
    // second validation has to see that without reaching the search.
    model.amcSupport.RightsPeriodEnd = new Date(2024, 0, 1);
    expect(validate(model).verdicts()).toEqual(["RightsPeriodBegin: Période incohérente"]);
  });

  it("fails without a second box after a failed search", () => {
    const { verdicts } = validate(attestation());
    practice.request().fail(500);
    practice.host.press("Ok");
    // The failed search has shown its own box, closed with « Ok ». The result must carry no box,
    // or the caller would show a second one for the same failure.
    expect(verdicts()).toEqual(["refused"]);
  });

  // 99999997 suggests the CMU-C and 55555551 the outgoing CMU. Accepting sets the scheme but still
  // ends this validation with false, so the user sees the corrected form and validates again.
  // Declining leaves the scheme unknown.
  it.each([
    ["99999997", "Oui", CmuOrAmeType.CmuC],
    ["55555551", "Oui", CmuOrAmeType.CmuOutgoing],
    ["55555551", "Non", CmuOrAmeType.Unknown],
  ])("with the number %s is offered its scheme, and fails after « %s »", (mutnum, button, scheme) => {
    const model = attestation({ mutnum, CmuOrAmeType: CmuOrAmeType.Unknown });
    const done = vi.fn();
    model.validateInputs((result) => result.showInvalidMsgBox(done));
    // The caller must not go on while the question is open, as the answer may still change the
    // support.
    expect(done).not.toHaveBeenCalled();
    practice.host.press(button);
    expect([model.amcSupport.CmuOrAmeType, done.mock.calls]).toEqual([scheme, [[false]]]);
  });

  it("fails once the box of another reserved number is closed", () => {
    const done = vi.fn();
    attestation({ mutnum: "11111119" }).validateInputs((result) => result.showInvalidMsgBox(done));
    practice.host.press("Ok");
    expect(done.mock.calls).toEqual([[false]]);
  });

  // The AMO service says outgoing CMU while the attestation says ordinary mutual. The question
  // comes before the search, which is why « Corriger » needs no reply from the server. It is asked
  // again at the next validation, since a former answer isn't remembered.
  it("is questioned where the AMO service says otherwise", () => {
    const model = attestation({}, amoService(BeneficiaryAmoServiceCode.CmuOutgoing));
    expect(validate(model, "Corriger").verdicts()).toEqual(["refused"]);
    expect(validate(model, "Continuer avec « Mutuelle »", []).verdicts()).toEqual(["valid"]);
  });

  it("of a complementary AME can only be saved as an AME", () => {
    const model = attestation({ CmuOrAmeType: CmuOrAmeType.AmeC });
    expect(validate(model, "Annuler").verdicts()).toEqual(["refused"]);
    expect(validate(model, "Enregistrer en AME", []).verdicts()).toEqual(["valid"]);
    // The code and the choice shown have to change together, otherwise the form would still
    // display a complementary AME after saving another scheme.
    expect([model.amcSupport.CmuOrAmeType, model.uiAmeType]).toEqual([CmuOrAmeType.AmeB, AmeType.BaseOrTotal]);
  });

  it("shows the failure of a single check itself", () => {
    const model = attestation({ EffectiveGuaranties: "NNNNNNNN" });
    // These checks return a plain boolean and show their own box, unlike a whole validation, which
    // hands its box to the caller. A success must leave no alert behind.
    expect([model.daxoValidateStsSwitchCode(), practice.alerts()]).toEqual([true, []]);
    expect([model.daxoValidateEffectivesGuaranties(), practice.alert().title]).toEqual([
      false,
      "Garanties effectives non indiquées",
    ]);
  });
});

describe("an attestation on a web page", () => {
  // Runs after the outer preparation, so the setting lands on the practice that has just been made
  // for the test.
  beforeEach(() => {
    practice.config.isInHtml = true;
  });
  // The two insurers differ by their convention type alone, which makes it the criterion that can
  // separate them.
  const twins = [{ Id: "O1", ConventionType: "MU" }, { Id: "O2" }];

  // A formula belongs to the insurer it was chosen for. With an unchanged number it is kept
  // without a question. With another number it no longer applies, and the user has to agree to
  // save without any.
  it.each<[string, string[], object | null]>([
    ["12345678", [], { FormulaCode: "020" }],
    ["87654321", ["Enregistrer sans formule"], null],
  ])("keeps its formula for its own insurer alone: with the number %s", (mutnum, buttons, formula) => {
    const model = attestation({ AmcSupportFormula: Object.assign(new AmcSupportFormula(), { FormulaCode: "020" }) });
    setPropertyValue(model.amcSupport, "uiMutnum", mutnum);
    expect(validate(model, [], ...buttons).verdicts()).toEqual(["valid"]);
    // For the row without a formula the expression gives null itself, so the test asks for a real
    // null and not for an empty formula.
    expect(model.amcSupport.AmcSupportFormula).toEqual(formula && expect.objectContaining(formula));
  });

  it("has its formula again once a mistyped number is corrected", () => {
    const formula = Object.assign(new AmcSupportFormula(), { FormulaCode: "020" });
    const model = attestation({ AmcSupportFormula: formula });
    setPropertyValue(model.amcSupport, "uiMutnum", "87654321");
    // The refused validation sets the formula aside for the other number but must not forget it:
    // going back to 12345678 brings 020 back without the user choosing it again.
    expect(validate(model, [], "Annuler").verdicts()).toEqual(["refused"]);
    setPropertyValue(model.amcSupport, "uiMutnum", "12345678");
    expect(validate(model, []).verdicts()).toEqual(["valid"]);
    expect(model.amcSupport.AmcSupportFormula).toMatchObject({ FormulaCode: "020" });
  });

  it.each(["no", "a former"])("keeps the formula that the page fills in for another insurer over %s one", (former) => {
    const model = attestation({ AmcSupportFormula: former === "no" ? null : new AmcSupportFormula() });
    setPropertyValue(model.amcSupport, "uiMutnum", "87654321");
    const filled = Object.assign(new AmcSupportFormula(), { FormulaCode: "052" });
    // This formula is put in after the number was changed, so it is meant for the new insurer. The
    // validation must tell it from a formula left over from the former number, whether there was
    // one or not.
    model.amcSupport.AmcSupportFormula = filled;
    expect(validate(model, []).verdicts()).toEqual(["valid"]);
    expect(model.amcSupport.AmcSupportFormula).toBe(filled);
  });

  // Choosing to select a formula ends the validation as refused, because the user leaves it to go
  // and pick one. Importing conventions leads to a new search instead, which the second array
  // answers, and the same validation then goes on to its verdict.
  it.each<[(string | object[])[], string]>([
    [[[], "Corriger ma saisie"], "refused"],
    [[[], "Continuer", "Sélectionner une formule de calcul"], "refused"],
    [[twins, "Continuer", "Annuler"], "refused"],
    [[[], "Importer les conventions", [{ Id: "O1" }], "Enregistrer sans formule"], "valid"],
  ])("answers once after %j", (steps, expected) => {
    expect(validate(attestation(separate), ...steps).verdicts()).toEqual([expected]);
  });

  const [isAme, isCmuC] = [{ CmuOrAmeType: CmuOrAmeType.AmeB }, { CmuOrAmeType: CmuOrAmeType.CmuC }];
  // In separate management the mutual number is no longer displayed. A reserved number left there
  // would be refused for a field that the user can neither see nor correct. The rows reach that
  // state from several schemes, through the choices and, in the last one, through the management
  // itself.
  it.each<[string, object, (model: EditAmcSupportModelBase) => void]>([
    ["75500017", isAme, (model) => model.set("uiComplementaryType", ComplementaryType.Mutual)],
    ["99999997", isCmuC, (model) => model.set("uiComplementaryType", ComplementaryType.Mutual)],
    ["99999997", isCmuC, (model) => model.set("uiCmuType", CmuType.CmuOutgoing)],
    ["11111119", { CmuOrAmeType: CmuOrAmeType.AcsTpiA }, (model) => model.set("uiAcsType", AcsType.ContractB)],
    ["99999997", {}, (model) => setPropertyValue(model.amcSupport, "ManagementType", Separate)],
  ])(
    "loses the number %s of %j with a change to separate management, which doesn't show it",
    (mutnum, scheme, change) => {
      const model = attestation({ mutnum, ...scheme });
      // The change is made first, as a user would do it, and the AMC code is entered afterwards.
      // The validation must then pass with the formula question as its only box.
      change(model);
      Object.assign(model.amcSupport, { ManagementType: Separate, AmcCode: "0123456789" });
      expect(validate(model, [{ Id: "O1" }], "Enregistrer sans formule").verdicts()).toEqual(["valid"]);
    },
  );

  it("keeps its numbers where they agree with the new choice", () => {
    const model = attestation({ mutnum: "11111119" });
    model.set("uiComplementaryType", ComplementaryType.ACS);
    model.set("uiAcsType", AcsType.ContractA);
    // 11111119 agrees with an ACS contract, so choosing one doesn't take it away. An AME has its
    // own number, 75500017, which replaces it.
    expect(model.amcSupport.Mutnum).toBe("11111119");
    model.set("uiComplementaryType", ComplementaryType.AME);
    model.set("uiAmeType", AmeType.Complementary);
    expect(model.amcSupport.Mutnum).toBe("75500017");
    const ordinary = attestation();
    ordinary.set("uiComplementaryType", ComplementaryType.CMU);
    // An ordinary number is the user's own entry, and a change of scheme alone is no reason to
    // erase it.
    expect(ordinary.amcSupport.Mutnum).toBe("12345678");
  });

  // In the first row no scheme was chosen, and in the second the CMU-C contradicts the number. In
  // both, accepting the suggestion makes the number decide and rewrites the scheme.
  it.each([
    ["99999997", {}, { CmuOrAmeType: CmuOrAmeType.CmuC }, CmuType.CmuC],
    ["55555551", isCmuC, { CmuOrAmeType: CmuOrAmeType.CmuOutgoing }, CmuType.CmuOutgoing],
  ])("shows the scheme of the number %s, in place of %j, once it is accepted", (mutnum, former, scheme, uiCmuType) => {
    const model = attestation({ mutnum, ...former });
    model.validateInputs((result) => result.showInvalidMsgBox(() => {}));
    practice.host.press("Oui");
    const shown = { uiComplementaryType: ComplementaryType.CMU, uiCmuType, uiCmuIssuer: CmuIssuer.AmoIssued };
    // The number itself stays. The choices on the page and the codes on the support are compared
    // together, because a page showing one scheme while another is saved would mislead the user.
    expect(model).toMatchObject({ ...shown, amcSupport: { ...scheme, ManagementType: Single, Mutnum: mutnum } });
  });

  it("is told which field would tell several insurers apart", () => {
    validate(attestation(separate), twins);
    expect(practice.alert().message).toMatch(
      /2 fiches.*0123456789.*précise un <strong>type de convention.*pouvez enregistrer/,
    );
  });
});

describe("the complementary of a card", () => {
  // Closed rights are a question here and not an error as they are for an attestation: the data
  // comes from the card, and the user may decide to go on. It is asked after the search.
  it.each([
    ["Non", "refused"],
    ["Oui", "valid"],
  ])("with closed rights, after « %s », is %s", (button, expected) => {
    expect(validate(edit(cardSupport({ AmcCode: "0123456789" })), [], button).verdicts()).toEqual([expected]);
  });

  it.each([
    ["Annuler", "refused", "OOOOOOOO"],
    ["Poursuivre ainsi", "valid", ""],
  ])("with forced guaranties but none ticked, after « %s », is %s", (button, expected, letters) => {
    // The rights of 2024 are given so that the question about closed rights doesn't come up, and
    // the box about the guaranties is the one that is answered.
    const model = edit(cardSupport({ mutnum: "12345678", GuarantiesForcing: true, ...rightsOfYear(2024) }));
    model.effectiveGuarantiesModel.clearEffectiveGuaranties();
    // The validation stands first in the list because the letters are to be read after it has run.
    // Going on empties them, so no guaranties are forced, while cancelling leaves the letters as
    // they are.
    expect([validate(model, [], button).verdicts(), model.amcSupport.EffectiveGuaranties]).toEqual([
      [expected],
      letters,
    ]);
  });

  it("that is only a service has nothing to validate", () => {
    const model = edit(cardSupport(serviceOfYear(BeneficiaryAmoServiceCode.CmuOperatedByAmo, 2024)));
    // No step is given, so the verdict has to come at once, without a search to reply to or a box
    // to close.
    expect(validate(model).verdicts()).toEqual(["valid"]);
  });
});
