import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";

/** Test mode in which the engine follows the scenarios of the certification centre (CNDA). */
export enum eCndaMode {
  Disabled = 0,
  Enabled = 1,
  /** Sends the SCOR documents to the centre's own mail address. */
  EnabledWithScorTestAddress = 2,
  /** Asks for the message zone. */
  EnabledWithMessageZoneSelection = 3,
}

const enumName = "eCndaMode";

const isDisabled = isOneOfOrRefuse(enumName, eCndaMode, eCndaMode.Disabled);

export const eCndaModeHelper = {
  ...enumHelper(
    eCndaMode,
    chooseBy(enumName, {
      [eCndaMode.Disabled]: "Désactivé",
      [eCndaMode.Enabled]: "Activé",
      [eCndaMode.EnabledWithScorTestAddress]: "Activé (test SCOR AR-P)",
      [eCndaMode.EnabledWithMessageZoneSelection]: "Activé (sélection zone message)",
    }),
  ),

  /** The phone apps configure no mode at all, which means off. */
  isEnabled: (mode: eCndaMode | null | undefined): boolean => mode != null && !isDisabled(mode),
};
