import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { AmoSupportBase } from "./AmoSupportBase.js";

/** Some of a support's fields, on a support or on an editing model, where they may not be answered yet. */
export type SupportFields<Name extends keyof AmoSupportBase> = { [N in Name]?: AmoSupportBase[N] | null };

/** Copies fields so that a screen that shows the target follows. */
export function copyFields<Name extends keyof AmoSupportBase>(
  from: SupportFields<NoInfer<Name>> | null | undefined,
  to: SupportFields<NoInfer<Name>> | null | undefined,
  names: readonly Name[],
): void {
  if (!from) throw new ArgumentNullException("from");
  if (!to) throw new ArgumentNullException("to");
  for (const name of names) setPropertyValue<Record<string, unknown>, string>(to, name, from[name]);
}
