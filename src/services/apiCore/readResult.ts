import { HttpQueryResult } from "../../codes/application/HttpQueryResult.js";
import type { Constructor } from "../../foundation/building/CtorMapping.js";
import { buildWithProperties } from "../../foundation/building/Prototype.js";
import type { HttpResult } from "../../records/fsvCore/HttpResult.js";
import { globals } from "../../shared.js";

/** The typed result of a call. A reply that is missing or can't be read is a failure, so that the caller goes on. */
export function readResult<R extends HttpResult>(reply: object | null, Class: Constructor<R>): R {
  try {
    if (reply) return buildWithProperties(reply, Class);
    return failedResult(Class, null);
  } catch (error) {
    const { message, stack } = error as Error;
    globals.tracer.error(stack || message);
    return failedResult(Class, message);
  }
}

const failedResult = <R extends HttpResult>(Class: Constructor<R>, error: string | null): R =>
  Object.assign(new Class(), { Result: HttpQueryResult.ServerError, Error: error });
