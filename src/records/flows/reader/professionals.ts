import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Group65 } from "../../groups/reader/Group65.js";
import type { PresenceCallback } from "./presence.js";
import { strong } from "./strong.js";
import type { Tla } from "./Tla.js";

/** Who signs an invoice. */
interface Signatory {
  SignatoryHpInitials: string | null;
  SignatoryHpInvoicingNumber: string;
}

/** A reader only takes the invoices of professionals who have registered their CPS card in it, once. */
export function checkInvoicingNumberContextPresence(
  this: Tla,
  invoices: readonly Signatory[],
  comparesFseHeader: boolean,
  callback: PresenceCallback,
): void {
  this.checkPresence(comparesFseHeader, (problem, reader) => {
    if (problem || !reader) callback(problem, null);
    else callback(findRegistrationProblem(this, reader, invoices), reader);
  });
}

function findRegistrationProblem(tla: Tla, reader: Group65, invoices: readonly Signatory[]): MessageBoxInfo | null {
  const signatories = orderBy(
    distinct(invoices, (hp) => `${hp.SignatoryHpInvoicingNumber} ${hp.SignatoryHpInitials}`),
    (hp) => hp.SignatoryHpInitials,
  );
  const countOf = (hp: Signatory) =>
    (reader.G66 ?? []).filter((situation) => situation.getInvoicingNumber() === hp.SignatoryHpInvoicingNumber).length;

  const missing = signatories.filter((hp) => countOf(hp) === 0);
  if (missing.length > 1) return severalMissing(tla, missing);
  if (missing[0]) return oneMissing(tla, missing[0]);
  const repeated = signatories.find((hp) => countOf(hp) > 1);
  return repeated ? inconsistentMemory(tla, repeated, countOf(repeated)) : null;
}

function severalMissing(tla: Tla, missing: readonly Signatory[]): MessageBoxInfo {
  const lines = missing.map((hp) => escapeText(`- ${hp.SignatoryHpInvoicingNumber} (${hp.SignatoryHpInitials ?? ""})`));
  const message = `Les CPS ayant les n° de facturation ci-après n'ont pas été enregistrées dans le TLA « ${strong(tla.Name)} » :
${lines.join("\n")}

1) Veuillez déconnecter le TLA « ${strong(tla.Name)} »

2) Pour chaque n° de facturation indiqué ci-avant :
- Insérez la CPS ayant le n° de facturation
- Tapez son code porteur et validez
- Sélectionnez et enregistrez le n° de facturation

3) Enfin, reconnectez le TLA et recommencez l'opération souhaitée`;
  return new MessageBoxInfo(message, "Cartes PS non enregistrées dans le TLA");
}

function oneMissing(tla: Tla, hp: Signatory): MessageBoxInfo {
  const [name, number, initials] = [tla.Name, hp.SignatoryHpInvoicingNumber, hp.SignatoryHpInitials].map(strong);
  const message = `Le n° de facturation « ${number} » de la CPS de « ${initials} » n'a pas été enregistré dans le TLA « ${name} ».

- Veuillez déconnecter le TLA « ${name} »
- Insérez la CPS de « ${initials} » ayant le n° de facturation « ${number} »
- Tapez son code porteur et validez
- Sélectionnez et enregistrez le n° de facturation « ${number} »
- Enfin, reconnectez le TLA et recommencez l'opération souhaitée`;
  return new MessageBoxInfo(message, "Carte PS non enregistrée dans le TLA");
}

function inconsistentMemory(tla: Tla, hp: Signatory, count: number): MessageBoxInfo {
  const message = `Le TLA « ${strong(tla.Name)} » contient <strong>${count} fois</strong> le n° de facturation « ${strong(hp.SignatoryHpInvoicingNumber)} » de « ${strong(hp.SignatoryHpInitials)} » dans sa mémoire.

Cette situation est anormale.

Veuillez contacter l'assistance pour réinitialiser la mémoire de ce TLA.`;
  return new MessageBoxInfo(message, "Mémoire du TLA incohérente");
}
