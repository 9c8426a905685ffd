/*
 * Gives the French wording for a secure type: labels of several lengths, a help text, the verb of
 * a button and the name of a data source. The labels come from one table, which two lookups share:
 * one knows the delayed variant of the degraded mode, the other serves phones and accepts a
 * missing type. The verb and the data source rest on the requirements module instead, so a change
 * to those rules changes the wording too.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";
import { SecureType } from "./SecureType.js";
import { isCpsRequired, isSecureInvoicing, isVitaleCardInsertionRequired } from "./secureTypeRequirements.js";

const { None, Paper, Xmodem, SV_Degraded, SV_Vitale, Internet, SV_Visite, SV_TLA, SV_Desynchro } = SecureType;
const { SV_Sans_Vitale, HadSsiad, HorsNomenclature, SV_Mobile } = SecureType;
const enumName = "svEnums.SecureType";

/**
 * The functions below read these labels by position, so the order of the four must stay the same
 * here, in the table and in delayedLabels.
 */
type Labels = readonly [inLists: string, onButtons: string, inFull: string, onPhones: string];

/**
 * The Record type demands an entry for each secure type, so a new enum value without labels
 * doesn't compile.
 */
const labels: Readonly<Record<SecureType, Labels>> = {
  [None]: ["Aucun", "Aucun", "Aucun", "Sécurisation non définie"],
  [Paper]: ["Papier", "Papier", "Papier", "Facture Papier"],
  [Xmodem]: ["XMODEM", "XMODEM", "XMODEM", "Autre sécurisation"],
  [SV_Degraded]: ["CPS", "SV Dégradé", "SV Dégradé (CPS + feuille de soins Papier)", "SV Dégradé (CPS+Papier)"],
  [SV_Vitale]: ["CPS+Vitale", "SV Vitale", "SV Vitale (CPS + Vitale)", "SV Vitale (CPS+Vitale)"],
  [Internet]: ["Internet", "Internet", "Internet", "Autre sécurisation"],
  [SV_Visite]: ["=> TLA", "SV Visite", "SV Visite (TLA)", "SV Visite (TLA)"],
  [SV_TLA]: ["<= TLA", "SV TLA", "SV TLA", "SV TLA"],
  [SV_Desynchro]: ["Vitale", "SV Désynchro", "SV Désynchro (Vitale)", "SV Désynchro (Vitale)"],
  [SV_Sans_Vitale]: ["SV sans Vitale", "SV sans Vitale", "SV sans Vitale", "SV sans Vitale"],
  [HadSsiad]: ["HAD / SSIAD", "HAD / SSIAD", "HAD / SSIAD", "Facture HAD/SSIAD"],
  [HorsNomenclature]: ["Hors Nomenclature", "Hors Nomenclature", "Hors Nomenclature", "Autre sécurisation"],
  [SV_Mobile]: ["Mobile", "Lecteur app mobile", "Lecteur app mobile", "Lecteur app mobile"],
};

/** The degraded mode when its securing is put off. */
const delayedLabels: Labels = [
  "CPS différée",
  "SV Dégradé différé",
  "SV Dégradé (CPS différée + feuille de soins Papier)",
  labels[SV_Degraded][3],
];

/**
 * The entry for the degraded mode must follow the spread. Placed before it, the plain labels would
 * replace the function and the delayed flag would have no effect.
 */
const labelsOf = chooseBy<SecureType, Labels, [delayed?: boolean]>(enumName, {
  ...labels,
  // With delayed set, toText gives "CPS différée"; without it, "CPS". The other types have fixed
  // labels and ignore the flag.
  [SV_Degraded]: (delayed) => (delayed ? delayedLabels : labels[SV_Degraded]),
});

/**
 * Takes the plain table, since phones make no difference for delayed securing. The labels of
 * Xmodem are handed over as the fallback, whose phone text is the neutral "Autre sécurisation".
 */
const phoneLabelsOf = chooseBy<SecureType, Labels>(enumName, labels, labels[Xmodem]);

type ToText = (type: SecureType | null | undefined, delayed?: boolean) => string;

/**
 * The index picks the label for lists, so SV_Visite gives "=> TLA" here, "SV Visite" from
 * toShortText and "SV Visite (TLA)" from toLongText.
 */
export const toText: ToText = (type, delayed) => labelsOf(type, delayed)[0];
export const toShortText: ToText = (type, delayed) => labelsOf(type, delayed)[1];
export const toLongText: ToText = (type, delayed) => labelsOf(type, delayed)[2];
/**
 * A null or undefined type is turned into None first, so it reads "Sécurisation non définie" and
 * not the fallback text.
 */
export const toMobileText = (type: SecureType | null | undefined): string => phoneLabelsOf(type ?? None)[3];

/** A title and a description, on lines of their own. */
export const toHelpText = chooseBy<SecureType, string>(enumName, {
  [None]: "",
  [Paper]: "Papier\nVous éditez la facture sur une feuille de soins et vous l'envoyez par courrier postal.",
  [Xmodem]: "",
  [SV_Degraded]:
    "SV Dégradé (CPS + feuille de soins)\nVous n'avez plus accès à la carte Vitale (perte, hospitalisation etc...).",
  [SV_Vitale]: "SV Vitale (CPS + Vitale)\nVous êtes au cabinet, en présence du patient et de sa carte Vitale.",
  [Internet]: "",
  [SV_Visite]:
    "SV Visite\nVous chargez la facture dans le lecteur TLA et vous sécurisez la facture chez le patient durant votre tournée avec sa carte Vitale.",
  [SV_TLA]: "SV TLA\nVous saisissez un acte isolé sur le TLA",
  [SV_Desynchro]:
    "SV Désynchro (Vitale seule)\nVous facturez au cabinet avec la carte Vitale du patient sans votre CPS.",
  [SV_Sans_Vitale]: "",
  [HadSsiad]: "HAD / SSIAD\nVous facturez pour un HAD ou un SSIAD en papier.",
  [HorsNomenclature]: "Hors Nomenclature\nVous facturez des soins non liés à une prescription.",
  // A function and not a string, because the software name comes from the configuration. Built
  // with the table, the text would need KelmConfig to be set before this module is loaded.
  [SV_Mobile]: () => {
    const { softwareName } = globals.KelmConfig;
    return [
      "Lecteur app mobile",
      `Vous préparez la facture sur ${softwareName} et vous la sécurisez chez le patient durant votre tournée avec sa carte Vitale (similaire au mode SV Visite).`,
      "La facture préparée est automatiquement synchronisée avec votre smartphone.",
      `Vous devez être équipé d'un lecteur compatible, de votre CPS et vous devez installer l'application ${softwareName} sur votre smartphone.`,
    ].join("\n");
  },
});

/** The verb of the button that ends the invoicing. */
export const toActionVerb: ToText = (type, delayed) =>
  isVitaleCardInsertionRequired(type) || (isCpsRequired(type) && !delayed) ? "Sécuriser" : "Enregistrer";

/** What may stand in for the answer of the rights service. */
export const getADRiSubstituableAmoSupportText = (type: SecureType | null | undefined): string =>
  isSecureInvoicing(type) ? "carte Vitale" : "fiche Patient";
