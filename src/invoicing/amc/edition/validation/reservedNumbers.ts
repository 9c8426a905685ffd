/*
 * Refuses numbers reserved for public schemes when they contradict the rest of the entry.
 * reservedNumberRefusal examines the Mutnum first and turns to the insurer code only if the Mutnum
 * raises no objection, so one refusal at most comes back. Null means that both are acceptable. The
 * result describes a box that the caller has to show; the support changes only if the user then
 * answers yes to the offer of a scheme.
 */
import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import { lTrim } from "../../../../foundation/texts/characters.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { ModelInputsValidationResult } from "../../../../services/popups/ModelInputsValidationResult.js";
import { attestationTitles } from "./attestationTitles.js";

type Refusal = ModelInputsValidationResult | null;

/**
 * A reserved number must agree with the chosen scheme. The box of a CMU number offers that scheme; whatever the
 * answer, the check has failed, and `onAnswered` says so to a caller who waits for the box.
 */
export const reservedNumberRefusal = (support: AmcSupportBase, onAnswered?: () => void): Refusal =>
  mutnumRefusal(support, onAnswered) ?? amcCodeRefusal(support);

function mutnumRefusal(support: AmcSupportBase, onAnswered?: () => void): Refusal {
  const mutnum = support.getOriginalMutnum();
  const scheme = Mutnum.toCmuOrAmeType(mutnum, false);
  const title = attestationTitles.incorrectMutualNumberMessageTitle;
  // Several choices are to be selected in turn: "CMU" and "Sortant CMU" are joined by "puis", in
  // the order in which the form needs them.
  const explain = (meaning: string, ...choices: string[]) =>
    `Le numéro de mutuelle « ${mutnum} » identifie ${meaning}.\n\nSi le patient est bénéficiaire de ce dispositif, vous devez préalablement sélectionner ` +
    `${choices.map((choice) => `« <strong>${choice}</strong> »`).join(" puis ")}.`;
  const offer = (message: string) =>
    new ModelInputsValidationResult(
      "Mutnum",
      `${message}\n\nDésirez-vous sélectionner cette valeur ?`,
      title,
      MessageBoxButtons.YesNo,
      MessageBoxIcon.Warning,
      (answer) => {
        // Only Yes changes the scheme, but `onAnswered` runs after any answer and finds the new
        // scheme already set. The default is Button2, so the change takes a deliberate yes.
        if (answer === DialogResult.Yes) setPropertyValue(support, "CmuOrAmeType", scheme);
        onAnswered?.();
      },
      MessageBoxDefaultButton.Button2,
    );

  // One number stands for both kinds of AME.
  if (mutnum === Mutnum.Ame) {
    // Returns before the comparison below, which expects a number to match exactly one scheme.
    return CmuOrAmeTypeHelper.isAme(support.CmuOrAmeType) ? null : refuse(explain("une AME", "AME"), title);
  }
  // From here on the number and the chosen scheme differ, so a reserved number leads to an offer
  // or a refusal.
  if (scheme === support.CmuOrAmeType) return null;
  if (scheme === CmuOrAmeType.CmuC) return offer(explain("une CMU-C", "CMU"));
  if (scheme === CmuOrAmeType.CmuOutgoing)
    return offer(explain("que le patient est « Sortant CMU »", "CMU", "Sortant CMU"));
  // Ordinary numbers leave here without objection, even though their scheme differs from the
  // chosen one.
  if (!Mutnum.isAcsTpi(mutnum)) return null;
  const contract = Mutnum.toAcsTpiLabel(mutnum);
  // No scheme is offered for an ACS: the user has to select ACS and then the contract named in the
  // message.
  return refuse(`${explain(`le dispositif « ${contract} »`, "ACS", contract)}\n\nVeuillez corriger.`, title);
}

function amcCodeRefusal({ AmcCode, ManagementType }: AmcSupportBase): Refusal {
  // Spaces around the code and zeros in front of it are removed, so that a padded entry is still
  // recognised: " 00123 " is compared as "123".
  const code = lTrim(AmcCode?.trim() ?? "", "0");
  if (!Mutnum.isCmuOrAmeTypeMutnum(code)) return null;
  // Such a code is refused in both cases; the management only decides the explanation. In single
  // management the number has a field of its own to go to, in separate management it has no place
  // at all.
  return ManagementType === AmcManagementType.Single
    ? refuse(
        `Le n° d'organisme ${code} ne peut pas être saisi comme n° SIREN ou AMC.\n\nVeuillez le saisir dans le champ « N° Mutuelle ».`,
        attestationTitles.mutnumAsAmcCodeForbiddenMessageTitle,
      )
    : refuse(
        `Le n° d'organisme ${code} est réservé à la gestion unique.\n\nIl ne peut pas être saisi en gestion séparée.\n\nVeuillez corriger.`,
        attestationTitles.incorrectManagementTypeMessageTitle,
      );
}

/** A box without a callback of its own: whoever shows it hears of the failure when it closes. */
const refuse = (message: string, title: string) =>
  new ModelInputsValidationResult("Mutnum", message, title, MessageBoxButtons.Ok, MessageBoxIcon.Error);
