import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

/** Test mode in which the engine follows the scenarios of the certification centre (CNDA). */
export enum eCndaMode {
  Disabled = 0,
  Enabled = 1,
  /** Sends the SCOR documents to the centre's own mail address. */
  EnabledWithScorTestAddress = 2,
  /** Asks for the message zone. */
  EnabledWithMessageZoneSelection = 3,
}

const isEnabled = chooseBy("eCndaMode", {
  [eCndaMode.Disabled]: false,
  [eCndaMode.Enabled]: true,
  [eCndaMode.EnabledWithScorTestAddress]: true,
  [eCndaMode.EnabledWithMessageZoneSelection]: true,
});

export const eCndaModeHelper = {
  ...enumHelper(
    eCndaMode,
    chooseBy("eCndaMode", {
      [eCndaMode.Disabled]: "Désactivé",
      [eCndaMode.Enabled]: "Activé",
      [eCndaMode.EnabledWithScorTestAddress]: "Activé (test SCOR AR-P)",
      [eCndaMode.EnabledWithMessageZoneSelection]: "Activé (sélection zone message)",
    }),
  ),

  /** The phone apps configure no mode at all, which means off. */
  isEnabled: (mode: eCndaMode | null | undefined): boolean => mode != null && isEnabled(mode),
};
