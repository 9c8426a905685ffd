/*
 * Checks which line of a passage gets a supplement, and that running the step again adds nothing.
 * Apart from the message boxes, the tests bill acts into invoices, rank these into a session,
 * apply the supplements there and read the outcome from the priced invoices. Applying changes the
 * invoices themselves, so a session ranked later over the same invoice starts from the earlier
 * outcome. An expected text holds the act, its coefficient with the supplement in it, and a
 * qualifier where there is one.
 */
import { expect, it, vi } from "vitest";
import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { asStored } from "../driver.fixture.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { type Act, atNight, forced, lineOf, openPassage, paid } from "../sessions/session.fixture.js";
import { ApplyCovidSupplementContext } from "./ApplyCovidSupplementContext.js";
import { CovidSupplementManager } from "./CovidSupplementManager.js";
import { EhpadSupplementManager } from "./EhpadSupplementManager.js";

const { Metropolitan, OverSeas } = AllowancePriceLocation;
const ehpad = { IsEhpadSupplementAsked: true };
const positive = { IsCovidPositiveTestSupplementApplicable: true };

/**
 * The callback must come once, with Success, before applyCovidSupplement returns: nothing is
 * awaited ahead of the check.
 */
function apply(session: NgapCareSession, location = Metropolitan): void {
  const callback = vi.fn();
  session.applyCovidSupplement(new ApplyCovidSupplementContext(location), callback);
  expect(callback.mock.calls).toEqual([[eSuccess.Success]]);
}

// A full PLU has 4, so 6.7 is 4 + 2.7; a half IM has 0.5, so 3.2 is 0.5 + 2.7. NUR1 takes the AIS
// amounts, and both kinds give 3 + 3.2 + 1.96 = 8.16. Where the PLU has a quantity of 3, the IM
// wins although it ranks lower, because the invoiced quantity is compared before the rank.
it.each<[string, Act[], string[], AllowancePriceLocation?]>([
  ["only where it is asked", ["PLU"], ["PLU 4"]],
  [
    "once a passage, on the first act",
    [
      ["IM", ehpad],
      ["PLU", ehpad],
    ],
    ["IM 0.5", "PLU 6.7"],
  ],
  ["in full on a half act", [["IM", positive], "PLU"], ["IM 2.15", "PLU 4"]],
  ["both kinds on an AIS", [["NUR1", { ...ehpad, ...positive }]], ["NUR1 8.16"]],
  [
    "by the overseas table",
    [
      ["NUR1", ehpad],
      ["PLU", positive],
    ],
    ["NUR1 6.15", "PLU 5.58"],
    OverSeas,
  ],
  ["not on a free act", [["IM", { ...ehpad, QualifierCode: "G" }]], ["IM 1 G"]],
  [
    "not multiplied where another act can carry it",
    [
      ["PLU", { ...ehpad, OriginalQuantity: 3 }],
      ["IM", ehpad],
    ],
    ["PLU 4", "IM 3.2"],
  ],
  [
    "on the AMX beside a BSx",
    [
      ["BSA", ehpad],
      ["IM", ehpad],
    ],
    ["BSA 1", "IM 3.2"],
  ],
  ["as lines of their own for a BSx", [["BSA", { ...ehpad, ...positive }]], ["BSA 1", "AMX 2.7", "AMX 1.65"]],
  [
    "also at a passage whose BSx isn't invoiced",
    [["BSA", { ...ehpad, ...forced(Ratio.Free) }]],
    ["BSA 1 G", "AMX 2.7"],
  ],
  [
    "on another act where the one that asks is free",
    ["PLU", "AMI 2", ["AMI 1", ehpad]],
    ["PLU 6.7", "AMI 2 1", "AMI 1 1 G"],
  ],
  ["on the package that includes the act that asks", ["BSA", ["AMI 4", ehpad]], ["BSA 1", "AMI 4 4 G", "AMX 2.7"]],
  ["unreimbursed like its act", [["IFI", { ...ehpad, QualifierCode: "N" }]], ["IFI 1 N", "AMX 2.7 N"]],
])("the supplement is added %s, however often the steps run", async (_, acts, expected, location) => {
  const { bill, ranked, price } = openPassage();
  const invoice = await bill(acts);
  // Only this exact text is dropped, so the "IFI 1 N" of the last case stays.
  const withoutTravel = () => paid(price(invoice)).filter((text) => text !== "IFI 1");
  apply(ranked(invoice), location);
  expect(withoutTravel()).toEqual(expected);

  // A new session over the same invoice meets the coefficients and lines of the first run. The
  // manager sets the coefficients of new acts back to 0 and keeps one own line per supplement, so
  // nothing adds up.
  const restarted = ranked(invoice);
  expect(restarted.validateNgapConsistency(false, () => {})).toBeNull();
  apply(restarted, location);
  apply(restarted, location);
  expect(withoutTravel()).toEqual(expected);
});

