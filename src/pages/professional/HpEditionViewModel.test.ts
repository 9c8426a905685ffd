/*
 * Checks what the view model decides before a save. Calling validate returns a list that receives
 * its outcome once the questions and requests are settled, so an empty list means that the check
 * is still waiting. The outcome is "valid", "refused" after a negative answer or a failed look-up,
 * or else the text of the problem found. Tests start from a fixture record, override a few values,
 * and then answer requests and alerts in the order in which the check raises them.
 */
import { describe, expect, test } from "vitest";
import { CategoryCode } from "../../codes/people/professionals/CategoryCode.js";
import { eExecutePracticeMode as Kind } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { computeLuhnKey } from "../../foundation/identifiers/Checker.js";
import { BalSvHp } from "../../records/people/accounts/BalSvHp.js";
import {
  type HpData,
  linkToA,
  newTitular,
  openForm,
  stored,
  storedSubstitute,
  substituteWithCps,
} from "./professional.fixture.js";

/**
 * Appends the Luhn key. For 75012345, doubling every second digit from the right and adding up
 * gives 1+4+6+2+2+0+1+7 = 23, so the key is 7 and the number 750123457.
 */
const keyed = (body: string) => `${body}${computeLuhnKey(body)}`;
/**
 * Apart from the key, this differs from the number of the complete record in its third digit
 * alone, 0 in place of 6.
 */
const centreNumber = keyed("75012345");
const cnda = { cndaMode: eCndaMode.Enabled };

/** A stored titular with a card, who passes without a question. Every code that may be 0 is. */
const complete: HpData = {
  ...stored,
  InvoicingNumber: "756123451",
  SmartcardRead: true,
  PracticeMode: 0,
  SpecialityCode: 24,
  CabinetCode: 0,
  ConventionalCode: 1,
  ZidCode: 10,
  ZikCode: 0,
  BalSvHps: [{ BalSvId: "bal-1" }],
};
/**
 * A centre passes without a first name, but needs a CsCategory, which the last rows of the table
 * below blank out or spoil.
 */
const centre: HpData = { ...complete, InvoicingNumber: centreNumber, FirstName: "", CsCategory: "130" };
const adeli = (number: string) => ({ NationalIdentificationType: 0, NationalIdentificationNumber: number });
const mailbox = (BalSvId: string) => Object.assign(new BalSvHp(), { BalSvId });

