import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import { ForcageIndic2 } from "../../../codes/invoices/ForcageIndic2.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { putGroup } from "../groupWriting/assembling.js";
import { toGroup1440 } from "../groupWriting/rightsGroups.js";
import type { Invoice } from "./Invoice.js";

const { None, Y_3217, D_3222, N_3222, Couples } = ForcageIndic1;

/** Adds a letter to indicator 1, which has room for one: two are sent as the letter of their pair. "" clears it. */
export function setAmoForcing_1(this: Invoice, letter: string): void {
  if (!isDefined(ForcageIndic1, letter)) throw new InvalidEnumException("svEnums.ForcageIndic1", letter);
  const current = this.AmoForcingCode;
  if (!current || letter === None) {
    setIndicator(this, letter, letter);
  } else if (letter === Y_3217 || current === Y_3217) {
    // Forced third paying goes with no other letter, and wins.
    setIndicator(this, Y_3217, Y_3217);
  } else if (!forcedLetters(this).includes(letter)) {
    const pair = [current, letter].sort();
    const couple = Couples.find(({ codes }) => codes === pair.join(""));
    if (!couple) {
      throw new NotImplementedException(
        `Le code de forçage AMO de niveau facture ${pair.join("+")} n'est pas supporté.`,
      );
    }
    setIndicator(this, couple.cumul, couple.codes);
  }
  refreshForcingGroup(this);
}

export function setAmcForcing_2(this: Invoice, letter: string): void {
  if (!isDefined(ForcageIndic2, letter)) throw new InvalidEnumException("svEnums.ForcageIndic2", letter);
  this.AmcForcingCode = letter;
  refreshForcingGroup(this);
}

/** Clears indicator 2, and the letters of indicator 1 that concern the complementary. */
export function removeInvoiceLevelAmcDomainForcingIndicators(this: Invoice): void {
  const kept = forcedLetters(this).filter((letter) => letter !== D_3222 && letter !== N_3222);
  setIndicator(this, None, None);
  this.setAmcForcing_2(ForcageIndic2.None);
  for (const letter of kept) this.setAmoForcing_1(letter);
}

export function getForcingInfos(this: Invoice): string {
  const amo = ForcageIndic1.toText(this.amoForcingCodes || this.AmoForcingCode);
  return [amo, ForcageIndic2.toText(this.AmcForcingCode ?? ForcageIndic2.None)].filter(Boolean).join(" / ");
}

/** The plain letters behind indicator 1. A stored invoice only has the merged letter, and a pair may hold one too. */
function forcedLetters({ amoForcingCodes, AmoForcingCode }: Invoice): string[] {
  const letters = amoForcingCodes?.length === 2 ? amoForcingCodes : (AmoForcingCode ?? None);
  const expand = (letter: string) => Couples.find(({ codes, cumul }) => cumul === letter && !codes.includes(letter));
  return [...letters].flatMap((letter) => [...(expand(letter)?.codes ?? letter)]);
}

function setIndicator(invoice: Invoice, sent: string, letters: string): void {
  invoice.AmoForcingCode = sent;
  invoice.amoForcingCodes = letters;
}

function refreshForcingGroup(invoice: Invoice): void {
  if (invoice.stsBuffer) putGroup(invoice.stsBuffer, "G1440", toGroup1440(invoice));
}
