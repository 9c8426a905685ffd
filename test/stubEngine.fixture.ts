import { onTestFinished } from "vitest";
import { engine } from "../src/shared.js";

/** Replaces published classes or services until the running test ends. */
export function stubEngine(doubles: Readonly<Record<string, unknown>>): void {
  const originals = Object.entries(engine).filter(([name]) => name in doubles);
  Object.assign(engine, doubles);
  onTestFinished(() => {
    for (const name of Object.keys(doubles)) Reflect.deleteProperty(engine, name);
    Object.assign(engine, Object.fromEntries(originals));
  });
}
