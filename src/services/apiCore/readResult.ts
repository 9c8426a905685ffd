import { HttpQueryResult } from "../../codes/application/HttpQueryResult.js";
import { readReply } from "../../foundation/ajax/replies.js";
import type { Constructor } from "../../foundation/building/CtorMapping.js";
import type { HttpResult } from "../../records/fsvCore/HttpResult.js";

/** The typed result of a call. A reply that is missing or can't be read is a failure, so that the caller goes on. */
export const readResult = <R extends HttpResult>(reply: object | null, Class: Constructor<R>): R =>
  readReply(reply, Class, (error) => Object.assign(new Class(), { Result: HttpQueryResult.ServerError, Error: error }));
