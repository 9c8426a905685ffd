/*
 * Exercises the convention check in both of its modes. The quiet cases run from tables of supports
 * and rows, and expect one immediate callback with no request sent. The cases with a user go
 * through `validation`, which starts the check against doubles of the phone and its screens. Each
 * then answers the open question or screen and reads what the callback received. Accepted and
 * updated switch codes live on the convention, so the later cases also look at that object after
 * the callback.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { adriSupport, cardSupport, type SupportFields } from "../../../records/amc/amcSupports.fixture.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import {
  conventionOf,
  dreRow,
  fseRow,
  practiceWithTables,
  separateSupport,
  singleSupport,
} from "./conventions.fixture.js";
import { InvoiceAmcConventionSelector } from "./InvoiceAmcConventionSelector.js";
import { InvoiceAmcConventionValidator } from "./InvoiceAmcConventionValidator.js";

const { None, Selected, RetrySelection, DropDre, Cancelled } = AmcConventionSelectionAction;

type Row = Partial<AmcConvention>;

/**
 * The default "32" lets a card through in third paying, so that the cases about switch codes get
 * past the mode check that precedes them.
 */
const card = (fields: SupportFields = {}) => cardSupport({ AmcCode: "123456", ProcessingIndicator: "32", ...fields });
/**
 * With this value the attestation is decisive: the support's indicator then counts in separate
 * management, and its switch code doesn't yield to the convention's.
 */
const fromAttestation = { PaperAttestationUse: 0 };
const indicator = (ProcessingIndicator: string) => ({ ProcessingIndicator });
const sts = (StsSwitchCode: string) => ({ StsSwitchCode });

it("needs a selector unless it is quiet", () => {
  expect(() => new InvoiceAmcConventionValidator(false)).toThrow("est obligatoire si quietMode = false.");
});

describe("the processing indicator", () => {
  // In separate management the attestation's "22" counts only if the convention says so, and
  // otherwise gives way to "32". The ADRi support follows the same rule, while the card keeps its
  // "22" whatever the convention says. Coordinated management turns a separate support's indicator
  // into "62" but leaves single management at its default "01".
  it.each<[() => AmcSupportBase, Row, boolean, string]>([
    [separateSupport, fromAttestation, false, "00"],
    [() => separateSupport(indicator("22")), fromAttestation, false, "22"],
    [() => separateSupport(indicator("22")), {}, false, "32"],
    [() => adriSupport({ AmcCode: "123456", ...indicator("22") }), {}, false, "32"],
    [() => card(indicator("22")), { PaperAttestationUse: -1 }, false, "22"],
    [() => card(indicator("22")), {}, true, "62"],
    [singleSupport, {}, true, "01"],
    [() => singleSupport(indicator("02")), {}, false, "02"],
  ])("comes from the support or the convention (%#)", (support, row, isCoordinated, expected) => {
    const validator = new InvoiceAmcConventionValidator(true);
    expect(validator.makeProcessingIndicator(support(), conventionOf(dreRow(row)), isCoordinated)).toBe(expected);
  });

  it("of an invoice follows its flow", () => {
    // No convention is given to this invoice: for a card the indicator is found without reading
    // one.
    const invoice = practiceWithTables().invoiceWith(card(), { AmcFlowType: AmcFlowType.InFseByCoordinatedManagement });
    expect(new InvoiceAmcConventionValidator(true).makeInvoiceProcessingIndicator(invoice)).toBe("62");
  });
});

// The third expected value is the validated switch code, left out where the check stops before
// writing one. "half an address" does have it, because the address is checked after the code has
// been written. The pairs "8" and "4" show who prevails: a card blocks, an attestation yields to
// the convention's "4", and a decisive attestation blocks. With STS deactivated the difference no
// longer matters.
it.each<[string, () => AmcSupportBase, Row, [boolean, number, string?]]>([
  ["an FSE", singleSupport, fseRow(sts("4")), [true, None, "4"]],
  ["a DRE", () => card(indicator("60")), dreRow(), [true, Selected, ""]],
  ["the other agreement type", singleSupport, fseRow({ AgreementType: "H" }), [false, None]],
  ["the other mode's service", () => card(indicator("12")), dreRow(), [false, None]],
  ["no service", () => singleSupport(indicator("00")), fseRow(), [false, None]],
  ["a card with another code", () => card(sts("8")), dreRow(sts("4")), [false, None]],
  ["the same without STS", () => card(sts("8")), dreRow({ ...sts("4"), StsDeactivated: true }), [true, Selected, ""]],
  ["an attestation that yields", () => separateSupport(sts("8")), dreRow(sts("4")), [true, Selected, "4"]],
  ["one that doesn't", () => singleSupport(sts("8")), fseRow({ ...sts("4"), ...fromAttestation }), [false, None]],
  ["a convention without a code", () => separateSupport(sts("8")), dreRow(), [false, None]],
  ["half an address", separateSupport, dreRow({ DomaineName: "" }), [false, None, ""]],
])("quietly judges %s", (_, support, row, [success, action, code]) => {
  const { host } = practiceWithTables();
  const [convention, callback] = [conventionOf(row), vi.fn()];
  new InvoiceAmcConventionValidator(true).validateConvention(convention, support(), true, callback);
  expect([callback.mock.calls, convention.validatedStsSwitchCode]).toEqual([[[success, action, convention]], code]);
  // Quiet mode must neither save the convention nor record an agreement that no user gave, even
  // where the convention's code replaced the attestation's.
  expect([host.sent, convention.conventionStsSwitchCodeUsingAccepted]).toEqual([[], false]);
});

