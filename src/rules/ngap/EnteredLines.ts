import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../codes/acts/FixedIncreaseCode.js";
import { isBsiName } from "../../codes/acts/isBsiName.js";
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { equalsDatePart } from "../../foundation/dates/arithmetic.js";
import { replace } from "../../foundation/lists/editing.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import { passageKey } from "./careSessionBuilding.js";
import type { NgapCareSession } from "./sessions/NgapCareSession.js";

const { None, Night, PublicHoliday } = FixedIncreaseCode;
const { isIfa, isIfiCode, isIkx } = AllowanceCode;

interface Entry {
  readonly position: number;
  readonly invoice: Invoice;
  readonly line: InvoiceItem;
  /** The line before any rule, with the user's answers applied. */
  readonly entered: InvoiceItem;
  /** By an answer. What a rule removes comes back. */
  isRemoved: boolean;
  /** By an answer. */
  isMadeFree?: boolean;
  rate?: Pick<InvoiceItem, "AmoRate" | "ExemptionCode" | "QualifierCode">;
}

/** A line of its own, and the invoice on which its numbers hold. */
export interface LineCopy {
  readonly invoice: Invoice;
  readonly line: InvoiceItem;
}

/**
 * The lines of a pass before the rules change them. The rules remove, convert and free lines in place and can't undo
 * it, so an answer that changes the care is applied here, and the next pass starts from these.
 */
export class EnteredLines {
  /** By identity: a new line may have no identifier. */
  private readonly entries = new Map<InvoiceItem, Entry>();
  private readonly passages: Map<string, Entry[]>;
  private readonly held: readonly { invoice: Invoice; excluded: readonly InvoiceItem[] }[];

  /** The list stays the caller's own: an invoice that the user drops from it is gone with its lines. */
  constructor(private readonly invoices: Invoice[]) {
    this.held = invoices.map((invoice) => ({
      invoice,
      excluded: [...(invoice._ngapEngineExcludedInvoiceItems ?? [])],
    }));
    for (const invoice of invoices) {
      for (const line of invoice.InvoiceItems) {
        this.entries.set(line, { position: this.entries.size, invoice, line, entered: copyOf(line), isRemoved: false });
      }
    }
    const passages = groupBy([...this.entries.values()], passageOf);
    this.passages = new Map(passages.map(({ key, items }) => [key, items]));
  }

  /** Before the ranking, which takes the rate off an act that it makes free. */
  noteRates(): void {
    for (const entry of this.entries.values()) {
      const { AmoRate, ExemptionCode, QualifierCode } = entry.line;
      entry.rate = { AmoRate, ExemptionCode, QualifierCode };
    }
  }

  /** The invoice's place among the others. It settles ties, as does the order of the lines. */
  getPosition(invoice: Invoice): number {
    return this.held.findIndex((other) => other.invoice === invoice);
  }

  /** The line with its rate; null for one that a rule has added. */
  copyLine(line: InvoiceItem): LineCopy | null {
    const entry = this.entries.get(line);
    return entry ? { invoice: entry.invoice, line: ratedCopyOf(entry) } : null;
  }

  /** The lines of these passages with their rates, as the next pass would find them once regrouped at this time. */
  copyRegrouped(sessions: readonly NgapCareSession[], dateTime: Date): LineCopy[] {
    const copies = sessions.flatMap((session) =>
      this.entriesOf(session).map((entry) => {
        const line = ratedCopyOf(entry);
        this.moveLine(line, session, sessions, dateTime);
        line.beforeMergeRdvDate = entry.entered.RdvDate;
        line.RdvDate = dateTime;
        return { position: entry.position, invoice: entry.invoice, line };
      }),
    );
    return orderBy(copies, ({ position }) => position);
  }

  /** Called while the passages still have their own times. */
  regroup(sessions: readonly NgapCareSession[], dateTime: Date): void {
    for (const session of sessions) {
      for (const { entered } of this.entriesOf(session)) this.moveLine(entered, session, sessions, dateTime);
    }
  }

  /** An act goes with all that its care has brought, such as the IFI of a package. False where nothing changes. */
  remove(line: InvoiceItem): boolean {
    const entry = this.entries.get(line);
    if (!entry || entry.isRemoved) return false;
    entry.isRemoved = true;
    const isCare = line.allowance?.isSupport() && !line.allowance.isIfi() && line.RdvTreatmentCareId;
    for (const other of this.entriesBeside(entry)) {
      const isOfCare = isCare && other.entered.RdvTreatmentCareId === line.RdvTreatmentCareId;
      if (isOfCare || goesWith(other, entry)) this.remove(other.line);
    }
    return true;
  }

  /** Its increases stay paid, and the ranking removes its travel. */
  makeFree(line: InvoiceItem): boolean {
    const entry = this.entries.get(line);
    if (!entry || entry.entered.QualifierCode === QualifierCode.ActeGratuit) return false;
    if (line.AllowanceCode === AllowanceCode.HN) return false;
    entry.entered.setQualifierCode(QualifierCode.ActeGratuit);
    entry.entered.ExceedingAmount = 0;
    entry.isMadeFree = true;
    return true;
  }

