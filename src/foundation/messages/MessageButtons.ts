import type { MessageBoxButtons } from "./MessageBoxButtons.js";

/** The sets of buttons that the server names; they have the numbers of `MessageBoxButtons`. */
export enum MessageButtons {
  Ok = 0,
  OKCancel = 1,
  YesNoCancel = 3,
  YesNo = 4,
}

export const MessageButtonsHelper = {
  /** The server may also send a number that only `MessageBoxButtons` has. */
  toMessageBoxButtons: (buttons: number): MessageBoxButtons => buttons,
};
