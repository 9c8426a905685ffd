/*
 * Holds the record of a prescriber and turns it into what invoices and screens need. A record
 * starts empty or as a copy of a directory entry; its practice mode then selects the group that
 * identifies it in an invoice, and its invoicing number stands in for a speciality that wasn't
 * entered. The display methods build on the shared name helpers and on each other, and cope with
 * missing values, whereas building a group throws when the mode is not set.
 */
import type { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { HadPsiadInvoicingModeHelper } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { toOui } from "../../../foundation/dates/formatDate.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { Group1211 } from "../../groups/header/Group1211.js";
import { Group1213, Group1214 } from "../../groups/header/Group1213_1214.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import * as Person from "../Person.js";
import { WithInvoicingNumber } from "../WithInvoicingNumber.js";
import type { SVPrescriber } from "./SVPrescriber.js";

type PrescriberGroup = Group1211 | Group1213 | Group1214;

/**
 * PracticeMode.None has no entry on purpose of the lookup in toGroup121x, which throws for a mode
 * it can't find. A mode added to the enum needs a line here before its prescribers can be
 * invoiced.
 */
const groupByMode: { readonly [mode in PracticeMode]?: new () => PrescriberGroup } = {
  [PracticeMode.Liberal]: Group1211,
  [PracticeMode.Salaried]: Group1213,
  [PracticeMode.Volunteer]: Group1214,
};

/** The doctor, other professional or home-care structure whose prescription the practice executes. */
export class Prescriber extends WithInvoicingNumber {
  FirstName?: string | null;
  LastName?: string | null;
  Address1?: string | null;
  Address2?: string | null;
  OfficeName?: string | null;
  PhoneNumber?: string | null;
  CellNumber?: string | null;
  FaxNumber?: string | null;
  Email?: string | null;
  PersonalNumber?: string | null;
  /** Ten characters and a key. */
  RppsNumber?: string | null;
  /** Of the establishment of a salaried or volunteer prescriber. */
  StructureNumber?: string | null;
  /**
   * Null and SpecialityCode.None both mean that nothing was entered; the methods below treat them
   * alike.
   */
  SpecialityCode?: SpecialityCode | null;
  PracticeMode: PracticeMode = PracticeMode.None;
  /** A home hospitalisation or home care service, which pays for the acts itself. */
  IsHadSsiad?: boolean | null;
  HadInvoicingMode?: eHadPsiadInvoicingMode | null;
  // How many acts of a session such a service pays in full and by half.
  HadInvoicingFullCount?: number | null;
  HadInvoicingHalfCount?: number | null;
  /** In the accountancy. */
  Account?: string | null;
  IsInactive?: boolean | null;

  /**
   * Neither the Id nor a speciality is taken from the entry. The result is thus a new record, and
   * computeSpecialitCode has to rely on the copied invoicing number.
   */
  constructor(directoryEntry?: SVPrescriber | null) {
    super();
    if (!directoryEntry) return;
    this.FirstName = directoryEntry.FirstName;
    this.LastName = directoryEntry.LastName;
    this.Address1 = directoryEntry.Address;
    this.OfficeName = directoryEntry.OfficeName;
    this.PhoneNumber = directoryEntry.PhoneNumber;
    this.CellNumber = directoryEntry.CellNumber;
    // An entry may lack a mode, but here the field must have one, so null becomes None.
    this.PracticeMode = directoryEntry.PracticeMode ?? PracticeMode.None;
    this.RppsNumber = directoryEntry.RppsNumber;
    this.InvoicingNumber = directoryEntry.InvoicingNumber;
  }

  override getFilterValue(): string | null | undefined {
    return this.LastName;
  }

  /** The prescriber's identification in an invoice; the practice mode decides which group it is. */
  toGroup121x(invoice: Invoice): PrescriberGroup {
    const Group = groupByMode[this.PracticeMode];
    if (!Group) {
      throw new InvalidEnumException(
        `Le mode d'exercice n'a pas été indiqué dans la fiche du prescripteur « ${this.getFullName()} ».`,
      );
    }
    const group = new Group();
    // The group is created empty and filled from both the invoice and this record: a prescription
    // of 5 March 2024 gives P03 "202403050000" in group 1211.
    group.loadFromDB(invoice, this);
    return group;
  }

  /** Where no speciality was entered, the category in the invoicing number may tell it. */
  computeSpecialitCode(): SpecialityCode {
    if (this.SpecialityCode != null && this.SpecialityCode !== SpecialityCode.None) return this.SpecialityCode;
    // With no speciality entered, 756123451 gives the nurse's code. A number that tells nothing,
    // such as 751123456, gives None, so callers never get null.
    return CategoryCodeHelper.toSpecialityCode(CategoryCodeHelper.getCategoryCode(this)) ?? SpecialityCode.None;
  }

  isSesamVitale(): boolean {
    // Either an invoicing number or a practice mode is enough. Data loaded into the record may set
    // the mode to null, which without the fallback would differ from None and pass as a mode.
    return this.hasInvoicingNumber() || (this.PracticeMode ?? PracticeMode.None) !== PracticeMode.None;
  }

  /**
   * The formal order and case, last name first: "MARTIN Paul".
   */
  getFullName(): string {
    return Person.getFormalName(this);
  }

  getFriendlyFullName(): string {
    return Person.getFriendlyName(this);
  }

  getOfficeName(): string | null | undefined {
    return Strings.getOfficeName(this.OfficeName, this.InvoicingNumber);
  }

  specialityCodeWithText(): string {
    const code = this.SpecialityCode ?? SpecialityCode.None;
    // None gives an empty text, so a speciality that wasn't entered shows no code.
    return code === SpecialityCode.None ? "" : SpecialityCodeHelper.toTextWithCode(code);
  }

  getFormattedInvoicingNumber(): string {
    return this.formattedInvoicingNumber();
  }

  getOuiNonHadSsiadMode(): string {
    // Null and undefined count as no, because only an explicit true is accepted.
    return toOui(this.IsHadSsiad === true);
  }

  getlibelleInvoiceHADSSIADMode(): string {
    const label = HadPsiadInvoicingModeHelper.toText(this.HadInvoicingMode);
    // The separator appears only when the mode has a label; otherwise the yes or no stands alone.
    return label ? `${this.getOuiNonHadSsiadMode()} - ${label}` : this.getOuiNonHadSsiadMode();
  }

  /**
   * The number in brackets tells namesakes apart: "HAD NORD (751123456)". It is added only if
   * there is one.
   */
  getAutoCompleteTemplate(): string {
    const name = this.getAutoCompleteTemplateWhenSelected();
    return this.hasInvoicingNumber() ? `${name} (${this.InvoicingNumber})` : name;
  }

  /**
   * Keeps the names in the case in which they were entered, "Martin PAUL", unlike getFullName.
   */
  getAutoCompleteTemplateWhenSelected(): string {
    return Person.getFullName(this.LastName, this.FirstName);
  }
}
