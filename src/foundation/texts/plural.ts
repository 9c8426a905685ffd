/** The ending of a regular plural. In French, 0 takes the singular. */
export const plural = (count: number): string => (count > 1 ? "s" : "");

/** "1 jour", "3 jours". */
export const counted = (count: number, noun: string): string => `${count} ${noun}${plural(count)}`;
