/*
 * Works out which type of convention and which end point a row must match for a given support.
 * Single management always gives one criterion, made from the mandatory insurer's code. Separate
 * management depends on where the rights come from: the card's EDI number or what was entered by
 * hand. A support that can't be searched gets an empty list, so callers must test `isUnsearchable`
 * before they take that as free of conditions.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleManagementConventionType } from "../../../records/amc/normedFiles/AmcHelper.js";
import { AmcConventionAccessCriterion } from "../../../records/amc/support/AmcConventionAccessCriterion.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";

/** Null, like an empty list, sets no condition. */
export type AccessCriteria = AmcConventionAccessCriterion[] | null;

/**
 * `AttestationRequiredElseSingle` is left out, since it has a mode to fall back on.
 */
const leavesNoSearch = isOneOf(AmcManagementType.AttestationRequired, AmcManagementType.AttestationRequiredElseNoAmc);

/** Only an attestation could tell how the complementary is managed, so no convention can be searched. */
export const isUnsearchable = (support: AmcSupportBase): boolean => leavesNoSearch(support.getComputedManagementType());

/** The regime, caisse and centre of the mandatory insurer; empty without one. */
export const getAmoCode = (support: AmcSupportBase): string => support.getAmoSupport()?.Amo?.getAmoCode() ?? "";

export function getAccessCriteria(support: AmcSupportBase): AccessCriteria {
  if (support.isSingleManagement()) {
    return [new AmcConventionAccessCriterion(singleManagementConventionType, getAmoCode(support))];
  }
  // The table is declared further down, which works because this runs only once the module has
  // loaded.
  if (support.isSeparateManagement()) return separateManagementCriteria(support.RightsSupportType, support);
  if (isUnsearchable(support)) return [];
  // Reached when the management is neither single, separate nor waiting for an attestation.
  throw new InvalidOperationException(
    "Le mode de gestion unique ou séparée du support AMC n'est pas clairement défini.",
  );
}

const fromEdiNumber = (support: AmcSupportBase) => support.getVitaleEdiConventionAccessCriterions();

/**
 * Either field is enough to make a criterion, with the other left empty: type "MU" alone gives
 * "MU" and "". With neither, null lifts the condition.
 */
const asEntered = ({ ConventionType, SecondaryEndPoint }: AmcSupportBase) =>
  ConventionType || SecondaryEndPoint
    ? [new AmcConventionAccessCriterion(ConventionType ?? "", SecondaryEndPoint ?? "")]
    : null;

/**
 * Card and ADRi share the EDI number; a certificate and the patient's file share the entered
 * fields. Other kinds of support have no entry.
 */
const separateManagementCriteria = chooseBy<RightsSupportType, AccessCriteria, [AmcSupportBase]>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: fromEdiNumber,
    [RightsSupportType.VitaleADRi]: fromEdiNumber,
    [RightsSupportType.OrganizationCertificate]: asEntered,
    [RightsSupportType.PatientFile]: asEntered,
  },
);
