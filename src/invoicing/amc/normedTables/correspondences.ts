import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { AmcCorrespondence } from "../../../records/amc/normedFiles/AmcCorrespondence.js";
import { mutnumLength } from "../../../records/amc/normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { getFormattedAmoCode } from "../../../records/amo/AmoHelper.js";
import { getAmoCode } from "./accessCriteria.js";
import type { NormedTables } from "./NormedTables.js";

const mutnumOf = (support: AmcSupportBase): string => support.getOriginalMutnum() ?? "";

/** In single management a card may only hold a mutual number, whose AMC number depends on the mandatory insurer. */
export const isCorrespondenceRequired = (support: AmcSupportBase): boolean =>
  support.isSingleManagement() && !support.AmcCode;

/** Rows that all give the same AMC count as one. */
export function findCorrespondences(tables: NormedTables, support: AmcSupportBase): AmcCorrespondence[] {
  const [mutnum, amoCode] = [mutnumOf(support), getAmoCode(support)];
  const rows = tables.correspondences.filter((row) => row.isLikeMutnumAndAmoCode(mutnum, amoCode));
  return rows.every((row) => row.AmcCode === rows[0]?.AmcCode) ? rows.slice(0, 1) : rows;
}

/** Plain text. */
export function describeSeveralCorrespondences(tables: NormedTables, support: AmcSupportBase): string {
  return [
    `La recherche de l'AMC associée au numéro de mutuelle « ${mutnumOf(support)} » ` +
      `pour l'organisme obligatoire « ${getFormattedAmoCode(getAmoCode(support))} » ` +
      `donne ${findCorrespondences(tables, support).length} résultats au lieu de un ou aucun.`,
    "La table de correspondances est invalide.",
    "Il n'est pas possible de déterminer la convention applicable pour cette mutuelle.",
    "Veuillez vérifier la table des correspondances.",
  ].join("\n\n");
}

/** The AMC number that is searched for, as wide as a mutual number at least; empty where none is known. */
export function getSearchedAmcCode(tables: NormedTables, support: AmcSupportBase): string {
  const isByMutnum = isCorrespondenceRequired(support) && mutnumOf(support);
  const code = isByMutnum ? findCorrespondingAmcCode(tables, support) : support.AmcCode;
  return code ? code.padStart(mutnumLength, "0") : "";
}

function findCorrespondingAmcCode(tables: NormedTables, support: AmcSupportBase): string | null {
  const [row, other] = findCorrespondences(tables, support);
  if (other) throw new InvalidOperationException(describeSeveralCorrespondences(tables, support));
  return row?.AmcCode ?? null;
}
