// biome-ignore lint/suspicious/noExplicitAny: a host has none of the engine's types.
export type Json = any;

const instant = /^\d{4}-\d\d-\d\dT[\d:]{8}\.\d{3}Z$/;
const pad = (value: number) => String(value).padStart(2, "0");

/** The engine writes dates as UTC and reads them as local time, so whoever answers it turns them into local texts. */
export const readJson = (text: string): Json =>
  JSON.parse(text, (_name, value) =>
    typeof value === "string" && instant.test(value) ? toLocal(new Date(value)) : value,
  );

function toLocal(date: Date): string {
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(pad).join("-");
  return `${day}T${[date.getHours(), date.getMinutes(), date.getSeconds()].map(pad).join(":")}`;
}