describe("with the user", () => {
  function validation(support: AmcSupportBase, row: Row, isThirdPaying = true) {
    const practice = practiceWithTables();
    const { billingContext, invoiceWith } = practice;
    const selector = new InvoiceAmcConventionSelector(billingContext, PhaseAmcMode.Invoicing, invoiceWith(support));
    const [convention, callback] = [conventionOf(row), vi.fn()];
    // Can be run again on the same convention and selector, as when the user picks the same row
    // twice. The action goes back to `Selected` each time, because an earlier answer on the
    // alternatives screen may have changed it.
    const start = () => {
      selector.amcConventionSelectionAction = Selected;
      new InvoiceAmcConventionValidator(false, selector).validateConvention(
        convention,
        support,
        isThirdPaying,
        callback,
      );
    };
    start();
    // `results` is the mock's own list of calls, so it goes on filling as a test answers questions
    // after this return.
    return { ...practice, convention, start, results: callback.mock.calls };
  }

  const service = "Service de Tiers-Payant AMC incompatible avec la facture";

  // The rows follow the order of the checks: agreement type, opened service, then address. In the
  // second row the agreement fits an invoice off third paying, but an FSE opens third paying
  // alone. The third gets both hints about mistakes, for keyed-in data and for a manual
  // convention. The fourth gets neither, being a card with an imported convention, and its "9<"
  // shows that an unknown indicator is escaped.
  it.each<[() => AmcSupportBase, Row, boolean, string, RegExp]>([
    [
      singleSupport,
      fseRow(),
      false,
      "Convention incompatible avec la facture",
      /« Tiers-payant ».*« Hors Tiers-Payant »/,
    ],
    [
      singleSupport,
      fseRow({ AgreementType: "H" }),
      false,
      service,
      /Hors Tiers-Payant AMC.*\n.*« Tiers-payant AMC »<\/strong>$/,
    ],
    [
      separateSupport,
      dreRow(fromAttestation),
      true,
      service,
      /données saisies.*\n.*manuellement.*\n\n.*données additionnelles/,
    ],
    [
      () => card(indicator("9<")),
      dreRow({ CsvImported: true }),
      true,
      service,
      /complémentaire\.\n\n.*carte Vitale.*\n.* : 9&lt; - Code inconnu$/,
    ],
    [
      () => singleSupport(indicator("00")),
      fseRow(),
      true,
      service,
      /lors de la saisie.*\n.* : 00 - Pas de DRE possible/,
    ],
    [separateSupport, dreRow({ RoutingCode: "" }), true, "Adressage DRE incomplète", /sont incomplètes/],
  ])("explains a refusal and hands on the user's choice (%#)", (support, row, isThirdPaying, title, message) => {
    const { alternatives, screens, results, convention } = validation(support(), row, isThirdPaying);
    expect(alternatives()).toMatchObject({ title, message: expect.stringMatching(message) });
    screens.answer(true, DropDre);
    // `DropDre` arrives unchanged: a refusal replaces the action only when it is still `Selected`.
    expect(results).toEqual([[false, DropDre, convention]]);
  });

  it("asks for the convention's switch code until it is accepted", () => {
    const { host, alert, alerts, start, results, convention } = validation(separateSupport(sts("8")), dreRow(sts("4")));
    // The attestation's 8 differs from the convention's 4, and the convention may prevail here, so
    // the user is asked to agree instead of being asked to update the convention.
    expect(alert().message).toMatch(/attestation \(8\).*convention \(4\).*transmettre la DRE.*« 4 »/);
    host.press("Non");
    start();
    host.press("Oui");
    start();
    expect(results.map(([, action]) => action)).toEqual([RetrySelection, Selected, Selected]);
    // Three runs raise two questions: "Non" leaves nothing behind, whereas "Oui" is remembered on
    // the convention and the third run goes straight through.
    expect([alerts().length, convention.validatedStsSwitchCode]).toEqual([2, "4"]);
  });

  it("saves the card's code in the convention, and goes on with the server's copy", () => {
    const { host, alert, request, results } = validation(card(sts("8")), dreRow());
    expect(alert().message).toMatch(/est absent de la convention.*« 8 » indiqué sur la Carte Vitale/);
    host.press("Oui");
    // The card's code is already on the convention when the request leaves, since the convention
    // itself is what gets saved.
    expect(request().params).toMatchObject({ _toSave: sts("8") });
    request().reply({ Item: dreRow({ ...sts("8"), TimeStampDatas: "v2" }) });
    // The timestamp "v2" exists only in the reply, so finding it here proves that the callback got
    // the server's copy and not the row that was picked.
    expect(results).toMatchObject([[true, Selected, { TimeStampDatas: "v2", validatedStsSwitchCode: "8" }]]);
  });

  it("puts the former code back when that save fails", () => {
    const { host, alert, request, results } = validation(card(sts("8")), dreRow(sts("4")));
    expect(alert().message).toMatch(/la Carte Vitale \(8\) diffère .* \(4\)/);
    host.press("Oui");
    request().fail(500);
    host.press("Ok");
    // The convention must show "4" again, or the next attempt would find it equal to the card's
    // "8" and pass without anything having been saved.
    expect(results).toMatchObject([[false, RetrySelection, sts("4")]]);
  });

  // In single management "32" is neither an accepted FSE indicator nor the one for no service, so
  // looking up the service throws. The guard shows the exception and reports `Cancelled` instead
  // of `RetrySelection`.
  it("shows an indicator that means nothing, and cancels", () => {
    const { host, alert, results, convention } = validation(singleSupport(indicator("32")), fseRow());
    expect(alert().message).toContain("svEnums.MutualProcessingIndicator");
    host.press("Ok");
    expect(results).toEqual([[false, Cancelled, convention]]);
  });
});