describe("the checks that ask nothing", () => {
  // Each row spoils the complete record in a value or two, so the outcome names the first check
  // that fails. An inactive record passes even without a name or a kind. The kind is checked
  // before the name, as the row that lacks both shows. A practice mode of -1 is refused with a
  // card read, but passes without one. Zones follow the convention: under 1, zone 10 passes and 30
  // doesn't; under 0, 10 is refused and 60 passes. Two mailboxes raise an exception, which is
  // reported as an outcome.
  test.each<[HpData, string]>([
    [{}, "valid"],
    [{ IsInactive: true, LastName: "", ExecutePracticeMode: Kind.None }, "valid"],
    [{ ExecutePracticeMode: Kind.None, LastName: "" }, "Type de professionnel requis"],
    [{ LastName: "" }, "Nom requis"],
    [{ FirstName: "" }, "Prénom requis"],
    [{ AgendaColor: null }, "Couleur d'identification requise"],
    [adeli(" "), "N° d'identification national requis"],
    [adeli("7561"), "N° d'identification national incomplet"],
    [adeli("000000000"), "N° d'identification national incorrect"],
    [{ NationalIdentificationType: 3, NationalIdentificationNumber: "X" }, "valid"],
    [{ InvoicingNumber: "" }, "N° de facturation requis"],
    [{ InvoicingNumber: "756123452", SmartcardRead: false }, "N° de facturation incorrect"],
    [{ InvoicingNumber: keyed("99712345"), SpecialityCode: 26 }, "valid"],
    [{ InvoicingNumber: keyed("2A612345") }, "valid"],
    [{ InvoicingNumber: keyed("75112345") }, "valid"],
    [{ PracticeMode: -1 }, "Mode d'exercice requis"],
    [{ PracticeMode: -1, ZikCode: null, SmartcardRead: false }, "valid"],
    [{ RppsNumber: "1000123456" }, "RPPS incomplet"],
    [{ RppsNumber: "00000000000" }, "RPPS incorrect"],
    [{ SpecialityCode: 0 }, "Spécialité requise"],
    [{ SpecialityCode: 99 }, "Spécialité incorrecte"],
    [{ SpecialityCode: 26 }, "Spécialité incorrect"],
    [{ ...storedSubstitute, SpecialityCode: 26, CabinetCode: null }, "valid"],
    [{ CabinetCode: null }, "Code cabinet requis"],
    [{ ConventionalCode: null }, "Code convention requis"],
    [{ ConventionalCode: 2 }, "Code convention incorrect"],
    [{ ConventionalCode: 0 }, "Code Zone Tarifaire incorrect"],
    [{ ConventionalCode: 0, ZidCode: 60 }, "valid"],
    [{ ZidCode: 30 }, "Code Zone Tarifaire incorrect"],
    [{ ZidCode: 0 }, "Code Zone Tarifaire requis"],
    [{ ZikCode: 9 }, "Code Zone IK incorrect"],
    [{ ZikCode: null }, "Code Zone IK requis"],
    [{ StructureIdentifier: "é1" }, "N° de la structure"],
    [{ StructureIdentifier: "1".repeat(15) }, "N° de la structure"],
    [centre, "valid"],
    [{ ...centre, CsCategory: " " }, "Information requise"],
    [{ ...centre, CsCategory: "a" }, "Information incorrecte"],
    [{ ...centre, CsLegalStatus: "ABC" }, "Information incorrecte"],
    [{ BalSvHps: [{ BalSvId: "a" }, { BalSvId: "b" }] }, "Erreur « InvalidOperationException »"],
  ])("%j: %s", (values, outcome) => {
    // The comparison is made at once and with a single entry, so these checks must end without
    // waiting and report just once.
    expect(openForm({ ...complete, ...values }).validate()).toEqual([outcome]);
  });

  test.each([
    [26, 30, "valid"],
    [26, 40, "Code Zone Tarifaire incorrect"],
    [28, null, "valid"],
  ])("in the software of speciality %i, zone %s: %s", (specialityCode, ZidCode, outcome) => {
    // Zone 30 was refused in the table above but passes here for speciality 26, and 28 needs no
    // zone at all: the rule goes by the speciality.
    const record = { ...complete, InvoicingNumber: keyed("75912345"), SpecialityCode: specialityCode, ZidCode };
    expect(openForm(record, { config: { specialityCode } }).validate()).toEqual([outcome]);
  });

  // These rows show the order of the checks as well: with a blank e-mail and no holder, the e-mail
  // is reported. The approval mode adds a mobile number and a password to what is required. Where
  // the practice has care centres alone, the same lack of holders is worded as a lack of
  // employers. The last row fails because the link to B has no periods.
  test.each<[HpData, object, string]>([
    [{}, {}, "valid"],
    [{ NationalIdentificationType: null }, {}, "Type du numéro d'identification national requis"],
    [adeli(""), {}, "Numéro d'identification national requis"],
    [adeli("000000000"), {}, "N° ADELI incorrect"],
    [{ NationalIdentificationNumber: "1000123456" }, {}, "N° RPPS incomplet"],
    [{ Email: " ", HpExecutePhysicals: [] }, {}, "E-mail requis"],
    [{}, cnda, "N° de mobile requis"],
    [{ CellNumber: "0612345678" }, cnda, "valid"],
    [{ CellNumber: "0612345678", TimeStampDatas: null }, cnda, "Mot de passe requis"],
    [{ HpExecutePhysicals: [] }, {}, "Titulaires remplacés requis"],
    [{ HpExecutePhysicals: [] }, { existingHpCategories: [0] }, "Centres de soins employeurs requis"],
    [{ HpExecutePhysicals: [linkToA, { HolderHpId: "B" }] }, {}, "Périodes de remplacement requises"],
  ])("a substitute with a card, %j %j: %s", (values, config, outcome) => {
    expect(openForm({ ...substituteWithCps, ...values }, { config }).validate()).toEqual([outcome]);
  });

  test("a valid record gets its structure number in capitals, and initials unless it has some", () => {
    const { hp, validate } = openForm({ ...complete, StructureIdentifier: "ab12" });
    validate();
    // The initials come from Marie Dupont: the first letter, a dot and two letters of the last
    // name. They are filled in just where there are none, so MD survives the next check.
    expect([hp.StructureIdentifier, hp.Initials]).toEqual(["AB12", "M.DU"]);
    hp.set("Initials", "MD");
    validate();
    expect(hp.Initials).toBe("MD");
  });
});

