import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { firstCharDown, firstCharUp } from "../../foundation/texts/casing.js";
import { globals } from "../../shared.js";
import type { InvoicingFlowType } from "../invoices/InvoicingFlowType.js";
import type { SecureType } from "../secureTypes/SecureType.js";
import { isFseWithVitale } from "../secureTypes/secureTypeRequirements.js";

/** The document that proves the mandatory rights: the codes of the invoice's field, and two of the engine's own. */
export enum AmoRightsDocumentType {
  None = -1,
  NoPiece = 0,
  RightsAttestation = 1,
  SocialInsuranceCard = 2,
  VitaleCard = 4,
  /** The answer of the rights service; the invoice gets the code that it names. */
  VitaleADRi = 32,
}

const { None, NoPiece, RightsAttestation, SocialInsuranceCard, VitaleCard, VitaleADRi } = AmoRightsDocumentType;

type DocumentType = AmoRightsDocumentType | null | undefined;

interface RightsHolder {
  readonly SecureType: SecureType | null;
  readonly AmoSupport?: { readonly AmoRightsDocumentType: DocumentType } | null;
  isAmoSupportFromADRiUsable(): boolean;
}

interface Prescription extends RightsHolder {
  readonly FlowType?: undefined;
}

/** Unlike a prescription, it may have no mandatory part. */
interface Invoice extends RightsHolder {
  readonly FlowType: InvoicingFlowType;
  isAmoFlow(): boolean;
}

type Labels = readonly [text: string, shortText: string, article: string];

const labelsOf = chooseBy<AmoRightsDocumentType, Labels>("svEnums.AmoRightsDocumentType", {
  [None]: ["Aucun choix", "Aucun choix", "Le "],
  [NoPiece]: ["L'assuré n'a présenté aucune pièce justificative", "Aucune pièce présentée", "Le "],
  [RightsAttestation]: [
    "Bulletin de salaire, attestation de droits, prise en charge pour l’AME, attestation de bénéficiaire CMU-C, etc...",
    "Attestation de droits",
    "L'",
  ],
  [SocialInsuranceCard]: [
    "Carte d'assuré social ou consultation du fichier patient par télématique",
    "Carte d'assuré social",
    "La ",
  ],
  [VitaleCard]: ["Carte Vitale", "Carte Vitale", "La "],
  [VitaleADRi]: () => {
    const service = firstCharUp(globals.KelmConfig.adriServiceName);
    return [service, service, "Le "];
  },
});

const hasNoDocument = isOneOf(None, NoPiece);

const toText = (type: DocumentType): string => labelsOf(type)[0];

/** The article introduces the document in a sentence, or the patient where there is none. */
function toShortText(type: DocumentType, withArticle = false, isArticleInLowerCase = false): string {
  const [, shortText, article] = labelsOf(type);
  if (!withArticle) return shortText;
  const noun = hasNoDocument(type) ? "patient" : firstCharDown(shortText);
  return noun && (isArticleInLowerCase ? firstCharDown(article) : article) + noun;
}

const getNoAmoRightsDocumentTypeShortText = (): string => "/";

export const AmoRightsDocumentTypeHelper = {
  toText,
  toShortText,
  getNoAmoRightsDocumentTypeShortText,

  /** The Vitale card proves the rights of an invoice that is secured with it, unless the rights service answered. */
  getAmoRightsSupportTypeShortText(holder: Prescription | Invoice): string {
    const isByCard =
      !holder.isAmoSupportFromADRiUsable() && holder.SecureType !== null && isFseWithVitale(holder.SecureType);
    const type = isByCard ? VitaleCard : holder.AmoSupport?.AmoRightsDocumentType;
    const hasAmoFlow = holder.FlowType === undefined || holder.isAmoFlow();
    return hasAmoFlow && type != null && type !== None ? toShortText(type) : getNoAmoRightsDocumentTypeShortText();
  },

  toTextValuePairArray: () => [
    new ValueTextTuple<AmoRightsDocumentType>(None, "Veuillez faire un choix"),
    ...toChoices([NoPiece, RightsAttestation, SocialInsuranceCard, VitaleCard], (type) => `${type} - ${toText(type)}`),
  ],

  isVitaleSourceAmoSupport: isOneOf(VitaleCard, VitaleADRi),
};
