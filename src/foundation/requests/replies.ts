import { globals } from "../../shared.js";
import { describeThrown } from "../exceptions/describeThrown.js";
import { InvalidTypeException } from "../exceptions/InvalidTypeException.js";
import type { Constructor } from "../model/CtorMapping.js";
import { buildWithProperties } from "../model/Prototype.js";
import type { ResultBase } from "./ResultBase.js";
import { ResultStatus } from "./ResultStatus.js";
import { type DataClass, type Rebuilt, rebuildDatas } from "./rebuildDatas.js";

export function failedResult<R extends ResultBase>(Class: Constructor<R>, error: string | null): R {
  const result = new Class();
  result.Status = ResultStatus.Error;
  result.Error = error;
  return result;
}

const partsOfResult = ["Status", "DeleteStatus", "IsSuccess", "Item", "RdvsIds"];

/**
 * Whether a reply has a message and nothing of a result. So a web server refuses an expired login, before the
 * application hears of the request, and the host may pass it on like an answer.
 */
export function isBareMessage(data: unknown): data is { Message: string } {
  const reply = data as Partial<Record<string, unknown>> | null;
  return Boolean(reply?.Message) && partsOfResult.every((name) => (reply?.[name] ?? false) === false);
}

/** The result that a reply describes. A reply that can't be read is a failure too, which `fail` describes. */
export function readReply<R extends object>(
  data: unknown,
  Class: Constructor<R>,
  fail: (error: string | null) => R,
  complete?: (result: R) => void,
): R {
  if (typeof data !== "object" || data === null || Array.isArray(data)) return fail(null);
  try {
    const result = buildWithProperties(data, Class);
    complete?.(result);
    return result;
  } catch (error) {
    const { message, stack } = describeThrown(error);
    globals.tracer.error(stack || message);
    return fail(message);
  }
}

/** Turns the received data into what the request asks for. `hint` ends the message when they can't be that. */
export function rebuildReceived<C extends DataClass | undefined>(
  member: string,
  data: unknown,
  dataClass?: C,
  hint = "",
): Rebuilt<C> | null {
  if (!dataClass) return data as Rebuilt<C>;
  if (typeof dataClass === "object" && !Array.isArray(data)) {
    throw new InvalidTypeException(
      `${member} devrait être un tableau ou le type spécifié « ${dataClass[0].name}[] » est erroné.${hint}`,
    );
  }
  return rebuildDatas(data, dataClass) as Rebuilt<C>;
}
