import type { UiElementType } from "../../codes/application/UiElementType.js";
import { engine } from "../../shared.js";

export class ProgressBar {
  min = 0;
  max = 0;

  type(): UiElementType {
    return engine.UiElementType.ProgressBar;
  }
}
