import { hasSomeOf } from "../../foundation/enums/isOneOf.js";

/** How far the wizard refreshes a step that it goes back to. The members are flags. */
export enum InvoiceStepJumperReloadType {
  None = 0,
  /** Loads the step's page again. */
  Reload = 1,
  /** Destroys the step before it is shown again, which also takes back its share of the progress. */
  Destroy = 2,
}

export const InvoiceStepJumperReloadTypeHelper = {
  isReload: hasSomeOf(InvoiceStepJumperReloadType.Reload),
  isDestroy: hasSomeOf(InvoiceStepJumperReloadType.Destroy),
};
