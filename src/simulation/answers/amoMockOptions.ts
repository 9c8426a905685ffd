import { Amo } from "../../records/amo/Amo.js";
import { answerTo } from "./answerTo.js";

/** The funds have their codes only: no identifier and no name. */
export const getOrCreateItemsMockOptions = () =>
  answerTo<{ _amoCodes: readonly string[] }>("Amo/GetOrCreateItems", ({ _amoCodes }) => ({
    Item: _amoCodes.map((code) => new Amo(code)),
  }));