  removeFixedIncrease(line: InvoiceItem): boolean {
    const entered = this.entries.get(line)?.entered;
    if (!entered?.IncreaseCode) return false;
    entered.IncreaseCode = None;
    return true;
  }

  /** Gives the new invoices these lines back. The lines that the rules added and the invoices that they split off go. */
  restore(): void {
    for (const passage of this.passages.values()) this.removeWaivedTravel(passage);
    const remaining = this.held.filter(({ invoice }) => this.invoices.includes(invoice));
    const byInvoice = groupBy([...this.entries.values()], ({ invoice }) => invoice);
    const entriesByInvoice = new Map(byInvoice.map(({ key, items }) => [key, items]));
    for (const { invoice, excluded } of remaining) {
      if (!invoice.isAlreadyInvoiced()) restoreInvoice(invoice, entriesByInvoice.get(invoice) ?? [], excluded);
    }
    replace(
      this.invoices,
      remaining.map(({ invoice }) => invoice),
    );
  }

  /**
   * No IFA takes the place of an IFI that the user makes free, nor that of a removed one beside a BSI, where the
   * invoicing would refuse it. Kilometres are only due with their flat allowance.
   */
  private removeWaivedTravel(passage: readonly Entry[]): void {
    const added = passage.filter(({ invoice }) => this.invoices.includes(invoice) && !invoice.isAlreadyInvoiced());
    const ifis = added.filter(({ entered }) => isIfiCode(entered.AllowanceCode));
    const waived = ifis.filter(({ isRemoved, isMadeFree }) => isRemoved || isMadeFree);
    const keepsBsi = added.some(({ isRemoved, entered }) => !isRemoved && isBsiName(entered.ngapName));
    const hasFreeIfi = waived.some(({ isRemoved }) => !isRemoved);
    if (!hasFreeIfi && !(waived.length && keepsBsi)) return;
    const displaced = added.filter(({ entered }) => isIfa(entered.AllowanceCode));
    const cares = [...waived, ...displaced].map(({ entered }) => entered.RdvTreatmentCareId);
    const kilometres = added.filter(
      ({ entered }) => isIkx(entered.AllowanceCode) && cares.includes(entered.RdvTreatmentCareId),
    );
    for (const { line } of [...displaced, ...kilometres]) this.remove(line);
  }

  private entriesOf({ patientId, careSessionDateTime, hpExecuteId }: NgapCareSession): Entry[] {
    const entries = this.passages.get(passageKey(patientId, careSessionDateTime, hpExecuteId)) ?? [];
    return entries.filter(({ invoice }) => this.invoices.includes(invoice));
  }

  /** The lines of the same invoice and passage. */
  private entriesBeside(entry: Entry): Entry[] {
    return (this.passages.get(passageOf(entry)) ?? []).filter(({ invoice }) => invoice === entry.invoice);
  }

  /** A passage that holds invoiced acts keeps its appointments. */
  private moveLine(line: InvoiceItem, from: NgapCareSession, pair: readonly NgapCareSession[], dateTime: Date): void {
    line.careSessionRdvDateTime = dateTime;
    if (from.isAnyAlreadyInvoicedItems()) return;
    if (!equalsDatePart(line.RdvDate, dateTime) && line.IncreaseCode !== Night) {
      // The holiday increase belongs to the day. The rules take it off again where the act allows none.
      const joined = pair.filter((session) => session !== from).flatMap((session) => this.entriesOf(session));
      const isDue = line.NgapId && joined.some(({ entered }) => entered.IncreaseCode === PublicHoliday);
      line.IncreaseCode = isDue ? PublicHoliday : None;
    }
    line.RdvDate = dateTime;
  }
}

const passageOf = ({ invoice, line }: Entry): string =>
  passageKey(invoice.Patient?.Id, line.careSessionRdvDateTime ?? line.RdvDate, line.HpExecuteId);

const copyOf = (line: InvoiceItem): InvoiceItem => Object.assign(new InvoiceItem(), line);

/** Without the line's STS group, to which the copy's amounts would be written. */
const ratedCopyOf = ({ entered, rate }: Entry): InvoiceItem =>
  Object.assign(copyOf(entered), { stsBuffer: null }, rate);

const goesWith = (secondary: Entry, main: Entry): boolean =>
  secondary.entered.MainLineNumber !== 0 && secondary.entered.MainLineNumber === main.entered.LineNumber;

function restoreInvoice(invoice: Invoice, entries: readonly Entry[], excluded: readonly InvoiceItem[]): void {
  for (const { line, entered } of entries) {
    for (const name of Object.keys(line)) if (!Object.hasOwn(entered, name)) Reflect.set(line, name, undefined);
    Object.assign(line, entered);
  }
  replace(
    invoice.InvoiceItems,
    entries.map(({ line }) => line),
  );
  invoice._ngapEngineExcludedInvoiceItems = excluded.length ? [...excluded] : undefined;
  for (const { line, isRemoved } of entries) if (isRemoved) invoice.excludeInvoiceItem(line);
  invoice.updateItemsLineNumber();
  invoice.updatePeriod();
  invoice.updateTotals();
  invoice.updateExemptionCode();
}
