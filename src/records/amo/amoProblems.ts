import { eAmoCodeComponentLength } from "../../codes/amo/eAmoCodeComponentLength.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import { toInteger } from "../../foundation/texts/conversions.js";
import type { Amo } from "./Amo.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** A fund without centres has the centre "0000". */
const parts = [
  { field: "RegimeCode", label: "Régime", length: RegimeCodeLength, allowsZero: false },
  { field: "CaisseCode", label: "Caisse", length: CaisseCodeLength, allowsZero: false },
  { field: "CentreCode", label: "Centre", length: CentreCodeLength, allowsZero: true },
] as const;

/** The first reason why no invoice can be addressed to the organisation, as plain text. */
export function findAddressingProblem(amo: Amo): string | null {
  const problem = findCodeProblem(amo);
  if (problem) return `${problem} dans la fiche de l'AMO « ${toProperCase(amo.Name) || "/"} ».`;
  if (!amo.isRecipientCode()) return describeMissingRecipient(amo);
  return amo.svServerCode ? null : withDetails("Le code du centre informatique de l'AMO n'a pas pu être défini.", amo);
}

export const describeMissingRecipient = (amo: Amo): string =>
  withDetails(
    amo.svRecipientCode
      ? `La valeur « ${amo.svRecipientCode} » n'est pas autorisée pour définir le code d'organisme destinataire de l'AMO.`
      : "Le code de l'organisme destinataire de l'AMO n'a pas été trouvé.",
    amo,
  );

function findCodeProblem(amo: Amo): string | null {
  for (const { field, label, length, allowsZero } of parts) {
    const code = amo[field];
    if (!code) return `Le code ${label} n'est pas indiqué`;
    if (!allowsZero && toInteger(code) === 0) return `La valeur « ${code} » du code ${label} n'est pas autorisée`;
    if (code.length !== length) return `Le code ${label} doit comporter ${length} chiffres`;
  }
  return null;
}

const withDetails = (problem: string, amo: Amo): string =>
  [
    problem,
    "",
    `- nom de l'AMO : ${amo.Name || "/"}`,
    `- code régime : ${amo.RegimeCode ?? ""}`,
    `- code caisse : ${amo.CaisseCode ?? ""}`,
    `- code centre : ${amo.CentreCode ?? ""}`,
  ].join("\n");
