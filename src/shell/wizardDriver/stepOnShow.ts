import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { globals } from "../../shared.js";
import type { InvoiceStepJumper } from "../../wizard/steps/jumpers/InvoiceStepJumper.js";
import type { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";

/** A step with a screen, on the stack that all wizards share. */
export interface ContextEntry {
  readonly model: object;
  readonly jumper: InvoiceStepJumper;
  readonly wizard: InvoiceStepAdmWizard;
  /** Leaves the step forward. */
  readonly nextCallback: () => void;
}

/** Tells the host which step is on show, if any. */
export function publishStep(entry: Omit<ContextEntry, "nextCallback"> | undefined): void {
  globals.TheInvoiceStepContext = entry?.model ?? null;
  globals.TheStepJumper = entry?.jumper ?? null;
  globals.InvoiceStepWizard = entry?.wizard ?? null;
  globals.TheMainContext = entry?.wizard._invoiceStepContext ?? null;
}

/** One of the published objects, for what the host can only ask while a step is on show. */
export function onShow<T>(published: T | null): T {
  if (!published) throw new InvalidOperationException("Aucune étape du tunnel n'est affichée.");
  return published;
}

/** Refuses the model of another step. */
export function modelAs<T>(model: object, Class: abstract new (...args: never[]) => T): T {
  if (model instanceof Class) return model;
  throw new InvalidOperationException(`L'étape affichée n'a pas un modèle de type ${Class.name}.`);
}

export const modelOnShow = <T>(Class: abstract new (...args: never[]) => T): T =>
  modelAs(onShow(globals.TheInvoiceStepContext), Class);