describe("a typed invoicing number", () => {
  test("is looked up, and a failed lookup doesn't count as a free number", () => {
    const f = openForm(newTitular);
    f.hp.set("InvoicingNumber", "756123451");
    const failed = f.validate();
    expect([f.request().url, f.request().params]).toEqual([
      "Hp/GetExistingHp",
      { _invoicingNumber: "756123451", _withSmartcard: false, _hpSmartcardType: -1 },
    ]);
    f.request().fail(500, "Panne");
    // The outcome is held back while the alert is open. The list that was empty here receives its
    // refusal when the user presses Ok.
    expect([f.alert().message, failed]).toEqual(["<p>Panne</p>", []]);
    f.host.press("Ok");
    expect(failed).toEqual(["refused"]);

    // The failure settled nothing about the number, so this check sends a new request. Null as
    // Data means that the number is free, and the check moves on to the signature.
    const passed = f.validate();
    f.request().reply({ Data: null });
    expect(f.alert().title).toBe("Signature non numérisée");
    f.host.press("Oui");
    expect(passed).toEqual(["Numérisation de la signature"]);
  });

  test("that is corrected while the server looks up the former one is looked up before the save", () => {
    const f = openForm(newTitular);
    f.hp.set("InvoicingNumber", "756123451");
    const outcomes = f.validate();
    // The reply to the first request says nothing about this number, so the same check must send a
    // second one before it goes on.
    f.hp.set("InvoicingNumber", keyed("75612346"));
    f.request().reply({ Data: null });
    expect([f.request().params, f.titles()]).toMatchObject([{ _invoicingNumber: keyed("75612346") }, []]);
    // The other fields are read after the reply as well: a name erased during the wait is
    // reported, although it was there when the check began.
    f.hp.set("LastName", "");
    f.request().reply({ Data: null });
    expect(outcomes).toEqual(["Nom requis"]);
  });

  test("of another profession is refused without a request", () => {
    const f = openForm(newTitular);
    f.hp.set("InvoicingNumber", "757123450");
    f.validate();
    expect(f.form.inputsValidationResult?.invalidMsgBoxInfo?.message).toBe(
      "Le code catégorie intégré dans le numéro de facturation ne correspond pas à la spécialité 24 - Infirmier gérée par le logiciel." +
        "\n\nVeuillez saisir un autre numéro de facturation.",
    );
    // The refusal comes from the number itself, before the server is asked.
    expect(f.sentTo("Hp/GetExistingHp")).toEqual([]);
  });

  test("clears the context of the former one, and a health centre's sets its own", () => {
    const { hp, form } = openForm({ ...complete, RppsNumber: "10001234565", CabinetCode: 3, ConventionalCode: 0 });
    const told: string[] = [];
    // Pairs each announced change with the RPPS number at that moment. The first entry still has
    // the old number, so showHealthCenter() has to be announced before the context is cleared.
    form.bind("change", ({ field }) => told.push(`${field} ${hp.RppsNumber}`));
    hp.set("InvoicingNumber", centreNumber);
    const cleared = { RppsNumber: null, PracticeMode: null, ZidCode: null, ZikCode: null };
    expect(hp).toMatchObject({ ...cleared, CabinetCode: 0, SpecialityCode: 24, ConventionalCode: 1 });
    expect([told.length, told[0]]).toEqual([5, "showHealthCenter() 10001234565"]);
  });

  test("that was mistyped gets its context back once it is corrected, with what the user had changed there", () => {
    const f = openForm({ ...complete, RppsNumber: "10001234565", CabinetCode: 3 });
    f.hp.set("ZidCode", 20);
    // The first number has a wrong key, 7 where 1 is due, and the second is empty. The context
    // must survive both and return with the right number, including zone 20, which the user chose
    // after the opening.
    for (const typed of ["756123457", "", "756123451"]) f.hp.set("InvoicingNumber", typed);
    const context = { PracticeMode: 0, SpecialityCode: 24, ConventionalCode: 1, ZikCode: 0 };
    expect(f.hp).toMatchObject({ ...context, RppsNumber: "10001234565", CabinetCode: 3, ZidCode: 20 });
    // This is a different number with a correct key, so the former context no longer applies and
    // is cleared.
    f.hp.set("InvoicingNumber", keyed("75612346"));
    expect(f.hp).toMatchObject({ RppsNumber: null, ConventionalCode: null });
  });

  // The first number has a correct key, since 1+4+6+2+2+7+1+7 makes 30, and its speciality is
  // fixed. The last is the same number with key 9, so nothing is drawn from it. The two in between
  // are correct but leave the speciality open.
  test.each([
    ["757123450", 26, true],
    [keyed("75112345"), null, false],
    [keyed("2A612345"), null, false],
    ["757123459", null, false],
  ])("%s gives an executor the speciality %s", (number, speciality, isFixed) => {
    const { hp, form } = openForm(storedSubstitute);
    hp.set("InvoicingNumber", number);
    expect([hp.SpecialityCode, form.isSpecialityCodeFromCategoryCode()]).toEqual([speciality, isFixed]);
  });

  test("of a substitute is questioned once, and may be erased", () => {
    const f = openForm(storedSubstitute);
    f.hp.set("InvoicingNumber", "756123451");
    const cancelled = f.validate();
    expect(f.alert().message).toContain("n'ayant pas de cabinet");
    f.host.press("Annuler");
    f.validate();
    f.host.press("Je confirme que c'est un n° de facturation");
    f.request().reply({});
    const confirmed = f.validate();
    f.request().reply({});
    // The two alerts are the cancelled question and the confirmed one. The third check asks
    // nothing, looks the number up again and gets as far as the practice mode.
    expect([cancelled, confirmed, f.alerts().length]).toEqual([["refused"], ["Mode d'exercice requis"], 2]);

    // The confirmation holds for one number, so another one is questioned again. Erasing it takes
    // the derived speciality along, and the record passes.
    f.hp.set("InvoicingNumber", "757123450");
    const erased = f.validate();
    f.host.press("Je veux effacer le n° indiqué");
    expect([erased, f.hp.InvoicingNumber, f.hp.SpecialityCode]).toEqual([["valid"], "", null]);
  });

  test("of a substitute isn't questioned in the approval tests", () => {
    const f = openForm(storedSubstitute, { config: cnda });
    f.hp.set("InvoicingNumber", "756123451");
    f.validate();
    // Skipping the question doesn't skip the look-up.
    expect([f.alerts(), f.request().url]).toEqual([[], "Hp/GetExistingHp"]);
  });

  test("of a health centre is confirmed once", () => {
    const f = openForm({ ...stored, FirstName: "", LastName: "A <b>", CsCategory: "130" });
    f.hp.set("InvoicingNumber", centreNumber);
    const answering = (button?: string) => {
      // Each check looks the number up again and asks afterwards; the reply without Data counts as
      // a free number. The third call presses nothing, because the confirmation is remembered.
      const outcomes = f.validate();
      f.request().reply({});
      if (button) f.host.press(button);
      return outcomes;
    };
    const yes = `Oui, je confirme que le n° ${centreNumber} est bien celui de ce centre de soins`;
    expect([answering("Annuler"), answering(yes), answering()].flat()).toEqual(["refused", "valid", "valid"]);
    expect(f.alert().message).toMatch(/centre de soins « <strong>A &lt;b&gt;/i);
  });
});

