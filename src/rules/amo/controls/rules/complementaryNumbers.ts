/*
 * Checks the numbers of the complementary insurer on an invoice before it is sent for payment.
 * r29_480_054 refuses reserved numbers and checkNumbersComposition refuses wrong characters; both
 * pass when the invoice has no complementary, and both throw at the first bad number. Neither asks
 * the user a question, since the entry itself has to be corrected.
 */
import { CmuOrAmeType } from "../../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { formatText } from "../../../../foundation/texts/formatText.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import type { Control } from "../Control.js";
import { prescriptionFailure } from "../failures.js";

/**
 * The places take, in order, the number, the name of its field and the kind of management.
 */
export const reservedNumberMask = "<strong>{0}</strong> saisi comme n° <strong>{1}</strong> en gestion {2}";
export const reservedNumberTitle = "N° de mutuelle réservé";

const isOrdinary = isOneOf(CmuOrAmeType.None, CmuOrAmeType.Unknown);

const managementOf = (support: AmcSupportBase) => (support.isSingleManagement() ? "unique" : "séparée");

/** An ordinary complementary that was typed in bears none of the numbers that stand for CMU-C, AME or ACS. */
export function r29_480_054({ invoice }: Control): void {
  const support = invoice.AmcSupport;
  // Data read from the card is left alone, and so is a support whose type already says it is not
  // ordinary, for which a reserved number is no contradiction.
  if (!support || support.isVitaleSourceAmcSupport() || !isOrdinary(support.CmuOrAmeType)) return;
  // The keys appear in the message as the name of the field. The mutuelle number comes first, so
  // it is the one reported when both are reserved.
  for (const [name, number] of Object.entries({ mutuelle: support.getOriginalMutnum(), amc: support.AmcCode })) {
    const reserved = Mutnum.checkReservation(number);
    if (!reserved) continue;
    const message = `Le numéro ${formatText(reservedNumberMask, number, name, managementOf(support))} ne peut pas être utilisé.\nEn effet, il s'agit d'un numéro réservé pour la facturation <strong>« ${Mutnum.toName(reserved, true)} »</strong>.\n\nPour facturer, vous devez <strong>corriger la complémentaire saisie</strong>.`;
    throw build(CdcSvRuleException, invoice, null, reservedNumberTitle, message);
  }
}

export function checkNumbersComposition({ invoice }: Control): void {
  const support = invoice.AmcSupport;
  if (!support) return;
  const check = (name: string, number: string | null, pattern: RegExp, allowed: string) => {
    // An empty number passes, because this check concerns the characters and not the presence of a
    // number.
    if (!number || pattern.test(number)) return;
    const message = `En <strong>gestion ${managementOf(support)}</strong>, le numéro ${name} doit être composé uniquement <strong>${allowed}</strong>.\n    Le numéro « ${escapeText(number)} » saisi n'est pas valide.\n\n    Pour facturer, vous devez <strong>corriger la complémentaire</strong> saisie.`;
    throw prescriptionFailure(invoice, null, message);
  };
  // The mutuelle number is tested under single management alone. There "12A" is refused as a
  // mutuelle number, although the same text is accepted as an amc number, where letters of either
  // case are allowed.
  if (support.isSingleManagement()) check("de mutuelle", support.getOriginalMutnum(), /^\d+$/, "de chiffres");
  check("amc", support.AmcCode, /^[a-z\d]+$/i, "de chiffres et de lettres");
}
