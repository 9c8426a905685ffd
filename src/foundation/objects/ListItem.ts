import { missingFilterValue } from "../enums/missingFilterValue.js";

/** Base of the rows of the page lists. */
export class ListItem {
  /** The text by which the list's filter finds the row; every row class gives its own. */
  getFilterValue(): string {
    return missingFilterValue(this);
  }
}
