/*
 * Derives from the summary's `InvoicableRdvPeriodInfo` which cards and which ways of sending the
 * invoicing needs, as yes-or-no answers and as French sentences with markup. Without such a period
 * the answers are false and the texts empty. The functions expect the summary as `this`;
 * `hasSecureType` builds on the other answers, while the texts read the period's flags themselves.
 */
import { spell } from "../../../foundation/texts/spell.js";
import { sprintf } from "../../../foundation/texts/sprintf.js";
import type { InvoicablePrescriptionSummaryInfo as Summary } from "./InvoicablePrescriptionSummaryInfo.js";
import type { InvoicableRdvPeriodInfo } from "./InvoicableRdvPeriodInfo.js";

export function isCpsRequired(this: Summary): boolean {
  return this.InvoicableRdvPeriodInfo?.CpsRequired ?? false;
}

export function isVitaleRequired(this: Summary): boolean {
  return this.InvoicableRdvPeriodInfo?.VitaleRequired ?? false;
}

export function isAnyInvoicesToLoadInTla(this: Summary): boolean {
  return this.InvoicableRdvPeriodInfo?.AnyInvoicesToBeLoadedInTla ?? false;
}

/** The server's summary has no flag for invoices that go to a mobile reader. */
export function isAnyInvoicesToSendMobile(this: Summary): boolean {
  return false;
}

export function hasSecureType(this: Summary): boolean {
  const isOnPaper = this.InvoicableRdvPeriodInfo?.AnyInvoicesInPaperMode ?? false;
  return isOnPaper || this.isCpsRequired() || this.isVitaleRequired() || this.isAnyInvoicesToLoadInTla();
}

/** The cards that the invoicing needs, then the invoices that won't be secured at once. */
export function getInvoicingRequirementInfosText(this: Summary): string {
  const period = this.InvoicableRdvPeriodInfo;
  // Either part can be empty; dropping the empty ones keeps the break for the case of two
  // sentences.
  return period ? [describeCards(period), describeModes(period)].filter(Boolean).join("</br>") : "";
}

function describeCards({ CpsRequired, VitaleRequired, AnyInvoicesToBeLoadedInTla }: InvoicableRdvPeriodInfo): string {
  if (!VitaleRequired) return CpsRequired ? "La carte <strong>CPS</strong> est nécessaire pour la facturation." : "";
  // A portable reader meets the Vitale card later, at the patient's home.
  if (AnyInvoicesToBeLoadedInTla) return "";
  return CpsRequired
    ? "Les cartes <strong>CPS et Vitale</strong> sont nécessaires pour la facturation."
    : "La carte <strong>Vitale</strong> est nécessaire pour la facturation.";
}

/**
 * "Certaines" is written where the flags show that the invoices don't all go the same way: paper
 * together with a required card, or a TLA with CPS but not Vitale. With a TLA and both cards
 * required the text says "Les", and `describeCards` stays silent.
 */
function describeModes(period: InvoicableRdvPeriodInfo): string {
  const { CpsRequired, VitaleRequired, AnyInvoicesInPaperMode: onPaper, AnyInvoicesToBeLoadedInTla: inTla } = period;
  if (onPaper && inTla) {
    return "Certaines factures seront établies en <strong>mode Papier</strong> et d'autres seront à charger <strong>dans un TLA</strong>.";
  }
  if (onPaper) {
    return `${CpsRequired || VitaleRequired ? "Certaines" : "Les"} factures seront établies en <strong>mode Papier</strong>.`;
  }
  if (!inTla) return "";
  return `${CpsRequired && !VitaleRequired ? "Certaines" : "Les"} factures doivent être chargées <strong>dans un TLA</strong> pour être sécurisées au domicile du Patient.`;
}

export function getNotAffectedCareInfosText(this: Summary): string {
  const count = this.InvoicableRdvPeriodInfo?.NotAffectedRdvCount;
  if (count == null) return "";
  const template = spell(
    "<strong>Attention %s rendez-vous</strong> #netre0 <strong>pas affecté#s0</strong> et ne <strong>%s pas facturé#s0</strong>.",
    `m${count}`,
  );
  // The two values fill the `%s` marks in order: 3 gives "3" and "seront", 1 gives "1" and "sera",
  // and from 10001 on "des" replaces the number.
  return sprintf(template, count > 10000 ? "des" : String(count), count > 1 ? "seront" : "sera");
}