it("an added line has the cover of its act, but neither its name nor its increase", async () => {
  const { bill, ranked, price } = openPassage();
  const invoice = await bill([["BSA", { ...ehpad, ...atNight, AmoRate: 100, ExemptionCode: "4" }]]);
  apply(ranked(invoice));
  const line = lineOf(price(invoice), "AMX");
  expect(line).toMatchObject({ Ngap: null, ExemptionCode: "4", TotalAmo: 8.51, MainLineNumber: 0 });
  // The copy needs a number that no other line of the invoice has, or this lookup could find
  // another line.
  expect(invoice.getInvoiceItem(line.LineNumber)).toBe(line);
  expect(line.Id).not.toBe(lineOf(invoice, "BSA").Id);
});

it.each([
  ["PLU", ["PLU 6.7"]],
  ["BSA", ["AMX 2.7"]],
])("two passages with %s that are merged keep one supplement", async (name, expected) => {
  const { bill, ranked, price } = openPassage();
  const invoices = [await bill([[name, ehpad]]), await bill([[name, ehpad]])];
  for (const invoice of invoices) apply(ranked(invoice));
  // Until here each invoice has a supplement of its own; ranked together they are one passage,
  // which keeps one.
  apply(ranked(...invoices));
  // Only a coefficient with the supplement in it ends in .7 here.
  expect(
    invoices
      .map(price)
      .flatMap(paid)
      .filter((text) => text.endsWith(".7")),
  ).toEqual(expected);
});

it("a stored supplement line is not paid again, and holds no rank", async () => {
  const { bill, ranked, price } = openPassage();
  const earlier = await bill([["BSA", ehpad]]);
  apply(ranked(earlier));
  // Without the flag, the line has to be known as a supplement from its other data.
  lineOf(asStored(earlier), "AMX").bsxIfiCovidSupplement = undefined;
  const invoice = await bill([["PLU", ehpad]]);
  apply(ranked(earlier, invoice));
  // The full 4 shows both: a second supplement would have made it 6.7, and a lower rank would have
  // halved it.
  expect(paid(price(invoice))).toEqual(["PLU 4"]);
});

it("an invoiced act that only asked doesn't replace the supplement of a deleted invoice", async () => {
  const { bill, ranked, price } = openPassage();
  const [first, second] = [await bill([["IM", ehpad]]), await bill([["PLU", ehpad]])];
  apply(ranked(first));
  apply(ranked(asStored(price(first)), second));
  expect(paid(price(second))).toEqual(["PLU 2"]);
  const again = await bill([["IM", ehpad]]);
  // Ranking without the first invoice stands for its deletion. The stored PLU still asks but has a
  // supplement coefficient of 0, so the new IM gets 1 + 2.7.
  apply(ranked(asStored(second), again));
  expect(paid(price(again))).toEqual(["IM 3.7"]);
});

it.each([
  ["an invoiced package", "BSA", ["AMI 4 4 G", "AMX 2.7"]],
  ["the invoiced IFI of an assessment", "BSI1", ["AMI 4 4 G"]],
])("an act that is included in %s brings the supplement that this would have had", async (_, name, expected) => {
  const { bill, stored, ranked, price } = openPassage();
  const earlier = await stored([name]);
  const invoice = await bill([["AMI 4", ehpad]]);
  const session = ranked(earlier, invoice);
  apply(session);
  // Where the first run added a line, this one finds it among the asking lines and stops.
  apply(session);
  expect(paid(price(invoice))).toEqual(expected);
});

it("each box names the supplement and the act", () => {
  const name = EhpadSupplementManager.covidSupplementName;
  const boxes = [
    CovidSupplementManager.buildCovidSupplementAllowanceCodeIncompatibilityMessageBoxInfo(name, "A<B", "DI"),
    CovidSupplementManager.buildCovidSupplementNgapIncompatibilityMessageBoxInfo(name, "A<B"),
    CovidSupplementManager.buildCovidSupplementQuantityIncompatibilityMessageBoxInfo(name, "A<B", 2),
  ];
  for (const { message } of boxes) {
    expect(message).toContain(name);
    expect(message).toContain("A&lt;B");
  }
});
