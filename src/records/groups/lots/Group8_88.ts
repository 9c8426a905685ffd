import { datePart, isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString, toFsvDate } from "../formats/fsvFields.js";
import { requireCard } from "../header/requireCard.js";

export type LotHeader = [
  lotDate: Date | null,
  rank: number,
  reference: string,
  flowCount: number,
  holder: Hp,
  signatory: Hp,
  logicalContextNumber?: number | null,
];

/** The header of a lot. `loadFromDB` tells what each field holds. */
export abstract class Group8_88 extends FSVGroup {
  /** The software's approval number, which the services fill in according to the workstation. */
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  /** The signatory's situation on their card; it travels as a number. */
  P05 = 0;
  P06: string | null = null;
  P07: string | null = null;
  P08: string | null = null;
  P09: string | null = null;
  P10: string | null = null;
  P11: string | null = null;

  /** Under which the input of a lot holds the group. */
  abstract groupName(): string;

  loadFromDB(...[lotDate, rank, reference, flowCount, holder, signatory, logicalContextNumber]: LotHeader): void {
    assertLotDate(lotDate);
    const { card, situation } = requireCard(holder);
    this.P01 = "";
    this.P02 = situation.InvoicingNumber;
    this.P03 = getFsvFieldValueString(situation.InvoicingNumberKey);
    this.P04 = situation.StructureName || card.LastName;
    this.P05 = logicalContextNumber ?? requireCard(signatory).situation.LogicalContextNumber;
    this.P06 = holder.getTransmitterType();
    this.P07 = holder.getTransmitterNumber();
    this.P08 = toFsvDate(lotDate);
    this.P09 = getFsvFieldValueString(rank);
    this.P10 = reference;
    this.P11 = getFsvFieldValueString(flowCount);
  }
}

/** Of a lot of DRE. */
export class Group88 extends Group8_88 {
  groupName(): string {
    return "G88";
  }
}

/** The insurer rejects a lot of the future, so the device's clock decides, not the engine's working date. */
function assertLotDate(lotDate: Date | null): void {
  if (!lotDate) throw new ArgumentNullException("_lotDate");
  if (isEmptyDate(lotDate)) {
    throw new ArgumentException("Le paramètre _lotDate ne peut pas avoir la valeur vide comme date.");
  }
  if (datePart(lotDate) > new Date()) {
    throw new ArgumentException(
      "Le paramètre _lotDate ne peut pas avoir une date postérieure à celle de l'ordinateur sinon rejet du lot.",
    );
  }
}
