/*
 * Checks which source supplies the address of a DRE and what the user is told when none can. Each
 * case pairs a support with a convention row that overrides a few defaults, and the addresses of
 * the two sources differ so that the result reveals the one chosen. The other tests cover
 * conventions that leave the choice open and the paragraphs of the message.
 */
import { expect, it } from "vitest";
import {
  conventionOf,
  dreRow,
  separateSupport,
  singleSupport,
} from "../../rules/amc/conventions/conventions.fixture.js";
import { adriSupport, cardSupport } from "./amcSupports.fixture.js";
import { DreAddressInfos } from "./DreAddressInfos.js";
import type { AmcConvention } from "./normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "./support/AmcSupportBase.js";

const zone = { AmcCode: "123456", ProcessingIndicator: "32" };
const own = { RoutingCode: "RT", HostIdentifier: "009", DomainName: "Own.example" };
const off = { AgreementType: "H" } as const;

const addressOf = (support: AmcSupportBase, row: Partial<AmcConvention>) =>
  new DreAddressInfos(support, conventionOf(dreRow({ ssvGroup1330_OperatorCode: "12345", ...row })));

/**
 * The convention's address carries the operator code 12345 padded to ten digits.
 */
const [ofSupport, ofConvention] = ["DRE.RT.009.0@Own.example", "DRE.0000012345.001.0@amc.example"];

// The first two cases show that without `off` a complete support is ignored, even when the
// convention lacks its domain name. The two rows with PaperAttestationUse 0 share the same
// convention, so the different results come from the support alone.
it.each<[() => AmcSupportBase, Partial<AmcConvention>, string | null]>([
  [() => cardSupport({ ...zone, ...own }), {}, ofConvention],
  [() => cardSupport({ ...zone, ...own }), { DomaineName: "" }, null],
  [() => cardSupport({ ...zone, ...own }), off, ofSupport],
  [() => adriSupport(zone), off, ofConvention],
  [() => separateSupport(own), { ...off, PaperAttestationUse: 0 }, ofSupport],
  [() => singleSupport(own), { ...off, PaperAttestationUse: 0 }, ofConvention],
  [() => separateSupport(own), off, ofConvention],
  [() => separateSupport(own), { ...off, HostIdentifier: "" }, null],
])("takes the address from the source that the convention allows (%#)", (support, row, expected) => {
  const address = addressOf(support(), row);
  // getDreAddress doesn't check its parts, so completeness is asked first and null stands for an
  // incomplete address.
  expect(address.isFullComponents() ? address.getDreAddress() : null).toBe(expected);
});

it("refuses a convention that doesn't say which source counts", () => {
  // The choice is made in the constructor, so building the object is already what throws.
  expect(() => addressOf(separateSupport(), { AgreementType: "" })).toThrow("AmcNormedTableAgreementType");
  expect(() => addressOf(separateSupport(), { ...off, PaperAttestationUse: -1 })).toThrow("AttestationUseIndicator");
});

it("names every source that was looked at", () => {
  // The support has no address fields and the convention loses its domain name, so neither source
  // can be complete.
  const paragraphs = (row: Partial<AmcConvention>) =>
    addressOf(adriSupport(zone), { ...row, DomaineName: "" })
      .getDreAddressIncompleteMessage()
      .split("\n\n");
  const contact = expect.stringMatching(/^Veuillez contacter le signataire/);
  // Without `off` the support is never asked, so the message neither names it nor ends with advice
  // about it.
  expect(paragraphs({})).toEqual([
    expect.stringMatching(/Nom du domaine\) sur la convention choisie\.$/),
    expect.stringContaining("en « Tiers-payant »"),
    contact,
  ]);
  expect(paragraphs(off)).toEqual([
    expect.stringMatching(/ sur du service ADR et sur la convention choisie\.$/),
    expect.stringContaining("en « Hors tiers-payant »"),
    contact,
    expect.stringMatching(/^Tentez éventuellement/),
  ]);
});
