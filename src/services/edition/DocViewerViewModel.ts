/*
 * Moves a contrast threshold between 25, 100 and 175, and marks a direction's link as disabled
 * once its bound is reached. The page's own model is edited in place, so it must be observable.
 */
import type { HtmlElement } from "../../platform/elements.js";
import { EditionViewModel } from "./EditionViewModel.js";

/** What is read here of the viewer's own model, which its page brings. */
class DocViewerPageModel {
  tresholds?: { isTresholdRecomputingAvailable(): boolean } | null;
}

type Link = Pick<HtmlElement, "classList"> | null | undefined;

const [lowestThreshold, middleThreshold, highestThreshold] = [25, 100, 175];
/**
 * Equals both gaps between the three thresholds, so a step lands exactly on a bound and the
 * equality tests below hold.
 */
const thresholdStep = 75;

/** The viewer of a scanned document, which offers three contrasts. */
export class DocViewerViewModel extends EditionViewModel<DocViewerPageModel> {
  tresholdStartValue = middleThreshold;
  tresholdId = 8;
  // The page sets its links.
  previousThresholdLink?: Link;
  nextThresholdLink?: Link;

  constructor(pageModel: object) {
    super(pageModel, DocViewerPageModel, true);
  }

  uiIsTresholdRecomputingAvailable(): boolean {
    return this.model.tresholds?.isTresholdRecomputingAvailable() ?? false;
  }

  setPreviousThreshold(): void {
    this.stepThreshold(-thresholdStep, lowestThreshold, this.previousThresholdLink, this.nextThresholdLink);
  }

  setNextThreshold(): void {
    this.stepThreshold(thresholdStep, highestThreshold, this.nextThresholdLink, this.previousThresholdLink);
  }

  /**
   * From 100, a step up gives 175 and disables the next link; a step back gives 100 and enables it
   * again. At the bound the value stays.
   */
  private stepThreshold(step: number, bound: number, link: Link, oppositeLink: Link): void {
    if (this.tresholdStartValue !== bound) this.set("tresholdStartValue", this.tresholdStartValue + step);
    if (this.tresholdStartValue === bound) link?.classList.add("link-disabled");
    else oppositeLink?.classList.remove("link-disabled");
  }
}
