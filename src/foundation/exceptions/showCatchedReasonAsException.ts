import { NotImplementedException } from "./NotImplementedException.js";
import { showError } from "./showError.js";

/**
 * The end of a promise chain: shows why it was rejected, and settles once the user has read it. On a phone
 * the display throws the error again, so there the promise is rejected with it.
 */
export const showCatchedReasonAsException = (reason: unknown): Promise<void> =>
  new Promise((resolve) => showError(reason instanceof Error ? reason : toException(reason), resolve));

const toException = (reason: unknown) =>
  new NotImplementedException(
    `Le traitement de la raison du rejet ${describe(reason)} du Promise n'est pas implémenté.`,
  );

function describe(reason: unknown): string {
  if (typeof reason === "string") return `de valeur « "${reason}" »`;
  const isType = typeof reason === "function" || (typeof reason === "object" && reason && !(reason instanceof Date));
  return isType ? `de type « ${reason.constructor.name} »` : `de valeur « ${reason} »`;
}
