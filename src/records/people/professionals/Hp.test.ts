/*
 * Checks a professional from the read of the card to the data sent to the server and the groups
 * written in an invoice. Nearly all cases use the fixture's nurse, whose values may be changed on
 * the record or on the card's situation, and the difference between the two is what several tests
 * are about. Others cover the kinds of substitute, the validity of the invoicing number, the
 * initials and what the log may show.
 */
import { expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { InvalidTypeException } from "../../../foundation/exceptions/InvalidTypeException.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { globals } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { aCpsRead, aNurse } from "../people.fixture.js";
import { Hp } from "./Hp.js";
import { HpSmartcard } from "./HpSmartcard.js";
import { HpSmartcardContext } from "./HpSmartcardContext.js";

const { Titulaire, Substitute, SubstituteWithCPS } = eExecutePracticeMode;

test("a card read gives a professional who can transmit", () => {
  const hp = aNurse();
  expect(hp).toMatchObject({ InvoicingNumber: "756123451", SmartcardRead: true, SpecialityCode: 24 });
  expect(hp.isInvoicingNumberValid()).toBe(true);
  // The transmitter number is the invoicing number filled with zeros on the left to 14 characters.
  expect([hp.getTransmitterType(), hp.getTransmitterNumber()]).toEqual(["TP", "00000756123451"]);
  expect([hp.getFullName(), hp.getFriendlyFullName(), hp.getInitials()]).toEqual([
    "DURAND Anne",
    "Anne Durand",
    "A.DU.",
  ]);
  expect(hp.invoicingNumberText()).toBe("N° Facturation : 75 6 12345 1");
});

test("the card travels as a list of one, and comes back as the card", () => {
  const json = asSent(aNurse());
  expect(json).toMatchObject({ HpSmartcards: [{ Id: "card-1" }], HpSmartcardId: "card-1" });
  expect(json).not.toHaveProperty("HpSmartcard");
  // The JSON is read back into a new Hp, which must find its single card again in the list.
  const { HpSmartcard: card } = buildWithProperties(json, Hp);
  expect(card).toBeInstanceOf(HpSmartcard);
  // The situation has the identity of its card, yet it is another record.
  expect(card?.HpSmartcardContext).toBeInstanceOf(HpSmartcardContext);
  expect(card?.HpSmartcardContext?.Id).toBe("card-1");

  expect(asSent(new Hp())).not.toHaveProperty("HpSmartcards");
  // An empty list gives null, not undefined, for the card.
  expect(buildWithProperties({ HpSmartcards: [] }, Hp).HpSmartcard).toBeNull();
});

test("the card's groups are written back as they were read", () => {
  const { holder, situation } = aCpsRead();
  expect(aNurse().toGroup1()).toEqual(holder);
  expect(aNurse().toGroup2()).toEqual(situation);
  const card = aNurse().HpSmartcard?.HpSmartcardContext;
  // Both signatory groups take their number from P09 and P10 of the situation.
  for (const signatory of [card?.toGroup7(), card?.toGroup87()])
    expect(signatory).toMatchObject({ P01: "75612345", P02: "1" });
  expect(aNurse().toGroup1120()).toMatchObject({ P06: "24" });
  // The letter "O" in P20 is refused while the nurse is being built, before any group is asked
  // for.
  expect(() => aNurse({}, { P20: "O" })).toThrow(InvalidTypeException);
});

test("only a health centre invoices under the codes of its record", () => {
  const record = { ConventionalCode: 1, SpecialityCode: 26, ZidCode: 20, ZikCode: 2 };
  // The 9s of the card are replaced in group 2 by the values of the record, with the zone 2
  // written as "02".
  const centre = aNurse(record, { P09: "75012345", P13: "9", P14: "99", P15: "99", P16: "99" });
  expect(centre.getTransmitterType()).toBe("TE");
  expect(centre.toGroup2()).toMatchObject({ P13: "1", P14: "26", P15: "20", P16: "02" });
  // The same record values are ignored for a nurse in private practice: the card's 24, 10 and 01
  // stay.
  expect(aNurse(record).toGroup2()).toMatchObject({ P14: "24", P15: "10", P16: "01" });
});

test("without a card there are no card groups, and without a number no transmitter", () => {
  const hp = new Hp();
  expect(() => hp.toGroup1()).toThrow(NotImplementedException);
  expect(() => hp.toGroup2()).toThrow(NotImplementedException);
  expect(() => hp.getTransmitterNumber()).toThrow(InvalidOperationException);
  expect([hp.formattedInvoicingNumber(), hp.invoicingNumberText()]).toEqual(["", ""]);
  // The transmitter number needs only the invoicing number; there is still no card at this point.
  hp.InvoicingNumber = "756123451";
  expect(hp.getTransmitterNumber()).toBe("00000756123451");
});

// The first number differs from the card's 756123451 by its last digit alone and is refused. Nine
// zeros are accepted from a substitute with a card but not from a titular, and a blank number is
// refused even from that substitute.
test.each([
  [Titulaire, "756123452", false],
  [Titulaire, "000000000", false],
  [SubstituteWithCPS, "000000000", true],
  [SubstituteWithCPS, " ", false],
])("kind %s with the number %j: valid is %s", (ExecutePracticeMode, InvoicingNumber, valid) => {
  expect(aNurse({ ExecutePracticeMode, InvoicingNumber }).isInvoicingNumberValid()).toBe(valid);
});

// A substitute without a card has to fill in the data like the titular, unless the situation has
// "04" in P02 or the invoicing number is empty. One with a card doesn't have to, nor does a
// titular whose card wasn't read.
test.each([
  [{}, {}, true],
  [{ SmartcardRead: false }, {}, false],
  [{ ExecutePracticeMode: Substitute }, {}, true],
  [{ ExecutePracticeMode: Substitute }, { P02: "04" }, false],
  [{ ExecutePracticeMode: Substitute, InvoicingNumber: "" }, {}, false],
  [{ ExecutePracticeMode: SubstituteWithCPS }, {}, false],
])("%j in the situation %j must fill in the invoicing data: %s", (values, situation, required) => {
  expect(aNurse(values, situation).isInvoicingContextInfosRequired()).toBe(required);
});

test("only a substitute with a card and an RPPS number has group 1151", () => {
  const substitute = { ExecutePracticeMode: SubstituteWithCPS, NationalIdentificationNumber: "10009876543" };
  const byType = aNurse({ ...substitute, NationalIdentificationType: NationalIdentificationType.RPPS });
  // 10009876543 is split into its first ten characters and the last one, 3.
  expect(byType.toGroup1151()).toMatchObject({ P01: "1000987654", P02: "3" });
  // RppsNumber needs no type and comes before the national number: P02 is 5, the end of
  // 10001234565, and not 3.
  expect(aNurse({ ...substitute, RppsNumber: "10001234565" }).toGroup1151()).toMatchObject({ P02: "5" });
  // A national number without its type can't be taken for an RPPS number, so there is no group.
  expect(aNurse(substitute).toGroup1151()).toBeNull();
  // The nurse is a titular here, so even an RPPS number gives no group.
  expect(aNurse({ RppsNumber: "10001234565" }).toGroup1151()).toBeNull();
});

test("a new invoicing number clears what went with the old one", () => {
  const hp = aNurse({ PracticeMode: PracticeMode.Salaried });
  hp.clearInvoicingContextInfosExceptInvoicingNumber();
  // The cleared fields are null, whether they came from the card or were set by the test.
  expect(hp).toMatchObject({ InvoicingNumber: "756123451", PracticeMode: null, SpecialityCode: null, ZikCode: null });
});

test("default initials need both names", () => {
  const warning = vi.fn();
  vi.stubGlobal("TheNotifier", { warning });
  const hp = aNurse({ FirstName: " " });
  // Passing false keeps the failure silent. The next call, without an argument, accounts for the
  // single warning expected.
  hp.initInitials(false);
  hp.initInitials();
  expect([hp.Initials, warning.mock.calls.length]).toEqual([undefined, 1]);
  hp.FirstName = "anne";
  hp.initInitials();
  // Initials that were stored have no final dot, unlike the "A.DU." computed for a nurse who has
  // none. The lower-case first name is capitalised.
  expect(hp.getInitials()).toBe("A.DU");
});

test("a substitute's password reaches the server but not the log", () => {
  const host = HostDouble.install();
  const log = vi.fn();
  vi.stubGlobal("tracer", { log });
  // The log has to be switched on, or the absence of the password from it would prove nothing.
  configure({ isBridgeWrapperLogActive: true });
  // The quote inside the password is escaped in JSON. Masking that stopped at the first quote
  // would leave the second "secret" in the log.
  const _toSave = aNurse({ SubstituteWithCpsUserPassword: 'secret"secret' });
  globals.KelmTools.Ajax.saveItem({ url: "Hp/SaveItem", params: { _toSave }, dataClass: Hp }, () => {});
  expect(JSON.stringify(host.sent.find(({ name }) => name === "PerformPost"))).toContain("secret");
  // Finding the name shows that the record was really logged, so the check that follows isn't
  // passed by an empty log.
  expect(log.mock.calls.join()).toContain("DURAND");
  expect(log.mock.calls.join()).not.toContain("secret");
});
