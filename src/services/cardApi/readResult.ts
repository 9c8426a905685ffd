import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { readReply } from "../../foundation/requests/replies.js";
import type { HttpResult } from "../../records/groups/results/HttpResult.js";

/** The typed result of a call. A reply that is missing or can't be read is a failure, so that the caller goes on. */
export const readResult = <R extends HttpResult>(reply: object | null, Class: Constructor<R>): R =>
  readReply(reply, Class, (error) => Object.assign(new Class(), { Result: HttpQueryResult.ServerError, Error: error }));
