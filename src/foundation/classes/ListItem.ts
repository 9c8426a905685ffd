import { pageHandlers } from "../../platform/page.js";

/** Base of the rows of the page lists. */
export class ListItem {
  /** The text by which the list's filter finds the row; every row class gives its own. */
  getFilterValue(): string {
    pageHandlers.alert(
      `La méthode « getFilterValue():any » n'est pas définie sur la classe « ${this.constructor.name} ».`,
    );
    return "";
  }
}
