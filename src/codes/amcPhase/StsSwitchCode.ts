/*
 * Adds to the module codes their texts, a choice list and the check of what a user enters. The
 * list, the check and the message on possible values read the same array of editable codes, so a
 * change there reaches all three. CMU and Interface have a text but are refused as input.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { StsModuleCode } from "./StsModuleCode.js";

/** Leads the pricing of the complementary part to one of the pricing services (STS). */
export type StsSwitchCode = StsModuleCode;

const { FFSA, CTIP, FNMF, A8, CMU, Interface } = StsModuleCode;

/** The codes that a user may enter. */
const editableCodes: readonly StsSwitchCode[] = [FFSA, CTIP, FNMF, A8];

const toText = chooseBy<string, string>(
  "svEnums.StsSwitchCode",
  {
    [FFSA]: "FFSA",
    [CTIP]: "CTIP",
    [FNMF]: "FNMF",
    [A8]: "A8",
    [CMU]: "CMU",
    [Interface]: "Interface",
  },
  "",
);

export const StsSwitchCode = {
  ...StsModuleCode,

  toText,

  dataSource: () => toChoices(editableCodes, (code) => `Service Tarification ${toText(code)}`),

  // The flag decides only on a missing code. The comparison is exact: "M" passes, "m" does not.
  isEditedStsSwitchCodeValid: (code: string, noneValueAllowed: boolean): boolean =>
    code === StsModuleCode.None ? noneValueAllowed : editableCodes.some((editable) => editable === code),

  getValidEditableStsSwitchCodeMessage: (): string =>
    `Les valeurs possibles du code d'aiguillage STS sont les suivantes : ${editableCodes.join(", ")}`,
};
