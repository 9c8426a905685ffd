import { onTestFinished } from "vitest";
import { last } from "../../foundation/lists/elements.js";
import { globals } from "../../shared.js";
import { Engine2UiProvider } from "./Engine2UiProvider.js";
import { UiProvider } from "./UiProvider.js";

type Opener = Extract<keyof Engine2UiProvider, `open${string}`>;

/** Stands in for the host's screens: each stays open, with its first argument as its model, until the test answers. */
export class ScreenDouble extends Engine2UiProvider {
  /** The openers that were called, the oldest first. */
  readonly opened: Opener[] = [];
  /**
   * Parallel to the stack of models. A direct `pushModel` or `popModel` in a test would put the
   * two out of step.
   */
  private readonly callbacks: unknown[] = [];

  /**
   * The singleton is shared by the whole engine, so the previous one is put back when the running
   * test finishes. It has to be called within a test or its hooks for `onTestFinished` to work.
   */
  static install(): ScreenDouble {
    const screens = new ScreenDouble();
    const original = UiProvider.singleton;
    UiProvider.singleton = new UiProvider(screens);
    onTestFinished(() => {
      UiProvider.singleton = original;
    });
    return screens;
  }

  /** Leaves the screen on top; its callback receives these values. */
  answer(...values: unknown[]): void {
    // The model goes before the callback runs, so a callback that opens a further screen pushes
    // onto a stack that no longer holds this one.
    this.popModel();
    const callback = this.callbacks.pop();
    if (typeof callback !== "function") throw new Error("No screen is open");
    callback(...values);
  }

  openSelectEditStsActionRequired = this.opener("openSelectEditStsActionRequired");
  openEditInvoiceItemsRequired = this.opener("openEditInvoiceItemsRequired");
  openEditAmoPartRequired = this.opener("openEditAmoPartRequired");
  openEditAmcAmountRequired = this.opener("openEditAmcAmountRequired");
  openEditIkAbatementRate = this.opener("openEditIkAbatementRate");
  openSelectAmcFormulaRequired = this.opener("openSelectAmcFormulaRequired");
  openEditParamsRequired = this.opener("openEditParamsRequired");
  openRelevantConventionsRequired = this.opener("openRelevantConventionsRequired");
  openSelectAmcConventionAbsenceActionRequired = this.opener("openSelectAmcConventionAbsenceActionRequired");
  openAmcConventionListRequired = this.opener("openAmcConventionListRequired");
  openEditAmcConventionRequired = this.opener("openEditAmcConventionRequired");

  /**
   * Each opener takes its callback as the last argument, whatever stands between. For the choice
   * of a formula the model is therefore the array of formulas, and the title is dropped.
   */
  private opener(name: Opener) {
    return (model: object, ...others: unknown[]): void => {
      if (globals.TheWaitPopupManager.isOpen()) throw new Error("The wait popup covers the screen.");
      this.opened.push(name);
      this.pushModel(model);
      this.callbacks.push(last(others));
    };
  }
}
