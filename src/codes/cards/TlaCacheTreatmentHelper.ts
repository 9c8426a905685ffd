/*
 * Decides what the user can do with each row of the portable reader's unloading list, and how the
 * row behaves. One table gives every treatment its text and flags; a second one gives the choices
 * that a row offers, starting from its current treatment. Where that isn't enough, the choices
 * also depend on the type of the item, on how many patients match, on the signatory and on the
 * logged user. The choices are worked out again at each call, so they follow a change of treatment
 * or user.
 */
import { type Cases, chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { engine, globals } from "../../shared.js";
import { UserType } from "../products/UserType.js";
import { TlaCacheTreatment } from "./TlaCacheTreatment.js";
import { TlaUnloadingListItemType } from "./TlaUnloadingListItemType.js";

const { Undefined, Delete, Create, Update, Attach, Import, ImpossibleCodification } = TlaCacheTreatment;
const { DependOnBeneficiaryTreatment, Doublon, AlreadyImported, ImportImpossibleCodification } = TlaCacheTreatment;
const { SecureDegraded, SecureDegradedDesynchro, ToReloadInTla, ReloadInTla, CancelInvoice } = TlaCacheTreatment;
const { FinalizeSecurity, ErrorDuringTranslate, B2IsCorrupt } = TlaCacheTreatment;
const enumName = "KelmEnums.TlaCacheTreatment";

type Treatment = TlaCacheTreatment | null | undefined;

/** A row of the unloading list, as far as its choices depend on it. */
interface TlaUnloadedItem {
  /**
   * Selects the list of choices, so choosing another treatment can change what the row offers
   * next.
   */
  readonly treatment: TlaCacheTreatment;
  getType(): TlaUnloadingListItemType;
  /** Several stored patients match. Invoices can't tell. */
  isMultiplePatient(): boolean;
  /** Of an FSE made on the reader: what it offers beside the deletion. */
  getTreatmentAssociatedToDelete?(): readonly TlaCacheTreatment[];
  /** Of an invoice: who signs it. */
  readonly signatoryHpId?: string | null;
}

/**
 * Only checked rows are carried out. The user can neither check nor change a locked row, which follows another
 * one. Some treatments secure the invoice.
 */
interface Traits {
  readonly text: string;
  /**
   * Whether a row with this treatment counts as checked. States that leave nothing to carry out,
   * such as Doublon, are unchecked.
   */
  readonly checked: boolean;
  /**
   * Present only when true; `isLocked` turns its absence into false.
   */
  readonly locked?: true;
  readonly securing?: true;
}

/**
 * Every member of TlaCacheTreatment has its entry here, and a new one needs one too. Undefined and
 * DependOnBeneficiaryTreatment share the text "À sélectionner", so a text doesn't identify a
 * treatment.
 */
const traits: Cases<TlaCacheTreatment, Traits> = {
  [Undefined]: { text: "À sélectionner", checked: true },
  [Delete]: { text: "Supprimer", checked: true },
  [Create]: { text: "Création", checked: true },
  [Update]: { text: "Mettre à jour", checked: true },
  [Attach]: { text: "Attacher un patient", checked: true },
  [Import]: { text: "Importer", checked: true },
  [ImpossibleCodification]: { text: "Organisme destinataire de l'AMO non trouvé", checked: false },
  [DependOnBeneficiaryTreatment]: { text: "À sélectionner", checked: false, locked: true },
  [Doublon]: { text: "Doublon", checked: false },
  [AlreadyImported]: { text: "Déjà importée", checked: true },
  [ImportImpossibleCodification]: { text: "Traitement manuel", checked: true },
  [SecureDegraded]: { text: "Basculer en dégradé", checked: true, securing: true },
  [ToReloadInTla]: { text: "À recharger dans le TLA ultérieurement", checked: true },
  [CancelInvoice]: { text: "Annuler la facture", checked: true },
  [SecureDegradedDesynchro]: { text: "Basculer en dégradé (sécurisation différé)", checked: true, securing: true },
  [ReloadInTla]: { text: "Recharger dans le TLA", checked: true },
  [FinalizeSecurity]: { text: "Finaliser la sécurisation", checked: true, securing: true },
  [ErrorDuringTranslate]: { text: "Erreur lors de la traduction de la FSE TLA", checked: false },
  [B2IsCorrupt]: { text: "FSE TLA déchargée corrompue", checked: false },
};
/**
 * Both lookups read the same table and differ only in the enum name that they are given.
 */
const traitsOf = chooseBy(enumName, traits);
const traitsToSecure = chooseBy("TlaCacheTreatment", traits);

const toText = (treatment: Treatment): string => traitsOf(treatment).text;

/** Reloading an unloaded invoice into the reader is switched off. */
const isReloadingInTlaFeatureActivated = (): boolean => false;

/**
 * The engine is reached when the function is called and not while this module loads.
 */
const isDelayedDegradedSecureTypeFeatureActivated = (signatoryHpId: string | null | undefined): boolean =>
  engine.SecureTypeHelper.isDelayedDegradedSecureTypeFeatureActivated(signatoryHpId);

/**
 * Reads the logged user's type at each call, so nothing has to be refreshed when it changes.
 */
const isInvoiceCancelationAllowed = (): boolean => globals.KelmConfig.logedUserType !== UserType.TarvoTempsLibre;

/** What can be done with data that no treatment was chosen for. */
function openTreatments(item: TlaUnloadedItem): TlaCacheTreatment[] {
  // With one matching patient or none, the row may also create a patient.
  if (!item.isMultiplePatient()) return [Attach, Create, Delete];
  // Several matches rule out Create. An FSE can still be deleted then, while other items can only
  // be attached.
  return item.getType() === TlaUnloadingListItemType.FseTla ? [Attach, Delete] : [Attach];
}

/**
 * Differs from `openTreatments` in one case: a beneficiary with several matching patients can be
 * deleted once a treatment is chosen.
 */
const treatmentsOfPatientData = (item: TlaUnloadedItem): TlaCacheTreatment[] =>
  item.isMultiplePatient() ? [Attach, Delete] : [Attach, Create, Delete];

/**
 * For rows that are set to Delete: what the user can change them to, with Delete itself among the
 * choices where it applies.
 */
function treatmentsBesideDelete(item: TlaUnloadedItem): TlaCacheTreatment[] {
  switch (item.getType()) {
    case TlaUnloadingListItemType.FseTla:
      // A row without the optional method offers the deletion alone. With [Import] from the
      // method, the result is [Delete, Import].
      return [Delete, ...(item.getTreatmentAssociatedToDelete?.() ?? [])];
    case TlaUnloadingListItemType.TlaBeneficiary:
      return openTreatments(item);
    default:
      return [];
  }
}

/**
 * The order here is the order on the screen. The two securing choices stand together at the top,
 * and a feature that is off simply leaves its entry out.
 */
const treatmentsOfInvoice = ({ signatoryHpId }: TlaUnloadedItem): TlaCacheTreatment[] => [
  SecureDegraded,
  ...(isDelayedDegradedSecureTypeFeatureActivated(signatoryHpId) ? [SecureDegradedDesynchro] : []),
  ...(isReloadingInTlaFeatureActivated() ? [ReloadInTla] : []),
  ToReloadInTla,
  ...(isInvoiceCancelationAllowed() ? [CancelInvoice] : []),
];

/** By the current treatment of the row. */
const treatmentsOffered = chooseBy<TlaCacheTreatment, readonly TlaCacheTreatment[], [item: TlaUnloadedItem]>(enumName, {
  // The current treatment comes first, so that it can be shown as selected. The lists written here
  // for the other treatments leave Undefined out: once a choice is made, they don't offer to take
  // it back.
  [Undefined]: (item) => [Undefined, ...openTreatments(item)],
  [Delete]: treatmentsBesideDelete,
  [Create]: treatmentsOfPatientData,
  [Attach]: treatmentsOfPatientData,
  [Update]: [Update],
  [Import]: [Delete, Import],
  [ImpossibleCodification]: [ImportImpossibleCodification, Delete, ImpossibleCodification],
  [ImportImpossibleCodification]: [ImportImpossibleCodification, Delete],
  [ErrorDuringTranslate]: [Delete, ErrorDuringTranslate],
  [B2IsCorrupt]: [Delete, B2IsCorrupt],
  [Doublon]: [Delete, Doublon],
  [AlreadyImported]: [AlreadyImported],
  [DependOnBeneficiaryTreatment]: [DependOnBeneficiaryTreatment],
  [SecureDegraded]: treatmentsOfInvoice,
  [SecureDegradedDesynchro]: treatmentsOfInvoice,
  [ReloadInTla]: treatmentsOfInvoice,
  [ToReloadInTla]: treatmentsOfInvoice,
  [CancelInvoice]: treatmentsOfInvoice,
  [FinalizeSecurity]: [FinalizeSecurity],
});

/**
 * `dataSource` passes the offered treatments through a Set, which keeps the first of any
 * duplicates and their order. This matters because a row's own `getTreatmentAssociatedToDelete`
 * could name Delete again.
 */
export const TlaCacheTreatmentHelper = {
  toText,

  /** The treatments that a row offers, each once. */
  dataSource: (item: TlaUnloadedItem) => toChoices([...new Set(treatmentsOffered(item.treatment, item))], toText),

  isLocked: (treatment: Treatment): boolean => traitsOf(treatment).locked === true,
  isChecked: (treatment: Treatment): boolean => traitsOf(treatment).checked,
  // Takes a treatment or a whole row. The type of null is "object" as well, hence the optional
  // access to its treatment. A row with SecureDegraded and the bare value SecureDegraded both give
  // true; Import has no securing flag and gives false.
  isSecurityNeeded: (treatment: Treatment | Pick<TlaUnloadedItem, "treatment">): boolean =>
    traitsToSecure(typeof treatment === "object" ? treatment?.treatment : treatment).securing === true,

  isReloadingInTlaFeatureActivated,
  isDelayedDegradedSecureTypeFeatureActivated,
  isInvoiceCancelationAllowed,
};
