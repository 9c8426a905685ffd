import type { HostMessage } from "../browser/HostDouble.js";
import { answerCardCall } from "./cardServices.js";
import type { EnginePage } from "./EnginePage.js";
import { type Json, readJson } from "./json.js";
import { PracticeServer } from "./PracticeServer.js";

export interface Message extends HostMessage {
  /** The request's path, the card function, the view, the step, or "Alert: " and the title. */
  readonly subject: string;
  readonly request: Json;
}

/** Stands between the host and the engine, and gives what is replied in place of the proper reply. */
export type Meddler = (message: Message, properReply: () => Promise<unknown>) => Promise<unknown[]>;

const operations = "MobileUiProvider.singleton.ui2engine";

/** A phone's app. It sees only JSON text, evaluates only what a host may, and has the user answer its screens. */
export class Host {
  /** All that the engine has sent, but for its log. */
  readonly messages: Message[] = [];
  /** The JSON texts of the replies. */
  readonly replies: string[] = [];
  /** The views, screens and alerts that wait for the user; the last is on top. */
  readonly screens: Message[] = [];
  meddler: Meddler = async (_message, properReply) => [await properReply()];
  private result: Json;

  private constructor(
    readonly page: EnginePage,
    readonly server: PracticeServer,
  ) {}

  static async open(page: EnginePage, serviceName = "TarvoOlvaMobile"): Promise<Host> {
    const host = new Host(page, await PracticeServer.open());
    await host.run(`DaxoEngineInit("${serviceName}", () => {})`);
    return host;
  }

  get screen(): Message | undefined {
    return this.screens.at(-1);
  }

  subjects(): string[] {
    return this.messages.map(({ subject }) => subject);
  }

  requestsOf(subject: string): Json[] {
    return this.messages.filter((message) => message.subject === subject).map(({ request }) => request);
  }

  /** Evaluates an operation of the engine, with a callback behind the arguments for those that take one. */
  call(operation: string, ...values: unknown[]): Promise<void> {
    return this.run(`${operations}.${operation}(${values.map((value) => JSON.stringify(value)).join(", ")})`);
  }

  /** An operation with a callback, whose screens the user answers meanwhile. */
  async ask(operation: string, values: unknown[], user?: () => Promise<void>): Promise<Json> {
    const callback = `(result) => NativeHost.handle("Result", JSON.stringify(result))`;
    this.result = undefined;
    await this.run(
      `${operations}.${operation}(${[...values.map((value) => JSON.stringify(value)), callback].join(", ")})`,
    );
    await user?.();
    return this.result;
  }

  /** Answers the screen on top, which must be the one that is named. */
  async answer(subject: string, reply: unknown): Promise<void> {
    const screen = this.screens.pop();
    if (screen?.subject !== subject) throw new Error(`${subject} was due, but the host shows ${screen?.json}`);
    await this.reply(screen, async () => reply);
  }

  /** Keeps the reply to the next such message back, though the work is done. The result delivers it, or another. */
  delay(subject: string): (reply?: unknown) => Promise<void> {
    const { meddler } = this;
    let due: [Message, unknown] | undefined;
    this.meddler = async (message, properReply) => {
      if (due || message.subject !== subject) return meddler(message, properReply);
      due = [message, await properReply()];
      return [];
    };
    return (reply) => {
      if (!due) throw new Error(`No reply to ${subject} is due, after ${this.subjects().slice(-3)}`);
      return this.deliver(due[0], [reply ?? due[1]]);
    };
  }

  async read(expression: string): Promise<Json> {
    return readJson(await this.page.read(expression));
  }

  /** Runs a script, and serves the requests that follow from it. */
  async run(script: string): Promise<void> {
    for (const message of await this.page.run(script)) await this.receive(message);
  }

  private async receive(sent: HostMessage): Promise<void> {
    const { name, json, callbackId } = sent;
    if (name.startsWith("Logger")) return;
    const request = readJson(json);
    if (name === "Result") {
      this.result = request;
      return;
    }
    const subject =
      name === "AlertOpen"
        ? `Alert: ${request.title}`
        : (request.view ?? request.step ?? request.action ?? request.url ?? name);
    const message = { ...sent, subject, request };
    this.messages.push(message);
    if (name === "PerformPost")
      await this.reply(message, async () => ({ status: "OK", data: await this.server.answer(request) }));
    else if (name === "SV-Api") await this.reply(message, async () => answerCardCall(request));
    else if (callbackId) this.screens.push(message);
  }

  private async reply(message: Message, properReply: () => Promise<unknown>): Promise<void> {
    await this.deliver(message, await this.meddler(message, properReply));
  }

  /** Also for a reply that a meddler has kept back. */
  async deliver(message: Message, replies: unknown[]): Promise<void> {
    const texts = replies.map((reply) => JSON.stringify(reply));
    this.replies.push(...texts);
    await this.run(texts.map((text) => `WebViewBridge.invokeCallback("${message.callbackId}", ${text})`).join(";\n"));
  }
}
