import { CheckableItem } from "../../../foundation/model/CheckableItem.js";

/** Makes a checkable row of any object. */
export class CheckableObject<Item = object> extends CheckableItem {
  constructor(public item: Item) {
    super();
  }
}
