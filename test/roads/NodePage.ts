import { readFileSync } from "node:fs";
import { setImmediate } from "node:timers/promises";
import { compileFunction } from "node:vm";
import { hostPageModules } from "../../src/modules.js";
import type { Globals } from "../../src/shared.js";
import type { HostMessage } from "../browser/HostDouble.js";
import type { EnginePage } from "./EnginePage.js";

const compiled = new Map<string, ReturnType<typeof compileFunction>>();
const silent = { log() {}, error() {} };

/**
 * The built package without a browser. Each page hands the scripts a global object of its own, which is much
 * faster than a context of `node:vm`, and its timers don't wait.
 */
export class NodePage implements EnginePage {
  readonly errors: string[] = [];
  /** The milliseconds that the page's code has run. */
  busyTime = 0;
  private readonly sent: HostMessage[] = [];
  private readonly tasks: (() => void)[] = [];
  private readonly register = {};
  readonly globals: object;

  constructor(level: Globals["MOCKING_MOBILE_LEVEL"] = "OFF") {
    const handle = (name: string, json: string, callbackId?: string) => this.sent.push({ name, json, callbackId });
    const appendChild = ({ src, onload }: { src: string; onload(): void }) => {
      this.load(src.replace(/\?.*/, ""));
      this.tasks.push(onload);
    };
    const document = {
      createElement: () => ({}),
      getElementById: () => null,
      dispatchEvent() {},
      head: { appendChild },
    };
    this.globals = { NativeHost: { handle }, document, MOCKING_MOBILE_LEVEL: level };
    // The first script assigns the register to the global object, and all of them use it by its bare name.
    Object.defineProperty(this.globals, "daxoModules", {
      get: () => this.register,
      set: (register) => Object.assign(this.register, register),
    });
    for (const { script } of hostPageModules) this.load(`Scripts/kelm/${script}.js`);
  }

  async run(script: string): Promise<HostMessage[]> {
    const start = performance.now();
    this.tasks.push(() => this.evaluate(script));
    for (let task = this.tasks.shift(); task; task = this.tasks.shift()) {
      try {
        task();
      } catch (error) {
        this.errors.push(String((error as Error).stack));
      }
      await setImmediate();
    }
    this.busyTime += performance.now() - start;
    return this.sent.splice(0);
  }

  async read(expression: string): Promise<string> {
    return JSON.stringify(this.evaluate(`return (${expression}) ?? null`));
  }

  private evaluate(script: string): unknown {
    return compileFunction(script, [], { contextExtensions: [this.globals] })();
  }

  private load(path: string): void {
    const names = ["globalThis", "daxoModules", "console", "setTimeout"];
    const filename = `dist/${path}`;
    const script = compiled.get(path) ?? compileFunction(readFileSync(filename, "utf8"), names, { filename });
    compiled.set(path, script);
    script(this.globals, this.register, silent, (task: () => void) => this.tasks.push(task));
  }
}
