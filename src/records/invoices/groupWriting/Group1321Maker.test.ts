/*
 * Checks how the complementary part of an invoice is written into group 1321, and its operator
 * into group 1330. Small helpers make the support from a card, an attestation or ADRi, and groupOf
 * puts it into a covered invoice and makes the group. Tables then go through the accepted and the
 * refused cases. The first test and those under a convention go through toFsvGroups, so they also
 * check that the groups end up in the whole invoice.
 */
import { describe, expect, it } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { InvoicingProcessType } from "../../../codes/invoices/InvoicingProcessType.js";
import { ReimbursementScope } from "../../../codes/invoices/ReimbursementScope.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { required } from "../../../foundation/objects/required.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import {
  adriSupport,
  attestationSupport,
  cardSupport,
  rightsOfYear,
  type SupportFields,
} from "../../amc/amcSupports.fixture.js";
import { aPrescriber } from "../../people/people.fixture.js";
import { TreatmentCareAgreement } from "../../prescriptions/cares/TreatmentCareAgreement.js";
import { chosenCard, handedBack, mutualGroup } from "../../vitale/vitale.fixture.js";
import { Invoice } from "../invoice/Invoice.js";
import { aConvention, aCoveredInvoice, anAmoSupport, anInvoice } from "../invoices.fixture.js";
import { makeGroup1321 } from "./Group1321Maker.js";
import { toGroup1330 } from "./toGroup1330.js";

const { InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;
/**
 * Taken out of the enum here because fromADRi has a parameter named AmoRightsDocumentType, which
 * hides the enum: a default that reads the enum by that name would refer to the parameter itself
 * and throw.
 */
const { VitaleADRi, VitaleCard } = AmoRightsDocumentType;

const groupOf = (values: Partial<Invoice>) => makeGroup1321(aCoveredInvoice(values));
/**
 * The rights are those of 2024 unless a row asks for another year, as two of the refusals do with
 * 2020.
 */
const onCard = (mutnum: string, year = 2024) => ({ AmcSupport: cardSupport({ mutnum, ...rightsOfYear(year) }) });
/**
 * The given fields are spread last, so a row can also override the dates of the rights.
 */
const entered = (fields: SupportFields) => ({ AmcSupport: attestationSupport({ ...rightsOfYear(2024), ...fields }) });
/**
 * The default applies only when the second argument is left out. The code may be null, which one
 * of the refusals needs.
 */
const fromADRi = (ADRiRightsSupportCode: string | null, AmoRightsDocumentType = VitaleADRi) => ({
  AmcSupport: Object.assign(adriSupport({ mutnum: "12345678" }), { ADRiRightsSupportCode }),
  AmoSupport: anAmoSupport({ AmoRightsDocumentType }),
});

it("an invoice that comes from the server with the card's complementary is written as it is", () => {
  const source = aCoveredInvoice();
  // These are spread after the source's own fields below, so they replace whatever it sent under
  // the same names.
  const parties = {
    Hp: asSent(required(source, "Hp")),
    Patient: asSent(required(source, "Patient")),
    Prescriber: asSent(aPrescriber()),
  };
  const invoice = buildWithProperties(handedBack(JSON.stringify({ ...asSent(source), ...parties })), Invoice);
  // The smartcard is taken over from the source invoice, as the rebuilt one has to be written with
  // it.
  Object.assign(required(invoice, "Hp"), { HpSmartcard: source.Hp?.HpSmartcard });
  invoice.Patient?.setVitale(chosenCard({ G107: mutualGroup() }));
  Object.assign(required(required(invoice, "AmoSupport"), "Amo"), { svRecipientCode: "751", svServerCode: "511" });
  // The comparison is exact: the thirteen fields are expected, the unused ones as empty text.
  expect(asSent(invoice.toFsvGroups()).G1321).toEqual({
    ...{ P01: "", P02: "12345678", P03: "", P04: "", P05: "4 T1", P06: "", P07: "99" },
    ...{ P08: "", P09: "", P10: "01", P11: "", P12: "", P13: "" },
  });
});

// Each row gives a function, so its invoice is made inside its own test. P05 has four characters:
// a card gives "4 T1", an attestation "2 T1", and ADRi's mutual starts with its own code, 7, as
// long as the AMO rights come from ADRi too. P02 takes eight digits, so "123456" becomes
// "00123456"; the CMU-C and the ACS have blanks and an M there instead. The correction brings an
// original invoice, without which the group can't be made.
it.each<[string, () => Partial<Invoice>, object]>([
  ["a CMU-C", () => onCard(Mutnum.CmuOperatedByAmo), { P01: "89", P02: "         M", P10: "62" }],
  ["an AME", () => entered({ mutnum: Mutnum.Ame, CmuOrAmeType: CmuOrAmeType.AmeC }), { P02: "75500017", P10: "01" }],
  [
    "an ACS paid by the AMO",
    () => ({ ...onCard(Mutnum.AcsTpiB), AmcFlowType: InFseByCoordinatedManagement }),
    { P01: "92", P02: "         M", P10: "62" },
  ],
  [
    "an attestation",
    () => entered({ AmcCode: "123456", PecReference: "PEC1", MembershipNumber: "4711" }),
    { P02: "00123456", P03: "", P04: "PEC1", P05: "2 T1" },
  ],
  [
    "a fallback to the degraded mode",
    () => ({ realSecureType: SecureType.SV_Degraded, AmcPayingThird: false }),
    { P05: "2 H1" },
  ],
  ["ADRi's mutual", () => fromADRi("7"), { P05: "7 T1" }],
  [
    "ADRi's mutual as an attestation, once its AMO rights are ignored",
    () => fromADRi("7", VitaleCard),
    { P05: "2 T1" },
  ],
  ["a DRE alone", () => ({ FlowType: InvoicingFlowType.Dre_Only }), { P05: "4 T6" }],
  ["a cancellation", () => ({ invoicingProcessType: InvoicingProcessType.DreCancellation }), { P05: "4 T2" }],
  [
    "a correction",
    () => ({ invoicingProcessType: InvoicingProcessType.DreCorrection, originalInvoice: anInvoice() }),
    { P04: "57", P05: "4 TA" },
  ],
])("names %s", (_, values, expected) => {
  // Only the fields that a row names are compared, and a null group would fail.
  expect(groupOf(values())).toMatchObject(expected);
});

it("marks an invoice whose acts were all refused, and that the AMO pays nothing of", () => {
  const invoice = aCoveredInvoice();
  invoice.getInvoiceItem(1).TreatmentCareAgreement = Object.assign(new TreatmentCareAgreement(), { ResponseCode: "R" });
  invoice.TotalAmo = 0;
  // The D stands second in P05, where other invoices have a blank.
  expect(makeGroup1321(invoice)?.P05).toBe("4DT6");
  invoice.InvoiceItems.shift();
  // Taking out the first item removes the D but leaves T6, so the two marks are decided apart.
  expect(makeGroup1321(invoice)?.P05).toBe("4 T6");
  // With this flow no group 1321 is made at all.
  expect(groupOf({ AmcFlowType: InDrp })).toBeNull();
});

// The rows with ten digits show that the number is compared once brought to eight: "0099999997" is
// refused as « 99999997 ». The two rows on « 75500017 » cover both sides of one rule: the AME
// number with a CMU-C type, and the same number entered as a code with an AME type.
it.each<[() => Partial<Invoice>, string]>([
  [() => onCard(Mutnum.CmuOperatedByAmc, 2020), "« 88888888 » est réservé"],
  [() => onCard(Mutnum.AmeBFromADRi, 2020), "« 75500017 » est réservé"],
  [() => onCard("12A45678"), "« 12A45678 » doit être composé exclusivement de chiffres.\nModifiez"],
  [() => entered({ AmcCode: "0099999997", ManagementType: AmcManagementType.Separate }), "« 99999997 » est réservé"],
  [() => entered({ mutnum: Mutnum.Ame, CmuOrAmeType: CmuOrAmeType.CmuC }), "« 75500017 » ne correspond pas au type"],
  [() => entered({ AmcCode: "0075500017", CmuOrAmeType: CmuOrAmeType.AmeC }), "« 75500017 » ne correspond pas au type"],
  [() => fromADRi(null), "mergedAmcSupport.ADRiRightsSupportCode ne peut pas être null !"],
  [() => ({ invoicingProcessType: InvoicingProcessType.DreCorrection }), "La facture initiale est manquante."],
])("refuses an inconsistent complementary (%#)", (values, message) => {
  // A text given to toThrow only has to occur in the message, so the rows quote just a part.
  expect(() => groupOf(values())).toThrow(message);
});

describe("under a convention", () => {
  it("an FSE names its operator, or else the convention's", () => {
    const amcConvention = aConvention({ SecondaryEndPoint: "01??", ssvGroup1330_OperatorCode: "00000042" });
    const groups = asSent(aCoveredInvoice({ amcConvention }).toFsvGroups());
    // The covered invoice keeps its default support here, and the operator comes from the
    // convention.
    expect([groups.G1321.P10, groups.G1330]).toEqual(["01", { P01: "00000042", P02: "01241RO01XX     ", P03: "" }]);
    // With an entered code the support's number wins over the convention's 00000042, and is padded
    // from six digits to eight.
    expect(toGroup1330(aCoveredInvoice({ amcConvention, ...entered({ AmcCode: "123456" }) }))?.P01).toBe("00123456");
    expect(() =>
      toGroup1330(aCoveredInvoice({ amcConvention: aConvention({ ssvGroup1330_OperatorCode: null }) })),
    ).toThrow("L'opérateur de règlement");
  });

  it("a DRE carries its address and the member's numbers", () => {
    // In lower case on purpose: the group must hold "OC" and "AMC.EXAMPLE".
    const address = { RoutingCode: "oc", HostIdentifier: "001", DomaineName: "amc.example" };
    const amcConvention = aConvention({
      ...address,
      ConventionType: "MU",
      PaperAttestationUse: 1,
      ssvGroup1330_OperatorCode: "42",
    });
    // The member's number goes into P03 here, whereas the attestation in the table above has the
    // same 4711 and leaves P03 empty.
    const support = entered({
      AmcCode: "123456",
      MembershipNumber: "4711",
      ManagementType: AmcManagementType.Separate,
    });
    const dre = { AmcFlowType: InDre, FlowType: InvoicingFlowType.Fse_And_Dre, amcConvention };
    // The operator is the convention's "42", written without padding, although the support has a
    // code of its own.
    expect(asSent(aCoveredInvoice({ ...support, ...dre }).toFsvGroups())).toMatchObject({
      G1321: { P02: "00123456", P03: "4711", P08: "OC", P09: "AMC.EXAMPLE", P10: "32", P11: "001" },
      G1330: { P01: "42" },
      G1410: { P01: ReimbursementScope.TpAmoOnly },
    });
  });
});
