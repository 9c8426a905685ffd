import type { SsvInvoiceFormatMode } from "../../codes/invoices/SsvInvoiceFormatMode.js";
import type { SsvInvoiceSecureMode } from "../../codes/secureTypes/SsvInvoiceSecureMode.js";
import type { FSVInvoiceContent } from "../../records/groups/core/FSVInvoiceContent.js";

/** The reader, under the name that the workstation's reader manager (GALSS) gives it. */
export interface ReaderInputs {
  readerResourceName: string;
}

/** Where the cards are. All three texts are empty where an invoice is secured without the professional's card. */
export interface SSVInputs extends ReaderInputs {
  cpsResourceName: string;
  /** PIN code. */
  cp: string;
}

export interface FormaterFacturesInputs extends SSVInputs {
  ssvFormatMode: SsvInvoiceFormatMode;
  ssvSecureMode: SsvInvoiceSecureMode;
  /** The invoice's groups. */
  zDonneesEntree: FSVInvoiceContent;
  /** Whose cards the user was last asked to insert, so that the next invoice needn't ask again. */
  lastRequiredCpsHpId?: string | null;
  lastRequiredVitalePatientId?: string | null;
}

export interface FormaterLotInputs extends SSVInputs {
  agreements: object;
  /** The groups that hold the FSEs and DREs of the lot. */
  zDonneesEntree: object;
}

export interface SecuriserFactureInputs extends SSVInputs {
  situationPS: unknown;
  facturationPS: unknown;
  /** The FSE or DRE that the Vitale card has signed already. */
  zDonneesEntree: object;
}

export interface MajDateLecteurInputs extends ReaderInputs {
  dateHeureLecteur: Date;
}

export interface ChargerAppliInputs extends ReaderInputs {
  group51: object;
}

/** The first three arguments of every function that uses the professional's card. */
export const cardArguments = ({ cpsResourceName, readerResourceName, cp }: SSVInputs): string[] => [
  cpsResourceName,
  readerResourceName,
  cp,
];

/** What a formatting is given before the invoice's groups. */
export const formattingArguments = (inputs: FormaterFacturesInputs): string[] => [
  ...cardArguments(inputs),
  String(inputs.ssvFormatMode),
  String(inputs.ssvSecureMode),
];
