/*
 * Checks how diagnoses of the STS are read and put into words. A code such as 3U0413 holds the
 * level, the letter of the module and the error number. The highest level among the groups decides
 * what the diagnosis says as a whole, and a setting decides whether comments, at level 1, are
 * shown.
 */
import { expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { aLine, anInvoice } from "../../invoices/invoices.fixture.js";
import { StsParameter } from "../../settings/StsParameter.js";
import { Group3750 } from "./Group3750.js";
import { STSDiagnosis } from "./STSDiagnosis.js";

const group = (P01: string | null, P02 = "Texte", Solution?: string) =>
  Object.assign(new Group3750(), { P01, P02, Solution });
const diagnosis = (...codes: string[]) => new STSDiagnosis(codes.map((code) => group(code)));

test("the texts of the STS are shown as they are", () => {
  // The %d and %s in these texts look like placeholders, and would be altered if the texts were
  // themselves used as a format.
  expect(new STSDiagnosis([group("3U0413", "100%de la base", "50%s")]).getStsDiagMessageInfosTextAndSolution()).toBe(
    "L'erreur n° 3U0413 est retournée par le module « CMU » des Services de Tarifications Spécifiques (STS) : " +
      "\n\n100%de la base\n\n==> 50%s",
  );
});

test("an unknown module is named by its code, and a diagnosis without level has no text", () => {
  expect([group("2Z0001"), group(null)].map((one) => one.getStsDiagModuleName())).toEqual(["STS-Z", "STS-None"]);
  expect(() => group(null).getStsDiagMessageInfosText()).toThrow("svEnums.StsDiaLevel");
});

test("only the highest level counts", () => {
  const help = diagnosis("3M0512", "4M0109", "4M0413");
  // Both groups of level 4 count, and the first gives the code, 109. Error 512 is one that
  // prevents pricing, but it stands at level 3 here and is ignored; below, level 3 is the highest
  // and it counts.
  expect([help.level, help.getLevelStsErrorCode(), help.isUnablePricingErrorCode()]).toEqual([4, 109, false]);
  expect(diagnosis("2M0001", "3M0512").isUnablePricingErrorCode()).toBe(true);
});

test("comments are shown only on demand, and never among what blocks", () => {
  const mixed = diagnosis("1M0001", "2M0002", "3M0003", "4M0004");
  const codes = (text: string) => text.match(/\dM\d+/g)?.join(" ");
  expect(codes(mixed.getStsDiagMessageInfosTextAndSolution())).toBe("2M0002 3M0003 4M0004");
  // The comment is itself the highest level here, yet it stays hidden, which leaves an empty text.
  expect(diagnosis("1M0001").getStsDiagLevelMessageInfosTextAndSolution()).toBe("");
  // The setting is read each time a text is made, so the same diagnosis now shows its comment.
  configure({ stsParams: Object.assign(new StsParameter(), { IsStsCommentVisible: true }) });
  expect(codes(mixed.getStsDiagMessageInfosTextAndSolution())).toBe("1M0001 2M0002 3M0003 4M0004");
  expect(codes(mixed.getBlockingLevelStsDiagMessageInfosTextAndSolution())).toBe("3M0003 4M0004");
  expect(codes(mixed.getStsDiagLevelMessageInfosTextAndSolution())).toBe("4M0004");
});

test("the title names the invoice, or its act", () => {
  const line = aLine();
  const invoice = anInvoice([line]);
  expect(new Group3750().getStsDiagMessageInfosTitle(invoice)).toBe("Facture n° 57");
  expect(new Group3750().getStsDiagMessageInfosTitle(invoice, line)).toMatch(/^Acte n° 1 de la facture n° 57 : .*AMI/);
});
