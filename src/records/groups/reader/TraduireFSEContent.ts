/*
 * Turns the groups read from a portable reader's FSE into an invoice, into just enough card data
 * to look its patient up, or into short display texts. In toInvoice the groups write one after
 * another to a single Invoice: header and patient first, then the lines, then the closing group.
 * The period and totals come last, because they are worked out from finished lines. Mandatory
 * groups go through one accessor that throws when a group is absent, while optional ones are
 * skipped.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import type { eClientOs } from "../../../codes/runtime/eClientOs.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { setNewTime } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { max, min, orderBy } from "../../../foundation/lists/ordering.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { FseDre } from "../../flows/FseDre.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { VitaleBeneficiaryBase } from "../../vitale/beneficiary/VitaleBeneficiaryBase.js";
import type { VitaleBase } from "../../vitale/insured/VitaleBase.js";
import { fsvDateToDatePatient } from "../formats/fsvFields.js";
import { InvoiceGroups } from "../header/InvoiceGroups.js";
import type { Group6 } from "../lots/Group6_86.js";
import type { Group72 } from "./Group72.js";
import { toSelfPrescriberGroup } from "./selfPrescription.js";

/** All that an FSE says of its patient's card. */
export interface UnloadedVitale
  extends Pick<
    VitaleBase,
    "RegimeCode" | "SocialSecurityNumber" | "SocialSecurityNumberKey" | "getFullSocialSecurityNumber"
  > {
  /**
   * The certified number and key are optional because toVitale adds them only when G1160 holds a
   * valid certified number.
   */
  VitaleBeneficiary: Pick<VitaleBeneficiaryBase, "Birthday" | "BirthRank"> &
    Partial<Pick<VitaleBeneficiaryBase, "CertifiedNirNumber" | "CertifiedNirKey">>;
}

/**
 * Each name starts with a single letter that required cuts off to name the group in its message.
 */
type RequiredGroup = "G6" | "G1110" | "G1120" | "G1130" | "G1310" | "G1410" | "G16X0" | "G1910";

/** The groups of an FSE that was made on a portable reader, read out of its secured data. */
export class TraduireFSEContent extends InvoiceGroups {
  /**
   * `declare` gives the type only and emits no field, so construction writes no undefined over a
   * value set elsewhere.
   */
  declare G6?: Group6 | null;
  /** Of the workstation that translated the FSE; the caller sets it. */
  creatingOS: eClientOs | null = null;

  /** Without a patient, the invoice gets a new one from its own groups. The reader knows no times of day. */
  toInvoice(
    fse: Group72,
    rdvTime: Date,
    signatoryHpId: string | null | undefined,
    patient: Patient | null | undefined,
    b2: string | null,
    unloadDate: Date | null,
    tlaId: string | null,
  ): Invoice {
    // Tested before anything is built, so a missing signatory leaves no half-filled invoice
    // behind.
    if (Guid.isNullOrEmpty(signatoryHpId)) {
      throw new InvalidOperationException("L'identifiant de PS signataire n'est pas valorisé.");
    }
    const invoice = new engine.Invoice();
    invoice.SecureType = invoice.realSecureType = SecureType.SV_TLA;
    // toFseDre needs G6, so a translation without it fails here, before any group has written to
    // the invoice.
    invoice.FseDres = [this.toFseDre(b2, unloadDate, tlaId)];
    invoice.SignatoryHpId = signatoryHpId;
    this.required("G1110").completeInvoice(invoice);
    this.required("G1120").completeInvoice(invoice);
    this.completePatient(invoice, patient);
    // Either the one 121X group that is present or one rebuilt from the complement of the FSE;
    // both complete the invoice in the same way.
    this.getPrescriberGroup(fse).completeInvoice(invoice);
    // The order matters: each of these reads what those before it have set, and the lines read it all.
    for (const group of [this.required("G1310"), this.G1321, this.required("G1410"), this.G1440]) {
      group?.completeInvoice(invoice);
    }
    this.getRiskGroup().completeInvoice(invoice);
    this.completeLines(invoice);
    // The result of the call is dropped, so this counts on the Date object itself being changed.
    // The period isn't affected, since summariseLines keeps only the date part.
    for (const { RdvDate } of invoice.InvoiceItems) setNewTime(RdvDate, rdvTime);
    this.required("G1910").completeInvoice(invoice);
    // Needs the lines, their dates and AmcSupport to be in place, so it can't move above the
    // groups. The totals follow it.
    summariseLines(invoice);
    invoice.updateTotals();
    return invoice;
  }

  /** To look the patient up by. */
  toVitale(): UnloadedVitale {
    const { P02: nir, P03: key, P04: birthday, P05: birthRank } = this.required("G1130");
    // An invalid G1160 is treated like a missing one: spreading null below adds no keys, so the
    // certified fields are absent rather than empty.
    const certified = this.G1160?.isCertifiedNirValid() ? this.G1160 : null;
    return {
      RegimeCode: this.required("G1310").P01,
      SocialSecurityNumber: nir ?? "",
      SocialSecurityNumberKey: toInteger(key),
      VitaleBeneficiary: {
        Birthday: fsvDateToDatePatient(birthday ?? ""),
        BirthRank: toInteger(birthRank),
        ...(certified && { CertifiedNirNumber: certified.P01 ?? "", CertifiedNirKey: toInteger(certified.P02) }),
      },
      getFullSocialSecurityNumber: engine.VitaleBase.prototype.getFullSocialSecurityNumber,
    };
  }

