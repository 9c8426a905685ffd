/*
 * Holds the codes of the mandatory regimes with their French labels, and the rules that apply to
 * only some of them. Labels come from one table through `toText`, which serves the choices of a
 * list as well as the warning text. The warning method builds its sentences, shows them in a
 * message box and reduces the user's answer to one boolean for the callback. Nothing here keeps
 * state, and the helper's functions don't use `this`, so they can be destructured or passed on by
 * themselves.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";

/** A mandatory regime, as the first two digits of an organisation's code. */
export const RegimeCode = {
  None: "",
  InvalidCode: "00",
  General: "01",
  Agricole: "02",
  Ampi: "03",
  Sncf: "04",
  Ratp: "05",
  Enim: "06",
  Mines: "07",
  Cnmss: "08",
  Bdf: "09",
  Crpcen: "10",
  Ccip: "12",
  Fan: "14",
  Csss: "15",
  PortBordeaux: "16",
  Cfe: "17",
  Cavimac: "90",
  Mgen: "91",
  Mgptt: "92",
  Mgp: "93",
  Mfp: "94",
  Mnh: "95",
  Mnam: "96",
  Autres: "99",
} as const;

/**
 * The union of the values above. The helper's functions take a plain string instead, so a code
 * outside this list is accepted as well.
 */
export type RegimeCode = (typeof RegimeCode)[keyof typeof RegimeCode];

/**
 * The closing null is the answer for a code without an entry, such as InvalidCode, and leaves the
 * wording of such codes to `toText`.
 */
const labelOf = chooseBy<string, string | null>(
  "svEnums.RegimeCode",
  {
    [RegimeCode.None]: "Aucun",
    [RegimeCode.General]: "Régime général - CPAM",
    [RegimeCode.Agricole]: "Régime Agricole - MSA, GAMEX",
    [RegimeCode.Ampi]: "Régime AMPI",
    [RegimeCode.Sncf]: "Régime SNCF",
    [RegimeCode.Ratp]: "Régime RATP",
    [RegimeCode.Enim]: "Régime ENIM",
    [RegimeCode.Mines]: "Régime des Mines",
    [RegimeCode.Cnmss]: "Régime Caisse Nationale Militaire de Sécurité Sociale (CNMSS)",
    [RegimeCode.Bdf]: "Régime Banque De France (BDF)",
    [RegimeCode.Crpcen]: "Régime CRPCEN",
    [RegimeCode.Ccip]: "Régime Chambre de Commerce et d'Industrie de Paris (CCIP)",
    [RegimeCode.Fan]: "Fonds de sécurité sociale de l'Assemblée Nationale",
    [RegimeCode.Csss]: "Caisses autonomes de Sécurité Sociale du Sénat",
    [RegimeCode.PortBordeaux]:
      "Régime Caisse de Prévoyance du personnel titulaire de Port Autonome de Bordeaux (CPPAB)",
    [RegimeCode.Cfe]: "Régime Caisse des Français de l'Etranger (CFE)",
    [RegimeCode.Cavimac]: "Régime CAVIMAC",
    [RegimeCode.Mgen]: "Régime MGEN",
    [RegimeCode.Mgptt]: "Régime Mutuelle Général des PTT (MGPTT)",
    [RegimeCode.Mgp]: "Régime Mutuelle Général de la Police (MGP)",
    [RegimeCode.Mfp]: "Régime Mutuelle de la Fonction Public (MFP)",
    [RegimeCode.Mnh]: "Régime Mutuelle Nationale des Hospitalier (MNH)",
    [RegimeCode.Mnam]: "Régime Mutuelle Nationale Acation Marine (MNAM)",
    [RegimeCode.Autres]: "Régime Autres Mutuelles",
  },
  null,
);

/**
 * Only a missing label is replaced: "01" gives "Régime général - CPAM", while "11" gives "Régime
 * 11". The empty code has a label of its own, "Aucun".
 */
const toText = (code: string): string => labelOf(code) ?? `Régime ${code}`;

export const RegimeCodeHelper = {
  toText,

  // The choices include None and InvalidCode, the latter shown as "Régime 00".
  toTextValuePairArray: () => toChoices(getValues(RegimeCode), toText),

  /** The regimes that the general one has taken over. */
  isRegimeNoStillExisting: isOneOf<string>(RegimeCode.Bdf, RegimeCode.Ccip),

  /** Warns that a dissolved regime can't be invoiced. The callback learns whether the user goes on nevertheless. */
  showNoStillExistenceRegimeMessage(
    code: string,
    isFromVitale: boolean,
    isAskingToContinue: boolean,
    callback: (goesOn: boolean) => void,
  ): void {
    // The code isn't tested here: whatever regime is given is declared dissolved, so
    // `isRegimeNoStillExisting` has to be asked first.
    const advice = isFromVitale
      ? "Veuillez inviter le patient à mettre à jour sa carte Vitale."
      : "Veuillez corriger la fiche Patient.";
    // Three sentences, or four when the user may go on; the question has to match the Yes and No
    // buttons chosen below.
    const sentences = [
      `Le régime « ${code.padStart(2, "0")} - ${toText(code)} » n'existe plus.`,
      "Vous ne pouvez pas établir de factures pour ce régime.",
      advice,
      ...(isAskingToContinue ? ["Désirez-vous continuer ?"] : []),
    ];
    // The order of the operands in the callback matters: a box with only an OK button never
    // reaches `isYes`, which would throw on that answer. Its callback therefore gets false.
    showAndCallback(
      sentences.join("\n\n"),
      "Régime dissous",
      isAskingToContinue ? MessageBoxButtons.YesNo : MessageBoxButtons.Ok,
      MessageBoxIcon.Warning,
      (answer) => callback(isAskingToContinue && isYes(answer)),
    );
  },

  /** The regimes without a rule that tells a patient's organisation and centre. */
  isNoDisposingRulesToDefineCaisseAndCentre: isOneOf<string>(RegimeCode.Ampi, RegimeCode.Autres),
};

/**
 * Accepts only the two answers of a Yes/No box. Any other result throws instead of silently
 * counting as a refusal.
 */
function isYes(answer: DialogResult): boolean {
  if (answer === DialogResult.Yes) return true;
  if (answer === DialogResult.No) return false;
  throw new InvalidEnumException("KelmEnums.DialogResult", answer);
}
