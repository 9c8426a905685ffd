import type { Hp } from "../../records/people/professionals/Hp.js";

/** What the record held when its form opened. */
export type OpeningValues = Readonly<
  Pick<Hp, "LastName" | "FirstName" | "InvoicingNumber" | "NationalIdentificationNumber" | "Signature"> & {
    mailboxId: string | null;
  }
>;

const mailboxIdOf = (hp: Hp) => hp.BalSvHps?.[0]?.BalSvId ?? null;

export function openingValuesOf(hp: Hp): OpeningValues {
  const { LastName, FirstName, InvoicingNumber, NationalIdentificationNumber, Signature } = hp;
  return { LastName, FirstName, InvoicingNumber, NationalIdentificationNumber, Signature, mailboxId: mailboxIdOf(hp) };
}

const comparable = (name: string | null) => (name ?? "").trim().toUpperCase();

/** A card writes names in capitals, which makes no other person. */
export const isPersonChanged = (hp: Hp, opening: OpeningValues): boolean =>
  comparable(hp.LastName) !== comparable(opening.LastName) ||
  comparable(hp.FirstName) !== comparable(opening.FirstName);

export const isSignatureChanged = (hp: Hp, opening: OpeningValues): boolean =>
  (hp.Signature || null) !== (opening.Signature || null);

/** Taking a first mailbox, or giving one up, is no change of mailbox. */
export function isMailboxChanged(hp: Hp, formerId: string | null): boolean {
  return formerId !== null && hp.BalSvHps?.length > 0 && mailboxIdOf(hp) !== formerId;
}
