import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { isDefined } from "../../foundation/enums/Enum.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { readReply } from "../../foundation/requests/replies.js";
import type { HttpResult } from "../../records/groups/results/HttpResult.js";

/** The typed result of a call. A reply that is missing or can't be read is a failure, so that the caller goes on. */
export function readResult<R extends HttpResult>(reply: object | null, Class: Constructor<R>): R {
  const result = readReply(reply, Class, (error) => serverError(Class, error));
  return isWellFormed(result) ? result : serverError(Class, null);
}

/**
 * The result of a function that always brings groups: a formatting, a securing, a pricing, a card read. Codes that
 * a reply omits mean success, so only the missing data tell a success from a reply of another kind.
 */
export function readDataResult<R extends HttpResult>(reply: object | null, Class: Constructor<R>): R {
  const result = readResult(reply, Class);
  return result.isSuccess() && !isObject(result.Data) ? serverError(Class, result.Error) : result;
}

const serverError = <R extends HttpResult>(Class: Constructor<R>, error: string | null): R =>
  Object.assign(new Class(), { Result: HttpQueryResult.ServerError, Error: error });

const isObject = (value: unknown): value is object => typeof value === "object" && value !== null;

function isWellFormed({ Result, ApiResult, Data, Error: error, Title, Message, Solution, StackTrace }: HttpResult) {
  if (![error, Title, Message, Solution, StackTrace].every((text) => typeof (text ?? "") === "string")) return false;
  if (Result === HttpQueryResult.Success) return Number.isInteger(ApiResult) && (!isObject(Data) || holdsGroups(Data));
  if (Result === HttpQueryResult.STRIncompatibility) return Data == null || isObject(Data);
  return isDefined(HttpQueryResult, Result);
}

/** Whether every member that is named like a group (`G160`, `G16X0`) holds a group, a list of groups or nothing. */
const holdsGroups = (content: object): boolean =>
  Object.entries(content).every(
    ([name, value]) =>
      !/^G\d/.test(name) || [value ?? []].flat().every((group) => isObject(group) && holdsGroups(group)),
  );
