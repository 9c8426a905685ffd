/*
 * These tests pin down small rules of several records: amounts, identities, encoding, what is
 * serialized, and how identifiers are read. Each builds its record from plain values or a fixture
 * and shares nothing with the others.
 */
import { expect, test } from "vitest";
import { NationalIdentificationType } from "../../codes/people/professionals/NationalIdentificationType.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { BalSv } from "./accounts/BalSv.js";
import { BalSvHp } from "./accounts/BalSvHp.js";
import { eTypeBDKSynthHelper } from "./medicalFile/eTypeBDKAnteriorKine.js";
import { InvoicableTeletransmissionItem } from "./patients/InvoicableTeletransmissionItem.js";
import { aCpsRead, aNurse } from "./people.fixture.js";
import { HpInfoForAdriRequest } from "./professionals/HpInfoForAdriRequest.js";
import { Speciality } from "./professionals/Speciality.js";
import { WithSimpleSelectionItem } from "./professionals/WithSimpleSelectionItem.js";

// The flags are, in order: valid total, valid for invoicing, editable date. Every row has a secure
// amount of 0.1. In the first, 0.1 + 0.2 gives 0.30000000000000004 in floating point and must
// still match 0.3. The second shows that a wrong total alone doesn't prevent invoicing.
test.each([
  [{ PaperAmount: 0.2, TotalAmount: 0.3 }, [true, true, true]],
  [{ PaperAmount: 0, TotalAmount: 0.11 }, [false, true, true]],
  [{ PaperAmount: null, TotalAmount: 0.1 }, [false, false, false]],
  [{ PaperAmount: 0, TotalAmount: 0.1, NeedStartDate: true, InvoicingDate: new Date() }, [true, false, true]],
])("teletransmission row %j", (values, expected) => {
  const row = buildWithProperties({ SecureAmount: 0.1, ...values }, InvoicableTeletransmissionItem);
  expect([row.isTotalAmountValid(), row.isValidForInvoicing(), row.isInvoicingDateEditable()]).toEqual(expected);
});

test("a speciality's identity is its code as a text", () => {
  // The record holds the text "24" only; the number 24 is added when it is sent.
  const json = asSent(buildWithProperties({ Id: "24", Name: "Infirmier" }, Speciality));
  expect(json).toEqual({ Id: "24", SpecialityId: 24, Name: "Infirmier" });
});

test("a selection button takes its icon from the name, which it encodes", () => {
  class Practice extends WithSimpleSelectionItem {
    override getFullName() {
      return "abc<";
    }
  }
  // The name is encoded in the markup, and the icon's class belongs to this exact name, so another
  // name needs another literal.
  expect(new Practice().getIconAndName()).toBe("<i class='qfx qfx-cab5'></i> <span class='cabinetName'>abc&lt;</span>");
});

test("a link to a mailbox sends only its identity", () => {
  const link = buildWithProperties({ BalSv: { Id: "box", Password: "secret" } }, BalSvHp);
  expect(link.BalSv).toBeInstanceOf(BalSv);
  expect(link.jsonReplacer()).toHaveProperty("BalSvId", "box");
  // The nested mailbox holds a password, so serializing it whole would send that along with the
  // link.
  expect(buildParamJSon(link)).not.toContain("secret");
});

test("an unknown answer about former physiotherapy has no member and no text", () => {
  // The method is handed to `map` unbound, so it must work without its `this`.
  expect([0, 3].map(eTypeBDKSynthHelper.getTypeBDKAnteriorKineFromNumber)).toEqual([0, null]);
  expect(() => eTypeBDKSynthHelper.getNameTypeBDKAnteriorKine(Number("3"))).toThrow("n'éxiste pas");
});

test.each([
  [NationalIdentificationType.RPPSAndEmploy, "10001234565"],
  [NationalIdentificationType.ADELI, ""],
])("the RPPS number of a card of type %s is %j", (NationalIdentifierType, number) => {
  // The values are assigned after the conversion, so they replace those read from the fixture's
  // card. Only the part before the slash is the RPPS number, and only for the type that carries
  // one.
  const card = Object.assign(aCpsRead().holder.toHpSmartcard(), {
    NationalIdentifierType,
    NationalIdentifier: "10001234565/12",
  });
  expect(card.getRppsNumber()).toBe(number);
});

test("test cards are those of the departments 99 and 00", () => {
  // A missing card would give undefined, which matches neither true nor false, so the optional
  // chaining can't hide a broken fixture.
  const isTest = (P09: string) => aNurse({}, { P09 }).HpSmartcard?.HpSmartcardContext?.isTestCard();
  // The first two digits decide: "09612345" is department 09, and "9" is too short to name one.
  expect(["99612345", "00612345", "09612345", "9"].map(isTest)).toEqual([true, true, false, false]);
});

test("the type 0 of an ADELI number stays in the identifier", () => {
  const info = new HpInfoForAdriRequest();
  // The type and the number are extracted from the same text, and joining them must give it back
  // with its leading 0 neither lost nor doubled.
  info.ExecuteNationalIdentifierType = HpInfoForAdriRequest.ExtractNationalIdentifierType("0756123451");
  info.ExecuteNationalIdentifier = HpInfoForAdriRequest.ExtractNationalIdentifierNumber("0756123451");
  expect(info.getNationalIdentifierWithType()).toBe("0756123451");
});
