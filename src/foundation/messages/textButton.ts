import type { IDialogResultTextButton } from "./ButtonInfo.js";
import type { DialogResult } from "./DialogResult.js";

/** The icon is a name of the icon font, such as "check". "Ok" and "Yes" are important unless said otherwise. */
export const textButton = (
  buttonText: string,
  dialogResult: DialogResult,
  icon: string | null = null,
  isImportant?: boolean,
): IDialogResultTextButton => ({
  buttonText,
  dialogResult,
  ...(icon !== null && { htmlImage: `<i class='qfx qfx-${icon}'></i>` }),
  ...(isImportant !== undefined && { isImportant }),
});
