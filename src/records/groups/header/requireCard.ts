/*
 * Returns a professional's card together with its situation, or throws an error that names them,
 * so that callers have no null to handle.
 */
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { Hp } from "../../people/professionals/Hp.js";
import type { HpSmartcard } from "../../people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../people/professionals/HpSmartcardContext.js";

/** What was read from a professional's CPS, without which they can sign nothing. */
export function requireCard(hp: Hp): { card: HpSmartcard; situation: HpSmartcardContext } {
  const card = hp.HpSmartcard;
  const situation = card?.HpSmartcardContext;
  // Both are needed: a card without its situation counts as not read.
  if (card && situation) return { card, situation };
  throw new NullReferenceException(`La carte CPS de « ${hp.getFullName()} » n'a pas été lue.`);
}
