import { convertTimeStampFormatToDate } from "../../foundation/model/Prototype.js";

/** A rebuild only reads "08:00:00" as a date under the name `Hour`; under any other the text is still there. */
export const toReceivedTime = (time: Date | string | null | undefined): Date | null =>
  time instanceof Date ? time : convertTimeStampFormatToDate(time);
