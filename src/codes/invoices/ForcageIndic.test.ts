/*
 * Checks how forcing codes merge and how they are explained, for an invoice and an act, in the
 * mandatory and the complementary part. The first list has most cases, since only there can two
 * letters share one place.
 */
import { describe, expect, test } from "vitest";
import { ForcageIndic1 } from "./ForcageIndic1.js";
import { ForcageIndic2 } from "./ForcageIndic2.js";
import { ForcageIndic3 } from "./ForcageIndic3.js";
import { ForcageIndic4 } from "./ForcageIndic4.js";

test("two forcings of an invoice merge as the annex lists them, and no other pair does", () => {
  // Written as pair=merged letter: 8 listed pairs, then 12 letters that each absorb W, T or U, so
  // 44 in all. The order must match that of `Couples`.
  const merged = [
    "DM=O MN=P MS=R DS=G NS=H AD=I AN=J TZ=T",
    "MW=M MT=M MU=M NW=N NT=N NU=N DW=D DT=D DU=D SW=S ST=S SU=S AW=A AT=A AU=A",
    "OW=O OT=O OU=O PW=P PT=P PU=P RW=R RT=R RU=R GW=G GT=G GU=G HW=H HT=H HU=H IW=I IT=I IU=I JW=J JT=J JU=J",
  ];
  expect(ForcageIndic1.Couples.map(({ codes, cumul }) => `${codes}=${cumul}`)).toEqual(merged.join(" ").split(" "));
});

describe("the text of a forcing", () => {
  const m = "AMO : Code M = Période maternité";
  const d = "AMO : Code D = Période de droits AMC ou garanties effectives AMC";
  const n = "AMO : Code N = Attestation autre mutuelle ou CMU-C";
  const s = "AMO : Code S = Service AMO";
  const a = "AMO : Code A = Exonération ALD";
  const w = "AMO : Code W = AT/MP ou AVP";
  const t = "AMO : Code T = Parcours de soins";
  const z = "AMO : Code Z = SMG";

  // A listed pair shows its merged letter, and a merged letter within it is explained in turn, as
  // O is in OW. SD keeps its letters because only DS is listed.
  test.each([
    ["", ""],
    ["M", m],
    ["T", t],
    // A pair and its merged letter are the same forcing.
    ["NS", `AMO : Code H = N+S = (${n}) + (${s})`],
    ["H", `AMO : Code H = N+S = (${n}) + (${s})`],
    // Rows that add a letter to J aren't what J stands for.
    ["J", `AMO : Code J = A+N = (${a}) + (${n})`],
    ["MW", `AMO : Code M = M+W = (${m}) + (${w})`],
    ["TZ", `AMO : Code T = T+Z = (${t}) + (${z})`],
    ["OW", `AMO : Code O = O+W = (AMO : Code O = D+M = (${d}) + (${m})) + (${w})`],
    // Pairs that can't be merged keep their letters.
    ["AM", `AMO : Code AM = A+M = (${a}) + (${m})`],
    ["SD", `AMO : Code SD = S+D = (${s}) + (${d})`],
  ])("of an invoice, mandatory part: %j", (code, text) => {
    expect(ForcageIndic1.toText(code)).toBe(text);
  });

  // The second value is the part that the message names: the unknown letter of a pair, but the
  // whole code when it has three letters.
  test.each([
    ["Q", "Q"],
    ["QS", "Q"],
    ["SQ", "Q"],
    ["MNS", "MNS"],
  ])("refuses %j", (code, offender) => {
    expect(() => ForcageIndic1.toText(code)).toThrow(`« ${offender} » ne fait pas partie`);
  });

  // The last column is a code that belongs to another of the lists, so it must be refused here.
  test.each([
    ["an invoice, complementary part", ForcageIndic2, { "": "", D: "AMC : Code D = Période de droits AMC" }, "N"],
    [
      "an act, mandatory part",
      ForcageIndic3,
      {
        "": "",
        A: "AMO : Code A = Nouvelle prestation",
        C: "AMO : Code C = Attributs de la prestation",
        5: "AMO : Code 5 = Part AMO",
      },
      "F",
    ],
    [
      "an act, complementary part",
      ForcageIndic4,
      { "": "", 1: "AMC : Code 1 = Part AMC", F: "AMC : Code F = Part AMC" },
      "5",
    ],
  ])("of %s", (_, { toText }, texts, otherCode) => {
    expect(Object.fromEntries(Object.keys(texts).map((code) => [code, toText(code)]))).toEqual(texts);
    // The common start of the three enum names, so one check fits every row.
    expect(() => toText(otherCode)).toThrow("svEnums.ForcageIndic");
  });
});
