/*
 * Looks up the insurers that match the support being edited and writes the result back to it.
 * searchAmc passes the support through searchedWith; when the answer arrives, applyFound sets the
 * insurer or clears it and picks a notice telling the user what to fill in next. The counters in
 * the model's `searches` keep answers that arrive out of order from undoing newer ones. Both
 * exported functions take the model as `this`, so they must be called on it; isConventionRequired
 * reads it without changing anything.
 */
import { AmcManagementType, AmcManagementTypeHelper } from "../../../codes/amc/AmcManagementType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { parseConventionCompositKey } from "../../../records/amc/normedFiles/AmcHelper.js";
import type { Amc } from "../../../records/amc/support/Amc.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { AmcSupportFromServer } from "../../../records/amc/support/AmcSupportFromServer.js";
import { globals } from "../../../shared.js";
import { ComplementaryType } from "../kinds/ComplementaryType.js";
import { getConventionedAmcs } from "../supports/organisations.js";
import type { EditAmcSupportModelBase as Model } from "./EditAmcSupportModelBase.js";

const { isSeparateManagement, isSingleManagement } = AmcManagementTypeHelper;
const isBlank = Strings.isNullOrWhiteSpace;

/** Gives the support the one insurer that answers to it, or takes its insurer away. A failure is shown first. */
export function searchAmc(this: Model, callback?: ((success: boolean, found: Amc[] | null) => void) | null): void {
  // Held from the start, so the answer is written to the support that was searched even if the
  // model has another one by then.
  const support = this.amcSupport;
  // If searches 1 and 2 are started and 2 answers first, `answered` becomes 2; when 1 arrives, 1 >
  // 2 is false and its result is not applied. In the normal order both are applied, one after the
  // other.
  const search = ++this.searches.started;
  getConventionedAmcs(searchedWith(this), this.patient.AmoSupport?.Amo ?? null, false, (failure, found) => {
    // Once the model is left, neither the support nor the callback is touched, so a caller can't
    // count on being called back.
    if (this.isLeft) return;
    if (failure) {
      // The caller hears of the failure through the result of the message box. The support keeps
      // the insurer it had, and `answered` does not move.
      failure.dialogResultCallback = () => callback?.(false, null);
      showAndCallback(failure);
      return;
    }
    // An answer that a later search has overtaken is about codes that were corrected since.
    if (search > this.searches.answered) {
      this.searches.answered = search;
      applyFound(support, found ?? []);
    }
    // An overtaken search still answers its own caller, with the list it found itself, though the
    // support was left alone.
    callback?.(true, found);
  });
}

/** Whether the invoices of this support can only be sent under a convention with its insurer. */
export function isConventionRequired(this: Model): boolean {
  // Tested before the management type, which doesn't count for this kind.
  if (this.uiComplementaryType === ComplementaryType.None) return true;
  return this.uiComplementaryType !== ComplementaryType.AME && needsConvention(this.amcSupport.ManagementType);
}

/**
 * The two fallback types differ: AttestationRequiredElseSingle needs a convention,
 * AttestationRequiredElseNoAmc does not, so they can't be handled as one group.
 */
const needsConvention = chooseBy<AmcManagementType, boolean>("svEnums.AmcManagementType", {
  [AmcManagementType.None]: true,
  [AmcManagementType.Separate]: true,
  [AmcManagementType.AttestationRequired]: true,
  [AmcManagementType.AttestationRequiredElseSingle]: true,
  [AmcManagementType.Single]: false,
  [AmcManagementType.AttestationRequiredElseNoAmc]: false,
});

/**
 * A convention names the insurer for which it was chosen more exactly than the attestation does, whose own values must
 * stay.
 */
