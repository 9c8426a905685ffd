/*
 * Builds the French texts that accompany a call to the ADRi rights service, and derives the
 * purpose of a call from the invoice wizard's mode. A waiting message joins a first part, chosen
 * by the call type, to a sentence chosen by the usage; a title combines the level and the usage in
 * plain text. Service names and the feature level are read from `globals.KelmConfig` each time a
 * text is built, so the configuration must be filled by then.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import { globals } from "../../shared.js";
import { InvoiceStepMode } from "../prescriptions/InvoiceStepMode.js";
import { eADRiCallType } from "./eADRiCallType.js";
import { eADRiCallUsage } from "./eADRiCallUsage.js";
import { eADRiFeatureLevelHelper } from "./eADRiFeatureLevel.js";

interface CallContext {
  readonly type: eADRiCallType;
  readonly usage: eADRiCallUsage;
}

/**
 * User and Systematic are absent because their sentences give no reason. None and Canceled have no
 * entry either, and asking for them throws.
 */
const reasonOf = chooseBy<eADRiCallType, string>("svEnums.eADRiCallType", {
  [eADRiCallType.ReferenceDateChange]: "date de référence modifiée",
  [eADRiCallType.InvoiceWithAmoSupportFromADRi]: () =>
    `prescription saisie avec ${globals.KelmConfig.adriServiceNameWithArticle}`,
  // The arrow is needed: `serviceName` is a constant declared further down, and calling it while
  // this table is built would throw.
  [eADRiCallType.InvoiceWithObsoleteAmoSupportFromADRi]: () => `données ${serviceName()} périmées`,
  [eADRiCallType.InvoiceInDegradedMode]: "prescription saisie en mode avec SV Dégradé",
  [eADRiCallType.TargetedVitaleMissing]: "données Vitale absentes",
  [eADRiCallType.TargetedVitaleAmoObsolete]: "données Vitale AMO périmées",
  [eADRiCallType.TargetedVitaleAmoBeneficiaryObsolete]: "données Vitale AMO bénéficiaire périmées",
  [eADRiCallType.TargetedVitaleMutualObsolete]: "mutuelle en Vitale périmée",
  [eADRiCallType.TargetedVitaleAmcObsolete]: "amc en Vitale périmée",
  [eADRiCallType.TargetedVitaleAld]: "bénéficiaire de l'ALD en carte Vitale",
  [eADRiCallType.TargetedVitaleCmuC]: "bénéficiaire de la CMU-C en carte Vitale",
  [eADRiCallType.TargetedVitaleTpiACS]: "bénéficiaire du TPi-ACS en carte Vitale",
});

/**
 * InvoiceWithObsoleteAmoSupportFromADRi stays out: its stale data come from the service, so
 * updating the card is no remedy.
 */
const isCardObsolete = isOneOf(
  eADRiCallType.TargetedVitaleAmoObsolete,
  eADRiCallType.TargetedVitaleAmoBeneficiaryObsolete,
  eADRiCallType.TargetedVitaleMutualObsolete,
  eADRiCallType.TargetedVitaleAmcObsolete,
);

/**
 * Infinitives, because each one follows "pour" in both titles and messages.
 */
const purposeOf = chooseBy("svEnums.eADRiCallUsage", {
  [eADRiCallUsage.PatientRightsConsulting]: "vérifier les droits",
  [eADRiCallUsage.PatientCompleting]: "compléter la fiche Patient",
  [eADRiCallUsage.PrescriptionEditing]: "saisir une prescription",
  [eADRiCallUsage.Invoicing]: "établir une facture",
});

/** "du service ADR". */
const serviceName = () => globals.KelmConfig.adriServiceNameWithPreposition;

const levelName = () =>
  eADRiFeatureLevelHelper.toADRiFeatureLevelName(globals.KelmConfig.invoicingParams?.ADRiFeatureLevel);

/** Who calls, and why, as rich text. */
function getTypeWaitingMessageHtml(type: eADRiCallType): string {
  // Returns before the level is read, so a user's call does not depend on the configured level.
  if (type === eADRiCallType.User) return `Appel ${serviceName()}...<br/>`;
  const level = levelName();
  if (type === eADRiCallType.Systematic) return `Appel <strong>systématique</strong> ${serviceName()}...<br/>`;
  const advice = isCardObsolete(type) ? "Le patient doit mettre à jour sa carte Vitale.<br/>" : "";
  // At level TargetedCall, TargetedVitaleAmoObsolete reads "Appel ciblé du service ADR, données
  // Vitale AMO périmées...", then the advice on its own line. Every branch ends with a line break,
  // so a caller can append directly.
  return `Appel <strong>${level}</strong> ${serviceName()}, <strong>${reasonOf(type)}</strong>...<br/>${advice}`;
}

export const eADRiCallHelper = {
  toUsage: chooseBy<InvoiceStepMode, eADRiCallUsage>("KelmEnums.InvoiceStepMode", {
    [InvoiceStepMode.CreatingPrescription]: eADRiCallUsage.PrescriptionEditing,
    [InvoiceStepMode.CreatingPrescriptionWithValidation]: eADRiCallUsage.PrescriptionEditing,
    [InvoiceStepMode.InvoicingExistingPrescription]: eADRiCallUsage.Invoicing,
    [InvoiceStepMode.InvoicingNewPrescription]: eADRiCallUsage.Invoicing,
  }),

  getTypeWaitingMessageHtml,

  getUsageTitle(usage: eADRiCallUsage, type: eADRiCallType): string {
    // The space belongs to the level, so leaving the level out does not double it.
    const level = type === eADRiCallType.User ? "" : ` ${levelName()}`;
    return `Appel${level} ${serviceName()} pour ${purposeOf(usage)}`;
  },

  getWaitingMessageHtml({ type, usage }: CallContext): string {
    // The name opens a sentence here: "le service ADR" becomes "Le service ADR".
    const service = firstCharUp(globals.KelmConfig.adriServiceNameWithArticle);
    return `${getTypeWaitingMessageHtml(type)}${service} est appelé pour ${purposeOf(usage)}.`;
  },
};
