/*
 * Keeps a popup's elements in one ordered list, which callers extend at the end or at a position
 * and read back by kind.
 */
import { ArgumentException } from "../exceptions/ArgumentException.js";
import type { ButtonInfo } from "./ButtonInfo.js";
import type { UiElementType } from "./UiElementType.js";

export interface UiElement {
  type(): UiElementType;
}

/** The buttons and progress bars of a popup, in their order. */
export class UiElementManager {
  readonly elements: UiElement[] = [];

  add(element: UiElement): void {
    this.elements.push(element);
  }

  insert(index: number, element: UiElement): void {
    // An index equal to the length appends. Without the check, splice would count a negative index
    // from the end and clamp one that is too large.
    if (index < 0 || index > this.elements.length) {
      throw new ArgumentException(
        "L'index doit être supérieur ou égal à 0 et inférieur ou égal à la taille des éléments",
      );
    }
    this.elements.splice(index, 0, element);
  }

  byType(type: UiElementType.ButtonInfo): ButtonInfo[];
  byType(type: UiElementType): UiElement[];
  byType(type: UiElementType): UiElement[] {
    // Compares what `type()` returns, not the class.
    return this.elements.filter((element) => element.type() === type);
  }
}
