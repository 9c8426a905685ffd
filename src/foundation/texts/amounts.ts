/**
 * Rounds to a count of decimals, halves upwards; a negative count rounds to tens, hundreds and so on. The first
 * of two stages keeps four more decimals, so that 1.005, whose stored form lies just below the half, gives 1.01.
 */
export function round(value: number, fractionDigits = 0): number {
  if (fractionDigits === 0) return Math.round(value);
  const unit = 10 ** Math.abs(fractionDigits);
  // Adding 0 drops the sign of the negative zero that 18.2 - 10.92 - 7.28 would leave.
  return fractionDigits > 0
    ? Math.round(Math.round(value * 10 ** (fractionDigits + 4)) / 10000) / unit + 0
    : Math.round(Math.round(value / unit) * unit);
}

/** Amounts are compared in whole cents. */
export const toCents = (euros: number): number => round(round(euros, 2) * 100);

/** An amount as users read it: "2 500.50 €". A missing amount gives an empty text. */
export function toCurrencyFormat(
  amount: number | null | undefined,
  emptyIfZero = false,
  fractionDigits = 2,
  monetarySymbol = true,
): string {
  if (amount == null || (emptyIfZero && amount === 0)) return "";
  const grouped = round(amount, fractionDigits)
    .toFixed(fractionDigits)
    .replace(/^-?\d+/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, " "));
  return monetarySymbol ? `${grouped} €` : grouped;
}
