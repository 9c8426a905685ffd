import { chooseBy } from "../enums/chooseBy.js";
import { DialogResult } from "./DialogResult.js";

/** Reads the answer to a box that offers "Yes" and "No", and refuses any other. */
export const isYes = chooseBy<DialogResult, boolean>("KelmEnums.DialogResult", {
  [DialogResult.Yes]: true,
  [DialogResult.No]: false,
});
