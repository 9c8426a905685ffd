import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import type { FSVGroup } from "../core/FSVGroup.js";
import type { Group1 } from "../cps/Group1.js";
import type { Group2 } from "../cps/Group2.js";
import { InvoiceGroups } from "../header/InvoiceGroups.js";
import { toTotalField } from "../items/amountFields.js";
import { Group16X0 } from "../items/Group16X0.js";
import type { Group101 } from "../vitale/Group101.js";
import { findCommonFormulas } from "./findCommonFormulas.js";
import type { Group3725 } from "./Group3715or3725.js";
import type { Group3720 } from "./Group3720.js";
import type { Group3750 } from "./Group3750.js";
import type { Group3760 } from "./Group3760.js";
import type { Group3700, Group3730 } from "./inputGroups.js";

import * as replyTransfer from "./replyTransfer.js";

const lineGroupNumbers: readonly number[] = [1610, 1620, 1630];

/**
 * The groups of one invoice on their way through the pricing services (STS) into its formatting. Each answer of the
 * STS is a whole new buffer, which the invoice keeps and edits.
 */
export class STSAssistanceContent extends WithOperations(InvoiceGroups, replyTransfer) {
  // The two cards, which only the STS read.
  declare G1?: Group1 | null;
  declare G2?: Group2 | null;
  declare G101?: Group101 | null;

  declare G3700?: Group3700 | null;
  declare G3720?: Group3720 | null;
  declare G3725?: Group3725 | null;
  declare G3730?: Group3730 | null;
  declare G3750?: Group3750[] | null;
  declare G3760?: Group3760[] | null;

  private isPrepared = false;

  /** The formatting takes no cards, no display tops and no empty amounts. The STS can't be called afterwards. */
  prepareForFormaterFacture(): void {
    removeExtraGroups(this);
    for (const line of this.G16X0 ?? []) {
      if (!(line instanceof Group16X0)) continue;
      removeExtraGroups(line);
      if (line.getAmcAmount() === null) line.setAmcAmount(0);
    }
    if (this.G1910) {
      this.G1910.P05 ||= toTotalField(0);
      this.G1910.P06 ||= toTotalField(0);
    }
    this.isPrepared = true;
  }

  isPreparedForInvoicing(): boolean {
    return this.isPrepared;
  }

  getGroup(groupNumber: number, lineNumber?: number | null): FSVGroup | null {
    if (!lineGroupNumbers.includes(groupNumber)) {
      if (lineNumber == null) return Reflect.get<object, string>(this, `G${groupNumber}`) ?? null;
      throw new ArgumentException(`Le n° de la prestation ne doit pas être spécifié pour un Groupe ${groupNumber}.`);
    }
    if (lineNumber == null) {
      throw new ArgumentException(`Le n° de la prestation doit être spécifié pour un Groupe ${groupNumber}.`);
    }
    const isWanted = (line: Group16X0) => line.getId() === groupNumber && line.getAllowanceNumber() === lineNumber;
    return singleOrDefault(this.G16X0 ?? [], null, isWanted);
  }

  removeGroup(groupNumber: number): void {
    Reflect.deleteProperty(this, `G${groupNumber}`);
  }

  /** Null leaves a total to the STS. */
  setAmcAmount(amount: number | null, reimbursableAmount: number | null): void {
    if (!this.G1910) return;
    this.G1910.P05 = amount == null ? "" : toTotalField(amount);
    this.G1910.P06 = reimbursableAmount == null ? "" : toTotalField(reimbursableAmount);
  }

  /** Whether the card's own formulas go to the STS. */
  isGroup111(): boolean {
    return this.G101?.G104?.[0]?.G111 != null;
  }

  removeGroup111(): void {
    for (const beneficiary of this.G101?.G104 ?? []) beneficiary.G111 = null;
  }

  /** All that the STS offer, for the invoice and then for each line; like the next two, null where there are none. */
  getStsAmcFormulas(): AmcFormula[] | null {
    const offers = (this.G3760 ?? []).map((offer) => offer.toAmcFormula());
    return nullIfEmpty([...offers, ...this.getFormulasByLine().flat()]);
  }

  getInvoiceStsAmcFormulas(): AmcFormula[] | null {
    const offers = (this.G3760 ?? []).filter((offer) => toInteger(offer.P01) === 0);
    return nullIfEmpty(offers.map((offer) => offer.toAmcFormula()));
  }

  getInvoiceItemsCommonStsAmcFormulas(): AmcFormula[] | null {
    return findCommonFormulas(this.getFormulasByLine());
  }

  private getFormulasByLine(): AmcFormula[][] {
    return (this.G16X0 ?? []).map((line) => line.getStsAmcFormulas()).filter((formulas) => formulas !== null);
  }
}

const nullIfEmpty = <T>(items: T[]): T[] | null => (items.length > 0 ? items : null);

/** The formatting knows the groups from 1110 to 3770. */
function removeExtraGroups(holder: object): void {
  for (const [name, group] of Object.entries(holder)) {
    if (!/^G\d+$/.test(name)) continue;
    const number = toInteger(name.slice(1));
    if (number < 1110 || number > 3770) Reflect.deleteProperty(holder, name);
    else if (group != null) removeExtraGroups(group);
  }
}
