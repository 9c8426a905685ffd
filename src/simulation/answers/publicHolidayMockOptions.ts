import { ItemResult } from "../../foundation/requests/ItemResult.js";
import { answerTo } from "./answerTo.js";

export { getActivatedPublicHolidayDatesMockOptions } from "./publicHolidayMockOptionsBig.js";

/** No regional holiday is left to decide, unless `alter` adds some to the result. */
export const getUnsettedSpecificPublicHolidayTypesMockOptions = (
  alter?: ((result: ItemResult<unknown[]>) => void) | null,
) =>
  answerTo("PublicHoliday/GetUnsettedSpecificPublicHolidayTypes", () => {
    const result = new ItemResult<unknown[]>();
    result.Data = [];
    alter?.(result);
    return result;
  });
