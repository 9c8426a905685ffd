/*
 * Settles which STS switch code a complementary part is sent with, when the support and the
 * convention may each hold one. One rule, `getStsSwitchCode`, yields either a code or null, and
 * both entry points rely on it. The quiet one takes null as a refusal; the other asks whether to
 * update the convention, and also asks before overriding the support's code. A success is written
 * to `validatedStsSwitchCode`, on the server's copy if there was an update.
 */
import { StsSwitchCode } from "../../../codes/amcPhase/StsSwitchCode.js";
import type { Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { AmcNormedTablesManager } from "../../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";

/** Gets the convention with its validated code, which is the server's copy after an update; null for a refusal. */
type OnSettled = (convention: AmcConvention | null) => void;

const { Yes, No } = DialogResult;

/** Settles the switch code without a question: the convention's prevails wherever it may. */
export function applyStsSwitchCode(convention: AmcConvention, support: AmcSupportBase): AmcConvention | null {
  const code = getStsSwitchCode(convention, support);
  if (code === null) return null;
  convention.validatedStsSwitchCode = code;
  return convention;
}

/** Settles it with the user, who agrees to any code other than the one that the insurer gave the patient. */
export function validateStsSwitchCode(
  convention: AmcConvention,
  support: AmcSupportBase,
  resume: Resume,
  onSettled: OnSettled,
): void {
  const code = getStsSwitchCode(convention, support);
  // The test on activation matters: with STS deactivated the code is `None`, which differs from a
  // support's "8" though there is nothing to agree to. A null code also counts as different, but
  // the branch below deals with it first.
  const isOverriding = convention.isStsActivated() && support.StsSwitchCode && support.StsSwitchCode !== code;
  const refuse = () => onSettled(null);
  const accept = () => onSettled(applyStsSwitchCode(convention, support));
  if (code === null) {
    const update = () => updateConvention(convention, support, resume, onSettled);
    ask(updateQuestion(convention, support), resume, { [Yes]: update, [No]: refuse });
  } else if (isOverriding && !convention.conventionStsSwitchCodeUsingAccepted) {
    // The agreement is stored on the convention object, so validating that object again doesn't
    // repeat the question. A refusal stores nothing, and the question comes back next time.
    const acceptForGood = () => {
      convention.conventionStsSwitchCodeUsingAccepted = true;
      accept();
    };
    ask(overrideQuestion(convention, support), resume, { [Yes]: acceptForGood, [No]: refuse });
  } else accept();
}

/** Null where the convention must be updated before anything can be sent under it. */
function getStsSwitchCode(convention: AmcConvention, support: AmcSupportBase): string | null {
  // With STS deactivated, the codes on both sides are ignored, even if they differ.
  if (!convention.isStsActivated()) return StsSwitchCode.None;
  const code = convention.StsSwitchCode;
  // A support without a code has nothing to object, so the convention's code stands, even when it
  // is empty.
  if (!support.StsSwitchCode || support.StsSwitchCode === code) return code;
  // Reached when the support has a code that differs. The convention's prevails if it exists, the
  // support isn't a card and the attestation isn't decisive. An attestation's "8" against "4" thus
  // gives "4", while a card's "8" against "4" gives null, as does any "8" against an empty code.
  return code && !support.isVitaleCardAmcSupport() && !convention.isAttestationDecisive() ? code : null;
}

function updateConvention(
  convention: AmcConvention,
  support: AmcSupportBase,
  resume: Resume,
  onSettled: OnSettled,
): void {
  // Kept before the overwrite below, which has to precede the save because the convention itself
  // is sent.
  const formerCode = convention.StsSwitchCode;
  convention.StsSwitchCode = support.StsSwitchCode ?? StsSwitchCode.None;
  new AmcNormedTablesManager().updateConventionToDB(
    convention,
    true,
    resume((success, saved) => {
      // The rule runs again on the saved copy. Its code now normally equals the support's and is
      // validated; if the copy came back with a code that still conflicts, the result is a
      // refusal.
      if (success && saved) return onSettled(applyStsSwitchCode(saved, support));
      // Undone so that the convention in memory doesn't claim a code that wasn't saved. Left in
      // place, it would match the support and pass the next check.
      convention.StsSwitchCode = formerCode;
      onSettled(null);
    }),
  );
}

const question = (message: string, title: string) =>
  new MessageBoxInfo(escapeText(message), title, MessageBoxButtons.YesNo, MessageBoxIcon.Warning);

function overrideQuestion({ StsSwitchCode: code }: AmcConvention, support: AmcSupportBase): MessageBoxInfo {
  // The same question serves both flows, so it names what would be sent with the convention's
  // code.
  const flow = support.isSeparateManagement() ? "la DRE" : "la part complémentaire dans la FSE";
  return question(
    `Le code aiguillage STS de l'attestation (${support.StsSwitchCode}) est différent de celui de la convention (${code}).` +
      `\n\nDésirez-vous transmettre ${flow} avec le code aiguillage STS de la convention « ${code} » ?`,
    "Télétransmettre le code aiguillage STS de la convention ?",
  );
}

/**
 * Built before the update overwrites anything, so `code` is still the convention's former one. A
 * card's "8" against "4" reads "(8) diffère … (4)"; against an empty code, the message says that
 * the code is absent.
 */
function updateQuestion({ StsSwitchCode: code }: AmcConvention, support: AmcSupportBase): MessageBoxInfo {
  const source = support.isVitaleCardAmcSupport() ? "la Carte Vitale" : "l'Attestation Papier";
  const problem = code
    ? `indiqué sur ${source} (${support.StsSwitchCode}) diffère de celui indiqué dans la convention de télétransmission sélectionnée (${code}).`
    : "est absent de la convention de télétransmission.";
  return question(
    `Le code aiguillage des Services de Tarification Spécifique (STS) ${problem}` +
      `\n\nPour télétransmettre la part complémentaire, ce code doit être mis à jour dans la convention avec le code « ${support.StsSwitchCode} » indiqué sur ${source}.` +
      "\n\nDésirez-vous mettre ce code à jour ?",
    "Mise à jour de la convention ?",
  );
}
