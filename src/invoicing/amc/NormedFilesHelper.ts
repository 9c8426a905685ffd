import type { NormedFileType } from "../../codes/amcPhase/NormedFileType.js";
import type { NFSavingContext } from "../../records/amc/normedFiles/NFSavingContext.js";

/**
 * Lets the user import a normed file, and calls back when that is over. The engine has no way to choose a file,
 * so it imports nothing; a page that has one replaces this service on `engine`.
 */
export function importFile(
  _context: NFSavingContext,
  _controllerName: string,
  _type: NormedFileType,
  callback: () => void,
): void {
  callback();
}
