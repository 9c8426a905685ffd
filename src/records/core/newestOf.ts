import { isSameId } from "../../foundation/identifiers/isSameId.js";
import type { MedicalObject } from "./MedicalObject.js";

/** The version of a record that was saved since, if it is among the others: the server refuses the former one. */
export const newestOf = <Item extends MedicalObject>(record: Item, ...others: (Item | null | undefined)[]): Item =>
  others.find((other) => isSameId(other?.Id, record.Id) && other?.TimeStampDatas !== record.TimeStampDatas) ?? record;