function searchedWith({ amcSupport: support, formerFormula }: Model): AmcSupportBase {
  const hasConvention = !isBlank(support.SelectedConventionCompositeKey) && support.isSeparateManagement();
  // The chosen convention counts only while the payer key equals the one kept in `formerFormula`;
  // after a change of payer the search uses the values as entered.
  if (!hasConvention || formerFormula.payer !== support.getPayerKey()) return support;
  // The convention's values go into a copy, so the search can use them without overwriting what
  // the user sees in the form. If the key can't be parsed, the copy is searched with the entered
  // values.
  const copy = support.memberwiseCloneTo(AmcSupportFromServer);
  const convention = parseConventionCompositKey(support.SelectedConventionCompositeKey);
  if (convention) {
    copy.ConventionType = convention.conventionType;
    copy.SecondaryEndPoint = convention.secondaryEndPoint;
  }
  return copy;
}

function applyFound(support: AmcSupportBase, found: readonly Amc[]): void {
  // Two matches are treated like none: the insurer is set only when there is no choice to make.
  const amc = (found.length === 1 && found[0]) || null;
  setPropertyValue(support, "Amc", amc);
  // Both properties change together, also when clearing, so that no old id stays beside a null
  // insurer.
  setPropertyValue(support, "AmcId", amc?.Id ?? null);
  if (amc) return;
  const notice = found.length ? ambiguityNotice(support, found.length) : absenceNotice(support);
  if (notice) globals.TheNotifier.info(toHtmlBr(notice));
}

function absenceNotice(support: AmcSupportBase): string | null {
  if (isSeparateManagement(support.ManagementType)) {
    if (isBlank(support.AmcCode)) return "Veuillez saisir le N° Télétrans, Siren, AMC... indiqué sur l'attestation.";
    return (
      "Aucun nom d'organisme trouvé.\nAvez-vous signé une convention de télétransmission avec cette complémentaire ?" +
      "\nSi oui, avez-vous importé le fichier de conventions AMC correspondant pour pouvoir télétransmettre ?"
    );
  }
  // Without a number of its own, the insurer can only be found through the fund.
  const amoSupport = support.getAmoSupport();
  // Either number is enough to make this false, and then a fruitless search in single management
  // gives no notice.
  const hasNoNumber = isBlank(support.getOriginalMutnum()) && isBlank(support.AmcCode);
  if (!isSingleManagement(support.ManagementType) || !hasNoNumber || !amoSupport) return null;
  if (!amoSupport.Amo) {
    return "Pour trouver le nom de l'organisme complémentaire, veuillez indiquer la caisse de sécurité sociale (AMO).";
  }
  // The fund has its code, so there is nothing more the user could be asked to fill in here.
  if (!isBlank(amoSupport.getAmoCode())) return null;
  return `Les codes définissant la caisse de sécurité sociale (AMO) sont manquants dans la fiche « ${escapeText(amoSupport.Amo.Name)} ».`;
}

function ambiguityNotice(support: AmcSupportBase, count: number): string | null {
  if (!isSeparateManagement(support.ManagementType)) return null;
  return `${count} noms d'organismes trouvés.\n${howToNarrow(support)}`;
}

/**
 * Asks for the first blank among code, convention type and secondary criterion, in that order.
 * With a code but no type, it asks for the type even if the criterion is filled in. When all three
 * are present, no field is left to narrow the search, which leaves duplicate records as the likely
 * cause.
 */
function howToNarrow({ AmcCode, ConventionType, SecondaryEndPoint }: AmcSupportBase): string {
  if (isBlank(AmcCode)) return "Veuillez saisir le N° Télétrans, Siret, AMC... indiqué sur l'attestation.";
  if (isBlank(ConventionType)) {
    return "Précisez en saisissant le type de convention et éventuellement le critère secondaire indiqué(s) sur l'attestation.";
  }
  if (isBlank(SecondaryEndPoint)) return "Précisez en saisissant le critère secondaire indiqué sur l'attestation.";
  const identifiers = escapeText(`${AmcCode} / ${ConventionType} / ${SecondaryEndPoint}`);
  return `Il existe peut-être des fiches « Caisses Complémentaires » en double correspondant aux informations « ${identifiers} ».`;
}
