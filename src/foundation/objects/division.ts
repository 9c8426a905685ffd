/** Whole quotient and remainder, where the remainder has the sign of the divisor: -9 by 4 gives -3 and 3. */
export function div(dividend: number, divisor: number): { q: number; r: number } {
  const q = Math.floor(dividend / divisor);
  return { q, r: dividend - q * divisor };
}

export const rest = (dividend: number, divisor: number): number => div(dividend, divisor).r;
