/*
 * Checks the text that mapping builds from the professionals' summaries, and the choice of the
 * linked professionals from a list.
 */
import { expect, test } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Hp } from "../people/professionals/Hp.js";
import { SvTrustTransmitter } from "./SvTrustTransmitter.js";

test.each([
  [
    [
      { LastName: "DUPONT", FirstName: "ANNE-MARIE", InvoicingNumber: "756123451" },
      { LastName: "Martin", FirstName: "luc", InvoicingNumber: "12" },
    ],
    "DUPONT Anne-marie (75 6 12345 1), Martin Luc (12)",
  ],
  [[], "Aucun"],
  [null, undefined],
])("describes its professionals, case %#", (HpInfos, description) => {
  expect(buildWithProperties({ HpInfos }, SvTrustTransmitter).hpDescription).toBe(description);
});

test("keeps each linked professional once, in the order given", () => {
  // C is linked before A, and A twice. The expected result still follows the list passed to
  // buildHps, and B drops out for lack of a link.
  const links = [{ HpId: "C" }, { HpId: "A" }, { HpId: "A" }];
  const transmitter = buildWithProperties({ SvTrustTransmitterHps: links }, SvTrustTransmitter);
  transmitter.buildHps(["A", "B", "C"].map((Id) => Object.assign(new Hp(), { Id })));
  expect(transmitter.hps?.map(({ Id }) => Id)).toEqual(["A", "C"]);
});
