/** Stands where a count would be written that has no limit. */
export const htmlStringForInfiniteSpan = "<span>∞</span>";
