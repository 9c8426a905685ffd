/*
 * Checks the groups of a Vitale card in both directions: a reply is built into groups, read into a
 * card record and written back for one patient. The other tests cover the display tree, the
 * cutting of fields, the change of an AMO service and the split of work accidents.
 */
import { assert, expect, test } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { Group101 } from "./Group101.js";
import { Group103 } from "./Group103.js";
import { Group104 } from "./Group104.js";
import { vitaleReadReply } from "./vitaleRead.fixture.js";

/**
 * The fixture makes a new reply at each call, so what one test changes doesn't reach another.
 */
const readCard = () => buildWithProperties(vitaleReadReply().Data.G101, Group101);

test("a read becomes a card with all its beneficiaries, and is written back with the chosen one", () => {
  const card = readCard().toVitale();
  // The arrays must match in length too: of the second beneficiary's two periods, the one with the
  // situation code "0000" is dropped, and "0102" is read as 102.
  expect(card.VitaleBeneficiaries).toMatchObject([{ FirstName: "ANNE" }, { VitaleCoverages: [{ ContextCode: 102 }] }]);

  const chosen = card.VitaleBeneficiaries?.[1];
  assert(chosen);
  card.VitaleBeneficiary = chosen;
  const written = new Group101();
  // The key was read as "5" and goes back padded to two digits, "05".
  written.loadFromDB(card);
  expect(written).toMatchObject({ P03: "", P09: "05", P11: "751", G102: null, G103: null, G104: [{ P03: "LUC" }] });

  // A null code is written as empty text, not padded into zeros.
  Object.assign(card, { SocialSecurityNumberKey: null, CentreCode: null });
  written.loadFromDB(card);
  expect(written).toMatchObject({ P09: "", P12: "" });
});

test("every sub-group is rebuilt into its class, and shown under its French name", () => {
  const beneficiary = { P03: "LUC", G105: [{ P01: "a" }], G107: { G108: [{}] }, G109: {}, G111: {} };
  const tree = buildWithProperties({ G102: {}, G103: {}, G104: [beneficiary] }, Group101).toHierarchicalDataSource();
  const texts = (nodes: typeof tree): string[] => nodes.flatMap(({ text, items }) => [text, ...texts(items ?? [])]);
  // A list has a heading above its numbered items, a single group has none, and fields left null
  // don't show.
  expect(texts(tree)).toEqual([
    "Groupe 102 : Service AMO Famille",
    "Groupe 103 : Données Accident du Travail",
    "Données Bénéficiaire",
    "[0] Groupe 104 : Données Bénéficiaire",
    "Prénom du bénéficiaire : LUC",
    "Période de droits AMO",
    "[0] Groupe 105 : Période de droits AMO",
    "Date de début droits AMO : a",
    "Groupe 107 : Données Mutuelle",
    "Période de droits Mutuelle",
    "[0] Groupe 108 : Période de droits Mutuelle",
    "Groupe 109 : Données Complémentaire",
    "Groupe 111 : Données RUF Bénéficiaire Complémentaire",
  ]);
});

test("a beneficiary's fields are cut to what the services take, and only those with a value travel", () => {
  const group = Object.assign(new Group104(), { P03: "P".repeat(27), P04: "A".repeat(40), P18: "", virtualCard: true });
  group.ControlPropertiesSize();
  expect(asSent(group)).toEqual({ P03: "P".repeat(27), P04: "A".repeat(32), P18: "" });
});

test("a beneficiary's AMO service is only replaced by another", () => {
  const group = new Group104();
  group.setBeneficiaryAmoServiceInfos(3, new Date(2024, 0, 2), null);
  // The code 0 returns before anything is written, so the null begin doesn't wipe P16.
  group.setBeneficiaryAmoServiceInfos(0, null, new Date());
  expect(group).toMatchObject({ P15: "03", P16: "202401020000", P17: "" });
});

test("work accidents come as three blocks", () => {
  const blocs = Object.assign(new Group103(), { P01: "a", P02: "b", P03: "c", P07: "g", P09: "i" }).toBlocs();
  // Object.values follows the order of the constructor's parameters; the last null is the ADRi
  // code, which toBlocs leaves out.
  expect(blocs.map(Object.values)).toEqual([
    ["a", "b", "c", null],
    [null, null, null, null],
    ["g", null, "i", null],
  ]);
});
