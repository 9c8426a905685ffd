/*
 * Numbers the browsers that are told apart and gives each its displayed name. The table has no
 * fallback, so a member added without a case makes `toName` throw.
 */
import { chooseBy } from "../enums/chooseBy.js";

/** The web browser. Its name completes sentences. */
export enum BrowserType {
  Chrome = 1,
  Edge = 2,
  Firefox = 3,
  IE = 4,
  Opera = 5,
  Safari = 6,
  Other = 7,
}

export const BrowserTypeHelper = {
  toName: chooseBy("kelm.enums.BrowserType", {
    [BrowserType.Chrome]: "Google Chrome",
    [BrowserType.Edge]: "Edge",
    [BrowserType.Firefox]: "Firefox",
    [BrowserType.IE]: "Internet Explorer",
    [BrowserType.Opera]: "Opera",
    [BrowserType.Safari]: "Safari",
    [BrowserType.Other]: "votre navigateur internet",
  }),
};
