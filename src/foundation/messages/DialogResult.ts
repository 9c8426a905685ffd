import { chooseBy } from "../enums/chooseBy.js";

/** The button that the user pressed in a message box. The numbers also come from the server. */
export enum DialogResult {
  Abort = 0,
  Ok = 1,
  Cancel = 2,
  Yes = 3,
  No = 4,
  Ignore = 5,
  Retry = 6,
  Timeout = 7,
}

const enumName = "KelmEnums.DialogResult";

export const DialogResultHelper = {
  toButtonText: chooseBy(enumName, {
    [DialogResult.Abort]: "Abandonner",
    [DialogResult.Ok]: "OK",
    [DialogResult.Cancel]: "Annuler",
    [DialogResult.Yes]: "Oui",
    [DialogResult.No]: "Non",
    [DialogResult.Ignore]: "Ignorer",
    [DialogResult.Retry]: "Ré-essayer",
    [DialogResult.Timeout]: "Timeout",
  }),

  /** The member of a popup context that receives the press. */
  toOnClickedMethodName: chooseBy(enumName, {
    [DialogResult.Abort]: "onAbort",
    [DialogResult.Ok]: "onOk",
    [DialogResult.Cancel]: "onCanceled",
    [DialogResult.Yes]: "onYes",
    [DialogResult.No]: "onNo",
    [DialogResult.Ignore]: "onIgnored",
    [DialogResult.Retry]: "onRetry",
    [DialogResult.Timeout]: "onTimeout",
  }),
};