test("another mailbox must be confirmed; without one the record is only offered one", () => {
  const f = openForm(complete);
  f.form.setModel("BalSvHps", [mailbox("bal-2")]);
  const outcomes = ["Non", "Oui"].map((button) => {
    // The first answer is no, which leaves the new mailbox unconfirmed, so the second check must
    // ask again.
    const outcome = f.validate();
    f.host.press(button);
    return outcome;
  });
  // With no mailbox, the question is merely an offer: declining it still lets the record through.
  f.form.setModel("BalSvHps", []);
  outcomes.push(f.validate());
  f.host.press("Non");
  expect(outcomes.flat()).toEqual(["refused", "valid", "valid"]);
  expect(f.titles()).toEqual(["IMPORTANT !", "IMPORTANT !", "Télétransmission non activée"]);
});

test.each([
  ["is free", {}, "valid"],
  ["is taken", { Data: { Id: "other" } }, "Professionnel déjà en base de données"],
  ["can't be looked up", null, "refused"],
])("a substitute's new national number %s", (_case, reply, outcome) => {
  const f = openForm(substituteWithCps);
  // The type is set before the number, because the page erases the number when the type changes.
  f.hp.set("NationalIdentificationType", 0);
  f.hp.set("NationalIdentificationNumber", "756123451");
  const outcomes = f.validate();
  expect(f.request().params).toEqual({ _nationalIdentificationType: 0, _nationalIdentificationNumber: "756123451" });
  if (reply) f.request().reply(reply);
  else {
    f.request().fail(500, "Panne");
    expect(outcomes).toEqual([]);
    f.host.press("Ok");
  }
  expect(outcomes).toEqual([outcome]);
});

