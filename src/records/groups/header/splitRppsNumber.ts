/** Groups hold the ten characters of an RPPS number and its key in two fields. */
export const splitRppsNumber = (rpps: string): [number: string, key: string] => [rpps.slice(0, 10), rpps.charAt(10)];
