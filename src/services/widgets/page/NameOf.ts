/** A member's name that the compiler checks. */
export const of = <T>(key: keyof T & string, _instance?: T): string => key;
