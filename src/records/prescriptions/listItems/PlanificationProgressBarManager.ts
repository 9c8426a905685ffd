import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { sortMax } from "../../../foundation/objects/Values.js";
import * as GenericPortement from "../../../foundation/texts/GenericPortement.js";
import { plural } from "../../../foundation/texts/plural.js";
import { globals } from "../../../shared.js";

export interface PlanificationBar {
  readonly bar: string;
  readonly text: string;
}

/** Draws how far the sessions of a prescription are planned and invoiced. */
export class PlanificationProgressBarManager {
  html = "";

  /** The upper bar sets the planned against the prescribed, the lower one the invoiced against the done. */
  static getBarHtml(count: number, total: number, isTop: boolean): PlanificationBar {
    const isUnlimited = total >= sortMax;
    const share = isUnlimited ? 50 : shareOf(count, total);
    const countWord = agree(isTop ? "planifié" : "facturé", count);
    const totalWord = agree(isTop ? "prescrit" : "effectué", total);
    const totalText = isUnlimited ? GenericPortement.htmlStringForInfiniteSpan : total;
    return {
      bar: `<div><div style="width:${share}%;"></div><div style="width:${100 - share}%;"></div></div>`,
      text: `<div><span>${count} ${countWord}</span><span>${totalText} ${totalWord}</span></div>`,
    };
  }

  getBarsHtml(bars: readonly PlanificationBar[]): string {
    const joined = (part: keyof PlanificationBar) => bars.map((bar) => bar[part]).join("");
    this.html = `<div class="planificationBars">${joined("bar")}</div><div class="planificationText">${joined("text")}</div>`;
    return this.html;
  }
}

function shareOf(count: number, total: number): number {
  if (count > total) return 100;
  return total === 0 ? 0 : Math.round((100 * count) / total);
}

/** Physiotherapists count "séances", which are feminine; the others "rendez-vous". */
const agree = (participle: string, count: number): string =>
  participle + (globals.KelmConfig.logicielType === eLogicielType.Sorvath ? "e" : "") + plural(count);
