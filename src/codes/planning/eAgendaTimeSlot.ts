import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The length of an agenda slot, which new appointments and care acts take. */
export enum eAgendaTimeSlot {
  ThirtyMinutes = 0,
  TwentyMinutes = 1,
  FifteenMinutes = 2,
}

const toMinutes = chooseBy<eAgendaTimeSlot, number>("KelmEnums.eAgendaTimeSlot", {
  [eAgendaTimeSlot.ThirtyMinutes]: 30,
  [eAgendaTimeSlot.TwentyMinutes]: 20,
  [eAgendaTimeSlot.FifteenMinutes]: 15,
});

export const eAgendaTimeSlotTypeHelper = {
  ...enumHelper(eAgendaTimeSlot, (slot: eAgendaTimeSlot | null | undefined) => `${toMinutes(slot)} minutes`),
  toMinutes,
};
