/*
 * A numeric range, both ends 0 at first, that reports its kind to popup code.
 */
import { UiElementType } from "./UiElementType.js";

export class ProgressBar {
  min = 0;
  max = 0;

  type(): UiElementType {
    return UiElementType.ProgressBar;
  }
}
