import { pageHandlers } from "../../platform/page.js";

/** Tells the developer of a class that lists can't find its objects; gives an empty text. */
export function missingFilterValue(row: object): string {
  pageHandlers.alert(
    `La méthode « getFilterValue():any » n'est pas définie sur la classe « ${row.constructor.name} ».`,
  );
  return "";
}
