import { buildParamJSon } from "../objects/Json.js";

/** What the server reads of a record or a group. */
export const asSent = (value: object) => JSON.parse(buildParamJSon(value));
