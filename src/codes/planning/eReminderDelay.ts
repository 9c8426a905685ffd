/*
 * Names the moments for reminder SMS as flags, with a long text for each choice and a shorter one
 * for actual reminders.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { flagEnumHelper } from "../../foundation/enums/flagEnumHelper.js";
import { globals } from "../../shared.js";

/** When the patient is reminded of an appointment by SMS. The members are flags. */
export enum eReminderDelay {
  Never = 0,
  OneHourBefore = 1,
  Yesterday18H = 2,
}

const { Never, OneHourBefore, Yesterday18H } = eReminderDelay;
const enumName = "KelmEnums.eReminderDelay";

/**
 * `toShortText` has no entry for `Never` and no fallback, so check for a real reminder first. It
 * takes one flag at a time: both together make 3, which has no entry either.
 */
export const eReminderDelayHelper = {
  ...flagEnumHelper(
    eReminderDelay,
    chooseBy<eReminderDelay, string>(enumName, {
      // A function, so the software's name is read at lookup and not while the module loads.
      [Never]: () => `${globals.KelmConfig.softwareName} n'enverra pas de SMS`,
      [OneHourBefore]: "1h avant le 1er passage de la journée",
      [Yesterday18H]: "La veille à 18h pour les rendez-vous du lendemain",
    }),
  ),

  toShortText: chooseBy<eReminderDelay, string>(enumName, {
    [OneHourBefore]: "1 heure avant le rendez-vous",
    [Yesterday18H]: "1 jour avant le rendez-vous à 18h00",
  }),
};
