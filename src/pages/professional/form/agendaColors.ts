import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { globals } from "../../../shared.js";

/** Stands for no colour while the form is open: a palette can't be bound to nothing. */
export const emptyColor = "#000000";

/** One row of tiles, both palettes together. */
export const offeredColorCount = 13;

const nurseColors = ["#6eb138", "#285b2e", "#458787", "#1a6ea5", "#153d8a"];

const mainColorsOf = chooseBy<eLogicielType, readonly string[]>("KelmEnums.eLogicielType", {
  [eLogicielType.Tarvo]: nurseColors,
  [eLogicielType.Dremani]: nurseColors,
  [eLogicielType.Quinel]: nurseColors,
  [eLogicielType.Sorvath]: ["#e42063", "#aa3062", "#c366a1", "#825c9e", "#3c62a7"],
});

// Stored colours are compared as texts, so "#880E4F" keeps its capitals.
const additionalColors = `
  #dc3b41 #ff7f27 #22b14c #00a2e8 #a349a4 #b97a57 #ffc90e #ffaec9 #d50000 #e65100 #64dd17 #37474f
  #aa00ff #4e342e #ffc107 #880E4F #ff1744 #ff6d00 #76ff03 #546e7a #d500f9 #795548 #ffea00 #c51162
  #ff5252 #ffab40 #b2ff59 #78909c #e040fb #bcaaa4 #ffff00 #f50057 #ff8a80 #ffd180 #ccff90 #b0bec5
  #ea80fc #d7ccc8 #ffff8d #ff4081 #285ead #22b2a8 #c6a620 #e2883d #557099 #d63856 #720f43 #eaad24
  #7a07aa #288fbc #6d994b #63521a #632b1a #6b9160 #0b2954 #b26500 #b75555 #37935c #2e3d3a #a07c0a`
  .trim()
  .split(/\s+/);

/** The colours that nobody has yet. */
export function freeColors(usedColors: readonly string[]): { main: string[]; additional: string[] } {
  const isFree = (color: string) => !usedColors.includes(color);
  const main = mainColorsOf(globals.KelmConfig.logicielType).filter(isFree);
  return { main, additional: additionalColors.filter(isFree).slice(0, offeredColorCount - main.length) };
}