test("a substitute's national number that is corrected during its look-up is checked before the save", () => {
  const f = openForm({ ...substituteWithCps, ...adeli("756123451") });
  f.hp.set("NationalIdentificationNumber", "756123469");
  const outcomes = f.validate();
  // The number sent is no longer the one in the record, so the reply can't vouch for it. The
  // record is checked again and fails on its four digits.
  f.hp.set("NationalIdentificationNumber", "7561");
  f.request().reply({});
  expect(outcomes).toEqual(["N° ADELI incomplet"]);
});

// Capitals and outer blanks don't make another name, so the first row keeps the signature. A real
// change removes it and raises the question, unless a new signature came with the change.
test.each([
  [{ LastName: " DUPONT " }, "old", []],
  [{ FirstName: "Anne" }, null, ["Signature non numérisée"]],
  [{ FirstName: "Anne", Signature: "new" }, "new", []],
])("after %j the signature is %s", (edits, signature, questions) => {
  const f = openForm({ ...stored, Signature: "old" });
  Object.assign(f.hp, edits);
  f.validate();
  expect([f.hp.Signature, f.titles()]).toEqual([signature, questions]);
});

test.each<[string, HpData]>([
  ["Dupont", {}],
  ["DUPONT ", { IsInactive: true }],
])("a signature that went with a mistyped name comes back with “%s” %j", (LastName, edits) => {
  const f = openForm({ ...stored, Signature: "old" });
  f.hp.set("LastName", "Dupond");
  f.validate();
  f.host.press("Oui");
  // Kept from the moment after the check with the mistyped name, to show that the signature had
  // really gone before it came back.
  const typed = f.hp.Signature;
  f.hp.set("LastName", LastName);
  // Read before the second check: the form shows the stored signature again as soon as the name
  // matches. The second row then makes the record inactive, which spares it the other checks but
  // must not keep the signature from returning.
  const shown = f.form.getSrcImageSignature();
  Object.assign(f.hp, edits);
  expect([f.validate(), typed, f.hp.Signature]).toEqual([["valid"], null, "old"]);
  expect(shown).toContain("Hp/DownloadSignature/hp-1");
  // This time the signature is removed under an unchanged name, so it is the user's own choice and
  // the check must not restore it.
  f.hp.set("Signature", null);
  f.validate();
  expect(f.hp.Signature).toBeNull();
});

