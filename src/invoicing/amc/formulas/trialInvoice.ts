/*
 * Builds the invoice on which a formula is tried out: one act, one date and one professional in
 * all the roles. The AMO support is copied and completed first, then attached to a copy of the
 * edited support, and both go into the invoice. The act is added last, as it refers back to the
 * invoice. The caller passes the result to the pricing phases.
 */
import { Ratio } from "../../../codes/acts/Ratio.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { memberwiseClone } from "../../../foundation/objects/copying.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { AmoCodificationManager } from "../../referenceData/AmoCodificationManager.js";
import { AmcSupportFormulaSelectionContext } from "./AmcSupportFormulaSelectionContext.js";

/**
 * An invoice of one act at the ordinary rate, which leaves a part to the complementary. It is never saved, and the
 * phases work on a copy of the support.
 */
export function buildTrialInvoice(
  date: Date,
  support: AmcSupportBase,
  patient: Patient,
  secureType: SecureType,
  hp: Hp,
): Invoice {
  // The support's own AMO data go before the patient's, and an empty record stands in when there
  // are neither. Whichever it is, a copy is used.
  const amoSupport = addressed(support.getAmoSupport() ?? patient.AmoSupport ?? new AmoSupport());
  // Made with the class of the given support, so the copy keeps the methods of its kind. The copy
  // is shallow, so objects inside it are still shared.
  const amcSupport = memberwiseClone(support, getInstanceOf(support));
  // Set on the copy alone, so the edited support keeps the AMO support it had.
  amcSupport.setAmoSupport(amoSupport);
  // Every date is the reference date, so with rights that begin on 1 January 2090 the whole
  // invoice lies on that day.
  const invoice = Object.assign<Invoice, Partial<Invoice>>(new Invoice(), {
    Id: Guid.newGuid(),
    InvoiceNumber: 1,
    SecureType: secureType,
    realSecureType: secureType,
    RiskType: RiskType.Disease,
    AmoRate: AmoRate.Default,
    ExemptionCode: ExemptionCode.NoExemption,
    AmoPayingThird: true,
    AmcPayingThird: true,
    IsolatedItems: true,
    InvoiceDate: date,
    PrescriptionDate: date,
    PeriodBegin: date,
    PeriodEnd: date,
    Patient: patient,
    PatientId: patient.Id,
    Hp: hp,
    HpId: hp.Id,
    SignatoryHp: hp,
    SignatoryHpId: hp.Id,
    Prescriber: asPrescriber(hp),
    AmoSupport: amoSupport,
    AmcSupport: amcSupport,
  });
  // The act needs the invoice and its Id, so it can only be built now. The selection later expects
  // exactly one.
  invoice.InvoiceItems.push(buildAct(invoice, date, hp));
  return invoice;
}

/** The STS want the fund's recipient, which only an invoicing looks up. One derived by rule mustn't stay on the patient. */
function addressed(support: AmoSupport): AmoSupport {
  const copy = memberwiseClone(support, getInstanceOf(support));
  // The first copy still shares its Amo with the original, and completing it would write on the
  // patient's record. It therefore gets a copy of its own, and a missing Amo stays missing.
  copy.Amo &&= memberwiseClone<Amo>(copy.Amo, Amo);
  // Uses the reference data if they are loaded and otherwise a new manager, so the selection
  // doesn't wait for them.
  (AmoCodificationManager.getLoadedSingleton() ?? new AmoCodificationManager()).completeAmo(copy.Amo);
  return copy;
}

function buildAct(invoice: Invoice, date: Date, hp: Hp): InvoiceItem {
  // The same professional is holder and performer. The Id is created here because both the record
  // and the act's HpExecuteId need it.
  const pair = { Id: Guid.newGuid(), HolderHp: hp, HolderHpId: hp.Id, PhysicalHp: hp, PhysicalHpId: hp.Id };
  // Quantities and coefficients are all 1, so the act is priced as a single unit. Its rate and
  // exemption repeat those of the invoice and have to be changed together with them.
  return Object.assign<InvoiceItem, Partial<InvoiceItem>>(new InvoiceItem(), {
    Id: Guid.newGuid(),
    Invoice: invoice,
    InvoiceId: invoice.Id,
    LineNumber: 1,
    RdvDate: date,
    RightsReferenceDate: date,
    AllowanceCode: AmcSupportFormulaSelectionContext.getAllowanceCode(),
    Counting: 1,
    OriginalQuantity: 1,
    InvoiceQuantity: 1,
    OriginalCoefficient: 1,
    InvoiceCoefficient: 1,
    Ratio: Ratio.Full,
    AmoRate: AmoRate.Default,
    ExemptionCode: ExemptionCode.NoExemption,
    isReimbursableAmo: true,
    HpExecute: Object.assign(new HpExecute(), pair),
    HpExecuteId: pair.Id,
  });
}

/** The rules and the STS want a prescriber with valid numbers; who it is changes no formula. */
const asPrescriber = ({ FirstName, LastName, InvoicingNumber, RppsNumber, SpecialityCode }: Hp) =>
  Object.assign(new Prescriber(), {
    FirstName,
    LastName,
    InvoicingNumber,
    RppsNumber,
    SpecialityCode,
    PracticeMode: PracticeMode.Liberal,
  });
