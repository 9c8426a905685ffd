import { type JsonOutcome, openJsonRequest } from "./postJson.js";

type Query = Readonly<Record<string, string | number | boolean>>;

/** Reads a JSON reply from the page, with the parameters in the address. */
export function getJson(url: string, query: Query, timeout: number, callback: (outcome: JsonOutcome) => void): void {
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  openJsonRequest("GET", `${url}?${parameters.join("&")}`, timeout, callback).send();
}
