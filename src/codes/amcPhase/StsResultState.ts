import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";

/** The outcome of the STS pricing of an invoice or an act. */
export enum StsResultState {
  /** No such pricing. */
  None = 0,
  Ok = 1,
  Information = 2,
  Warning = 3,
  Error = 4,
  ToExecute = 5,
}

const image = (name: string) => () => {
  const address = globals.KelmConfig.buildUrlFromController(`Content/images/${name}`);
  return `<p style="text-align: center"><img src="${address}" width="14" height="14" /></p>`;
};

export const StsResultStateHelper = {
  /** The state as an invoice grid shows it. */
  getStsTemplate: chooseBy<StsResultState, string>("svEnums.StsResultState", {
    [StsResultState.None]: "",
    [StsResultState.Ok]: image("StsResultState_Ok.png"),
    [StsResultState.Information]: image("StsResultState_Information.png"),
    [StsResultState.Warning]: image("StsResultState_Warning.png"),
    [StsResultState.Error]: image("StsResultState_Error.png"),
    [StsResultState.ToExecute]: image("StsResultState_ToExecute.png"),
  }),
};
