/*
 * Measures the engine's own time while a simulated user enters and invoices a month of visits.
 * Each sample admits a patient, signs in and plays the whole road, and then times the parsing and
 * writing of the messages that were exchanged. That JSON work is the yardstick, so the ratio stays
 * comparable between machines.
 */
import { Host } from "../../test/roads/Host.js";
import { InvoicingRoad } from "../../test/roads/InvoicingRoad.js";
import { NodePage } from "../../test/roads/NodePage.js";
import { User } from "../../test/roads/User.js";
import type { Benchmark } from "./Benchmark.js";

const runs = 9;
const month = { visits: { "08:00": ["PLU", "IM"], "18:00": ["IM"] }, days: 30 };

export const invoicingRoad: Benchmark = {
  name: "the engine's time to enter and invoice a month of visits, against parsing and writing its messages",
  limit: 30,
  async measure() {
    const page = new NodePage();
    const user = new User(await Host.open(page));
    const samples = [];
    while (samples.length < runs) samples.push(await timeRoad(page, user));
    // The two minima are taken separately and may come from different runs, since each is the
    // least disturbed time of its kind.
    const engineTime = Math.min(...samples.map(([time]) => time));
    const jsonTime = Math.min(...samples.map(([, time]) => time));
    console.log(`     the engine: ${engineTime.toFixed(0)} ms, the JSON: ${jsonTime.toFixed(1)} ms`);
    return engineTime / jsonTime;
  },
};

/** Only the page's time counts, not that of the host and the server. `initParams` has the tables loaded in each run. */
async function timeRoad(page: NodePage, user: User): Promise<[engine: number, json: number]> {
  const { host } = user;
  const road = new InvoicingRoad(user, await user.admit(), month);
  await user.signIn();
  // Clears the clock and both lists after the sign-in, so that only the road itself is counted.
  page.busyTime = host.messages.length = host.replies.length = 0;
  if ((await road.play()) !== "PW_PrescriptionSaved" || page.errors.length)
    throw new Error("The road saved no invoice");

  const start = performance.now();
  for (const text of [...host.messages.map(({ json }) => json), ...host.replies]) rewrite(text);
  return [page.busyTime, performance.now() - start];
}

/** A server's answer is a JSON text within the host's reply. */
function rewrite(text: string): void {
  const message = JSON.parse(text);
  // A reply with the status OK is parsed twice, first the envelope and then the text in `data`.
  if (message.status === "OK") JSON.stringify(JSON.parse(message.data));
  else JSON.stringify(message);
}