test("a signature that was scanned meanwhile stays", () => {
  const f = openForm({ ...stored, Signature: "old" });
  f.hp.set("LastName", "Dupond");
  f.validate();
  f.hp.set("Signature", "new");
  // With the name right again the old signature would be due to return, but it must not overwrite
  // the newer scan.
  f.hp.set("LastName", "Dupont");
  expect([f.validate(), f.hp.Signature]).toEqual([["valid"], "new"]);
});

test("a new fictional record is asked for no signature, and offered the holidays of its locality", () => {
  const f = openForm({ ...newTitular, ExecutePracticeMode: Kind.Fictional, Locality: { ZipCode: "67000" } });
  const outcomes = f.validate();
  expect(f.request().params).toEqual({ _invoicingNumber: null, _localityZipCode: "67000" });
  // An empty list leaves no holidays to propose, so the check ends without an alert.
  f.request().reply({ Data: [] });
  expect([outcomes, f.alerts()]).toEqual([["valid"], []]);
});

describe("what the form shows", () => {
  const onlyCentres = { existingHpCategories: [CategoryCode.Etablissement] };

  // The three flags are the question about a card, the RPPS fields and the practice mode. Once a
  // titular's card is read, the question goes and the practice mode appears. A substitute
  // identified by RPPS needs no separate RPPS fields, while one identified by ADELI does.
  test.each<[string, HpData, object, [hasCps: boolean, rpps: boolean, practiceMode: boolean]]>([
    ["a titular", stored, {}, [true, true, false]],
    ["a titular with a card", complete, {}, [false, true, true]],
    ["a substitute", storedSubstitute, {}, [false, true, false]],
    ["a centre's employee", { ...storedSubstitute, InvoicingNumber: centreNumber }, onlyCentres, [true, true, true]],
    ["a substitute known by RPPS", substituteWithCps, {}, [true, false, false]],
    ["a substitute known by ADELI", { ...substituteWithCps, ...adeli("756123451") }, {}, [true, true, false]],
    ["a fictional one", { ExecutePracticeMode: Kind.Fictional }, {}, [false, false, false]],
  ])("of %s", (_case, record, config, expected) => {
    const { form } = openForm(record, { config });
    expect([form.uiIsHasCpsVisible(), form.uiIsRppsInfosVisible(), form.isPracticeModeVisible()]).toEqual(expected);
  });

  test("the professional fields wait for a card that was announced", () => {
    const { form } = openForm(newTitular);
    const seen = [form.isProfessionalInfoVisible()];
    // The visibility is computed, so the form depends on its change being announced. The list
    // would keep its single first value if setting hasCps announced nothing.
    form.bind("change", ({ field }) => {
      if (field === "isProfessionalInfoVisible()") seen.push(form.isProfessionalInfoVisible());
    });
    form.set("hasCps", true);
    expect(seen).toEqual([true, false]);
  });
});
