/*
 * Decides whether a session's acts were entered uniformly enough to be ranked, and builds the
 * message box to show if not. The support acts, less the Covid supplements, go through two tests
 * in turn: named acts mixed with free entry give a refusal, and forced ratios mixed with automatic
 * ones give a question. A null result means that nothing stands in the way, and the callback is
 * then not called, so the caller has to go on by itself. The box texts are HTML, in which the
 * patient's name is escaped.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { globals } from "../../../shared.js";
import type { NgapCareSession } from "./NgapCareSession.js";
import type { NgapCareSessionItem } from "./NgapCareSessionItem.js";

type Acts = readonly NgapCareSessionItem[];
/**
 * Three pairs occur: (false, null) after the refusal, where ratios were not asked about; (false,
 * false) when the user stops to correct the ratios; (true, true) when the user accepts them as
 * they are.
 */
type Callback = (success: boolean, mixedInvoicingRatioAccepted: boolean | null) => void;

/** The box to show where the way the acts were entered defeats the ranking. Only its answer calls back. */
export function validateNgapConsistency(
  this: NgapCareSession,
  mixedInvoicingRatioAlreadyAccepted: boolean,
  callback: Callback,
): MessageBoxInfo | null {
  // A rerun finds the supplement lines that the first run added, and nobody entered those.
  const entered = this.getSupportActs().filter(({ invoiceItem }) => !invoiceItem.isBsxIfiCovidSupplement());
  // This test comes before the look at `mixedInvoicingRatioAlreadyAccepted`, so an accepted ratio
  // mix never waives the refusal.
  if (mixesNomenclatureAndFreeEntry(entered)) return buildRefusal(describePassage(this, entered), callback);
  if (mixedInvoicingRatioAlreadyAccepted || !mixesRatios(entered)) return null;
  return buildMixedRatiosQuestion(describePassage(this, entered), callback);
}

/** "15/03/2021 à 08:00 et 08:30", with the days and the times in bold. */
export function buildInvoiceItemTimesByRdvDatesTextHtml(lines: readonly InvoiceItem[]): string {
  // Sorted before the grouping, so that the days and the hours within each day are read in
  // ascending order.
  const times = orderBy(distinct(lines.map(({ RdvDate }) => RdvDate)));
  const days = groupBy(times, (time) => datePart(time)).map(({ key, items }) => {
    const hours = items.map((time) => `<strong>${formatDate(time, "HH:mm")}</strong>`);
    return `<strong>${Dates.getDefaultDateText(key)}</strong> à ${Strings.joinWithLastElementDifferentSeparator(hours)}`;
  });
  return Strings.joinWithLastElementDifferentSeparator(days);
}

/** The rules of cumulation know an act by its name only. A DI is outside them anyway. */
const mixesNomenclatureAndFreeEntry = (acts: Acts): boolean =>
  acts.some(({ ngap }) => ngap) &&
  acts.some((act) => !act.ngap && !act.isAlreadyInvoiced() && act.invoiceItem.AllowanceCode !== AllowanceCode.DI);

/** A nursing package is forced to "Ne pas facturer" at all passages of a day but one, so it doesn't count. */
function mixesRatios(acts: Acts): boolean {
  // Stored acts and packages are dropped before the comparison. A BSB with one forced act leaves a
  // single value and raises no question, whereas a forced act beside an automatic one leaves both.
  const areAutomatic = acts
    .filter((act) => !act.isAlreadyInvoiced() && !AllowanceCode.isBsxCode(act.invoiceItem.AllowanceCode))
    .map(({ invoiceItem }) => invoiceItem.isTreatmentCareAutomaticRatio());
  // Both values must be present, so an empty list or a single act never counts as a mix.
  return areAutomatic.includes(true) && areAutomatic.includes(false);
}

/**
 * Both callers get here only after a test that needs at least two acts, so the times are never
 * blank. The patient is read from the session's first act, and without one the text is just the
 * times.
 */
function describePassage(session: NgapCareSession, acts: Acts): string {
  const times = buildInvoiceItemTimesByRdvDatesTextHtml(acts.map(({ invoiceItem }) => invoiceItem));
  const patient = first(session.careSessionItems).invoice.Patient;
  return patient ? `${times} pour le patient <strong>${escapeText(patient.getFullName())}</strong>` : times;
}

/**
 * The handler ignores which result closes the box: the outcome is a failure either way.
 */
const buildRefusal = (passage: string, callback: Callback) =>
  new MessageBoxInfo(
    "Tous les actes n'ont pas été saisis en sélectionnant un acte de la NGAP." +
      "\nLes règles spécifiques de la NGAP relatives au cumul des actes ne peuvent pas être appliquées." +
      `\n\nIl s'agit des actes du rendez-vous du ${passage}.` +
      "\n\nVous devez d'abord corriger la ou les prescriptions correspondantes pour continuer.",
    "Impossible d'appliquer correctement la NGAP",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
    () => callback(false, null),
  );

/**
 * The results don't follow the usual sense of yes and no: Yes stops and No continues.
 * `answerMixedRatios` relies on this same pairing, so change both together.
 */
const buildMixedRatiosQuestion = (passage: string, callback: Callback) =>
  new MessageBoxInfo(
    `La règle de facturation (entier, demi...) n'a pas été forcée sur tous les actes du rendez-vous du ${passage}.` +
      "\n\nSi vous forcez cette règle sur un des actes du rendez-vous, il est fortement recommandé de le faire sur tous ses actes pour éviter une facturation incorrecte." +
      "\n\nQue désirez-vous faire ?",
    "Risque de facturation incorrecte",
    [
      {
        buttonText: "Arrêter pour corriger la prescription",
        dialogResult: DialogResult.Yes,
        htmlImage: iconHtml("close"),
      },
      {
        buttonText: "Continuer, je vérifierai avant d'enregistrer la facture",
        dialogResult: DialogResult.No,
        htmlImage: iconHtml("todo"),
      },
    ],
    MessageBoxIcon.Warning,
    (answer) => answerMixedRatios(answer, callback),
  );

const answerMixedRatios = chooseBy<DialogResult, void, [Callback]>("KelmEnums.DialogResult", {
  // The notification tells the user what to do next, as the callback only reports that invoicing
  // stops.
  [DialogResult.Yes]: (callback) => {
    globals.TheNotifier.show("Corrigez la ou les prescriptions.", MessageBoxIcon.Information);
    callback(false, false);
  },
  // Handed back as `mixedInvoicingRatioAlreadyAccepted`, the second true keeps a rerun from asking
  // the same question again.
  [DialogResult.No]: (callback) => callback(true, true),
});
