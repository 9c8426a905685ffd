import { configure } from "../../../test/configure.fixture.js";
import { first } from "../../foundation/lists/elements.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Group101 } from "../groups/vitale/Group101.js";
import { VitaleADRi } from "./insured/VitaleADRi.js";
import type { VitaleCard } from "./insured/VitaleCard.js";

type Json = Record<string, unknown>;

/** A day at midnight, written "2024-06-15". */
export const day = (text: string): Date => new Date(`${text}T00:00:00`);

export function setToday(text: string): void {
  configure({ dateNow: day(text) });
}

/** Group 104 of an insured woman with open rights, under the local plan and with an ALD. */
export const beneficiaryGroup = (changes: Json = {}): Json => ({
  P01: "DUPONT",
  P02: "MARTIN",
  P03: "MARIE",
  P06: "12 RUE DES LILAS",
  P08: "75011 PARIS",
  P10: "00",
  P11: "000000000000",
  P12: "195508140000",
  P13: "1",
  P14: "00",
  P15: "00",
  P16: "000000000000",
  P17: "000000000000",
  G105: [{ P01: "202401010000", P02: "000000000000" }],
  G106: [{ P01: "", P02: "", P03: "2", P04: "0105" }],
  ...changes,
});

/** Group 107 of a mutual whose rights are open from 2024 on. */
export const mutualGroup = (changes: Json = {}): Json => ({
  P01: "12345678",
  P02: "ONNNNNNN",
  G108: [{ P01: "202401010000", P02: "000000000000" }],
  ...changes,
});

/** Group 109 of a complementary organisation whose rights hold through 2024. */
export const amcGroup = (changes: Json = {}): Json => ({
  P01: "123456",
  P02: "EDI",
  P03: "4711",
  P05: "202401010000",
  P06: "202412310000",
  P07: "AB",
  P08: "001",
  P09: "amc.fr",
  ...changes,
});

/** Her card as the host reads it; nobody is chosen yet. */
export function readCard(changes: Json = {}): VitaleCard {
  const fields = {
    P01: "T",
    P02: " 4711 ",
    P03: "000000000000",
    P04: "0",
    P08: "2550814168025",
    P09: "38",
    P10: "01",
    P11: "751",
    P12: "0001",
  };
  return buildWithProperties({ ...fields, G104: [beneficiaryGroup()], ...changes }, Group101).toVitale();
}

/** Her card with her chosen; the changes are to groups 104 and 101. */
export function chosenCard(beneficiary: Json = {}, insured: Json = {}): VitaleCard {
  const card = readCard({ G104: [beneficiaryGroup(beneficiary)], ...insured });
  card.VitaleBeneficiary = first(card.VitaleBeneficiaries ?? []);
  return card;
}

/** What the rights service answers for her; the changes are to the records' own fields. */
export function adriAnswer(beneficiary: Json = {}, insured: Json = {}): VitaleADRi {
  const VitaleBeneficiary = {
    LastName: "MARTIN",
    FirstName: "MARIE",
    Birthday: "14/08/1955",
    BirthRank: 1,
    ...beneficiary,
  };
  const fields = {
    SocialSecurityNumber: "2550814168025",
    SocialSecurityNumberKey: 38,
    RegimeCode: "01",
    CaisseCode: "751",
    CentreCode: "0001",
  };
  return buildWithProperties(
    { ...fields, VitaleBeneficiary, VitaleBeneficiaries: [VitaleBeneficiary], ...insured },
    VitaleADRi,
  );
}

/** A record as a host or a server hands it back: they read dates as instants and answer with local texts. */
export const handedBack = (json: string): Json =>
  JSON.parse(json, (_name, value: unknown) => {
    if (typeof value !== "string" || !/^\d{4}-.*Z$/.test(value)) return value;
    const date = new Date(value);
    const local = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes());
    return new Date(local).toISOString().slice(0, 19);
  });