  /**
   * A missing number gives "N° 0" instead of an error.
   */
  getDescription(): string {
    return `N° ${this.getInvoiceNumber() ?? 0}`;
  }

  /** All acts of such an FSE have one date. */
  getInvoiceItemsDescription(): string {
    // A scratch invoice that receives the lines only, with no header groups or totals, and is
    // dropped once the text is made.
    const invoice = new engine.Invoice();
    // Tested first because completeLines throws without G16X0, whereas a description should merely
    // be empty. Two acts A and B give "Le … : A + B", with the date of the first line.
    if (this.G16X0) this.completeLines(invoice);
    const [firstLine] = invoice.InvoiceItems;
    if (!firstLine) return "";
    const acts = invoice.InvoiceItems.map((item) => item.toCotationDescription()).join(" + ");
    return `Le ${Dates.getDefaultShortDateText(firstLine.RdvDate)} : ${acts}`;
  }

  /**
   * Gives back the group with null and undefined removed from its type, so callers can use it
   * directly. An empty list counts as present. For a missing "G1110" the message names group 1110.
   */
  private required<Name extends RequiredGroup>(name: Name): NonNullable<this[Name]> {
    const group = this[name];
    if (group) return group;
    throw new InvalidOperationException(`Le groupe ${name.slice(1)} manque dans la FSE traduite.`);
  }

  private toFseDre(b2: string | null, unloadDate: Date | null, tlaId: string | null): FseDre {
    const flow = new engine.FseDre();
    // P01 is copied as it stands, trailing spaces included: "CRL  " stays "CRL  ".
    flow.Crl = this.required("G6").P01;
    flow.CreatingOS = this.creatingOS;
    flow.BinaryDatas = b2;
    flow.ContentType = FseDreContentType.FSE;
    flow.Status = FseDreState.ToBatch;
    flow.TlaLoadedDate = unloadDate;
    flow.TlaId = tlaId;
    return flow;
  }

  /** The server creates the records that such an invoice holds, so a stored patient is only named. */
  private completePatient(invoice: Invoice, patient: Patient | null | undefined): void {
    if (patient) {
      // A new patient travels whole inside the invoice; for a stored one the record is null and
      // PatientId alone makes the link. In both cases G1130 and G1160 are left unread.
      invoice.Patient = patient.isNew() ? patient : null;
      invoice.PatientId = patient.Id;
    } else {
      this.required("G1130").completeInvoice(invoice);
      this.G1160?.completeInvoice(invoice);
    }
  }

  private getPrescriberGroup(fse: Group72) {
    // Absent groups may be null as well as undefined, and `!= null` drops both.
    const groups = [this.G1211, this.G1213, this.G1214].filter((group) => group != null);
    // Two or three prescriber groups are refused rather than one being picked.
    if (groups.length > 1) {
      throw new InvalidOperationException(`Il existe ${groups.length} occurences du groupe 121X au lieu de 1.`);
    }
    // With no group at all, the prescriber must be the professional who invoices.
    // toSelfPrescriberGroup throws if the complement doesn't bear that out, and takes the earliest
    // date of the lines as the prescription date.
    return groups[0] ?? toSelfPrescriberGroup(fse, this.required("G16X0"));
  }

  /**
   * Exactly one of the five must be present. Unlike the prescriber there is no fallback, so none
   * and several both throw, with the count in the message.
   */
  private getRiskGroup() {
    const groups = [this.G1511, this.G1512, this.G1513, this.G1514, this.G1515].filter((group) => group != null);
    if (groups[0] && groups.length === 1) return groups[0];
    throw new InvalidOperationException(`Il existe ${groups.length} occurence(s) du groupe 151X.`);
  }

  /** A line joins the invoice at once, because the next one may look for it. */
  private completeLines(invoice: Invoice): void {
    // Starting from a new list means that a repeated call can't add the lines twice.
    invoice.InvoiceItems = [];
    // Sorted by allowance number so that a line which refers to an earlier one finds it already in
    // the invoice.
    for (const group of orderBy(this.required("G16X0"), (line) => line.getAllowanceNumber())) {
      const item = new engine.InvoiceItem();
      // While a line is being completed the invoice holds its predecessors but not the line
      // itself.
      group.completeInvoiceItem(item, invoice);
      invoice.InvoiceItems.push(item);
    }
  }
}

function summariseLines(invoice: Invoice): void {
  const days = invoice.InvoiceItems.map(({ RdvDate }) => RdvDate);
  invoice.AmcFlowType = invoice.AmcSupport ? AmcFlowType.InFse : AmcFlowType.NoAmcFlow;
  invoice.FlowType = InvoicingFlowType.Fse_Only;
  invoice.SupportingDocument = AmoRightsDocumentType.VitaleCard;
  // The earliest reference date among the lines stands for the whole invoice.
  invoice.RightsReferenceDate = min(invoice.InvoiceItems, (item) => item.RightsReferenceDate);
  invoice.IsolatedItems = true;
  invoice.updateExemptionCode();
  // Lines on 3 and 5 May give a period from 3 to 5 May; when all share one date, both ends are
  // equal.
  invoice.PeriodBegin = Dates.getDatePart(min(days));
  invoice.PeriodEnd = Dates.getDatePart(max(days));
  // The server works it out when it saves the FSE.
  invoice.AmoRate = 0;
}
