/*
 * Checks how an executing pair names itself, what it sends, and how a list row words a replacement
 * period. Objects are built from plain received data through buildWithProperties, so the nested
 * mappings and their finalizing step run as well.
 */
import { expect, test } from "vitest";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { Hp } from "./Hp.js";
import { HpExecute } from "./HpExecute.js";
import { HpExecuteListItem } from "./HpExecuteListItem.js";
import { Replacement } from "./Replacement.js";

const names = { PhysicalHpFullName: "PETIT Luc", HolderHpFullName: "DURAND Anne" };

// The fourth row lacks the performer's name, so equal identities alone give null. The last row has
// no identities, which counts as a titular, yet the written name wins.
test.each([
  [{ ...names, PhysicalHpId: "a", HolderHpId: "a" }, "PETIT Luc"],
  [{ ...names, PhysicalHpId: "a", HolderHpId: "b" }, "PETIT Luc rpl. DURAND Anne"],
  [{ ...names, PhysicalHpId: "a", HolderHpId: null }, null],
  [{ PhysicalHpId: "a", HolderHpId: "a" }, null],
  [{ ...names, FullName: "Autre" }, "Autre"],
])("the name of the pair %j is %j", (received, name) => {
  expect(buildWithProperties(received, HpExecute).FullName).toBe(name);
});

test("a rebuilt pair leads to no other pairs, and sends only the identities of its professionals", () => {
  // The holder arrives with a pair of its own, to prove that finalizing the mappings cuts that
  // link.
  const received = {
    ...names,
    HolderHp: { Id: "a", LastName: "Durand", HpExecuteHolders: [{}] },
    PhysicalHp: { Id: "b" },
  };
  const pair = buildWithProperties(received, HpExecute);
  expect(pair.HolderHp).toBeInstanceOf(Hp);
  expect([pair.HolderHp?.HpExecuteHolders, pair.PhysicalHp?.HpExecutePhysicals]).toEqual([null, null]);
  expect(String(pair)).toBe("DURAND");
  const json = asSent(pair);
  // The received data holds neither HolderHpId nor PhysicalHpId: both come from the Id of the
  // nested professionals.
  expect(json).toMatchObject({ HolderHpId: "a", PhysicalHpId: "b" });
  for (const name of ["HolderHp", "PhysicalHp", "FullName"]) expect(json).not.toHaveProperty(name);
});

/**
 * Months count from zero, so 2 is March.
 */
const [third, tenth] = [new Date(2024, 2, 3), new Date(2024, 2, 10)];

// The second row copies the date into a new object: equal days must be recognised by value, not by
// reference.
test.each([
  [null, "période non indiquée"],
  [new Replacement("p", third, new Date(third)), "le 03/03/24"],
  [new Replacement("p", third, tenth), "03/03 au 10/03/24"],
  [new Replacement("p", third, emptyDate()), "à partir du 03/03/24"],
  [new Replacement("p", null, tenth), "jusqu'au 10/03/24"],
  [new Replacement(), "sans limite"],
])("replacement period %#", (CurrentReplacement, text) => {
  expect(buildWithProperties({ CurrentReplacement }, HpExecuteListItem).uiGetReplacementRangeDateText()).toBe(text);
});
