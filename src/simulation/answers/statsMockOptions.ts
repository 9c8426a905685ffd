/*
 * Acknowledges the daily Java version statistic with an empty result.
 */
import { answerTo } from "./answerTo.js";

export const getSendJavaVersionToServerMockOptions = () => answerTo("Stats/TreatDailyJavaVersionStat", () => ({}));
