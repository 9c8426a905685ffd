const hour = 3_600_000;
const parisHour = new Intl.DateTimeFormat("en", { timeZone: "Europe/Paris", hour: "numeric", hourCycle: "h23" });

/** The moment at which the clocks of Paris show what the device's clock shows at the given date. */
export function fromParisTime(date: Date): Date {
  const wallClock = date.getTime() - date.getTimezoneOffset() * 60_000;
  // Paris is one or two hours ahead. Its clocks change at such times that the earlier moment tells which.
  const earliest = new Date(wallClock - 2 * hour);
  const hoursAhead = (Number(parisHour.format(earliest)) - earliest.getUTCHours() + 24) % 24;
  return new Date(wallClock - hoursAhead * hour);
}
