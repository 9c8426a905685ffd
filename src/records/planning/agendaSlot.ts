import { eAgendaTimeSlot, eAgendaTimeSlotTypeHelper } from "../../codes/planning/eAgendaTimeSlot.js";
import { globals } from "../../shared.js";

/** How long a new appointment or care lasts. A host need not send agenda settings. */
export const getAgendaSlotMinutes = (): number =>
  eAgendaTimeSlotTypeHelper.toMinutes(
    globals.KelmConfig.agendaPlanning?.AgendaTimeSlot ?? eAgendaTimeSlot.ThirtyMinutes,
  );
