import { cardReply } from "./simulatedReader.js";

export interface VirtualCardRead {
  readonly cardNumber: string;
  /** As the services answer "SSV_LireDroitsVitale". */
  readonly readResponse: object;
}

const noDate = "000000000000";
const since2010 = { P01: "201001010000", P02: noDate };

const insured = "00";
const child = "06";

/** Group 104: open rights without exemption, unless the changes say otherwise. The birthday is "yyyyMMdd". */
const beneficiary = (lastName: string, firstName: string, birthday: string, quality: string, changes: object = {}) => ({
  P01: lastName,
  P02: "",
  P03: firstName,
  P06: "8 RUE DES TILLEULS",
  P08: "34000 MONTPELLIER",
  P10: "00",
  P11: noDate,
  P12: `${birthday}0000`,
  P13: "1",
  P14: quality,
  P15: "00",
  P16: noDate,
  P17: noDate,
  G105: [since2010],
  G106: [{ ...since2010, P03: "0", P04: "0100" }],
  ...changes,
});

/** A card of the test fund of the general regime. The social security number has its key. */
const card = (cardNumber: string, serial: string, nir: string, ...G104: object[]): VirtualCardRead => ({
  cardNumber,
  readResponse: cardReply({
    G101: {
      P01: "T",
      P02: serial,
      P03: noDate,
      P04: "0",
      P08: nir.slice(0, 13),
      P09: nir.slice(13),
      P10: "01",
      P11: "349",
      P12: "9881",
      P13: "10",
      G104,
    },
  }),
});

/** Fictional people: a mother with her son, a man with a long-term illness (ALD), and a member of the stored mutual. */
export const getVirtualCards = (): VirtualCardRead[] => [
  card(
    "FAM1",
    "900000001",
    "280053417201159",
    beneficiary("GIRARD", "ALICE", "19800512", insured),
    beneficiary("GIRARD", "HUGO", "20100903", child),
  ),
  card(
    "ALD1",
    "900000002",
    "130023417201285",
    beneficiary("PERRIN", "MARCEL", "19300220", insured, { G106: [{ ...since2010, P03: "1", P04: "0100" }] }),
  ),
  card(
    "MUT1",
    "900000003",
    "255113417201320",
    beneficiary("BLANC", "ODILE", "19551108", insured, {
      G107: { P01: "12345674", P02: "OOOOOOOO", G108: [since2010] },
    }),
  ),
];
