import type { eADRiCallType } from "../../codes/cards/eADRiCallType.js";
import type { eADRiCallUsage } from "../../codes/cards/eADRiCallUsage.js";
import type { eSuccess } from "../../codes/runtime/eSuccess.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { ADRiQueryResult } from "../../records/vitale/frame/ADRiQueryResult.js";
import type { VitaleADRi } from "../../records/vitale/insured/VitaleADRi.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";

export interface ADRiCallContext {
  type: eADRiCallType;
  usage: eADRiCallUsage;
}

/** `Ignored`: the user goes on without the service. `Stopped`: the Vitale card is in opposition. */
export type ADRiRequestCallback = (status: eSuccess, answer?: ADRiQueryResult | null) => void;

/** The client of the rights service (ADRi), which a page may bring. It shows its own messages and calls back once. */
export interface TlsiApiManager {
  ADRi_RequestForInvoice(invoice: Invoice, context: ADRiCallContext, callback: ADRiRequestCallback): void;

  ADRi_RequestForPrescriptionEditing(
    prescription: Prescription,
    context: ADRiCallContext,
    callback: ADRiRequestCallback,
  ): void;

  /** Whether the card and the answer name the same fund. With `ignore` the answer isn't to be applied. */
  ADRi_checkVitaleAndADRiAmoCodeCompatibility(
    ignoreADRiDatas: boolean,
    secureType: SecureType | null | undefined,
    card: VitaleGeneric | null,
    answered: VitaleADRi | null,
    callback: (success: boolean, ignore: boolean) => void,
  ): void;
}
