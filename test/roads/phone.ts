import { expect } from "vitest";
import { groupsOf } from "./cardServices.js";
import { Host } from "./Host.js";
import { InvoicingRoad } from "./InvoicingRoad.js";
import { NodePage } from "./NodePage.js";
import { User } from "./User.js";

/** The built package in Node, with a patient and her road. With a stored prescription it leads through step 350. */
export async function openPhone({ hasStoredPrescription = false } = {}) {
  const host = await Host.open(new NodePage());
  const user = new User(host);
  const [patient, otherPatient] = [await user.admit(), await user.admit()];
  if (hasStoredPrescription) {
    await user.signIn();
    await new InvoicingRoad(user, patient, { firstDay: 8 }).play("createPrescription");
    host.server.offersStoredPrescriptions = true;
  }
  // After the card, so that the road itself has to load every table.
  await user.signIn();
  host.messages.length = 0;
  const nextRoad = new InvoicingRoad(user, otherPatient, { firstDay: 15 });
  return { host, user, patient, otherPatient, road: new InvoicingRoad(user, patient), nextRoad };
}

export type Phone = Awaited<ReturnType<typeof openPhone>>;

/** Each stored invoice has the amounts and the mutual of the last formatting of its number. */
export function expectInvoicesToMatchFse(host: Host): void {
  const formatted = host.requestsOf("SSV_FormaterFactures").map(groupsOf);
  for (const { InvoiceNumber, TotalAmount, TotalAmo, TotalAmc, AmcSupport } of host.server.invoices) {
    const { G1910, G1321 } = formatted.findLast(({ G1110 }) => Number(G1110.P01) === InvoiceNumber);
    expect([TotalAmount, TotalAmo, TotalAmc]).toEqual([G1910.P02, G1910.P03, G1910.P06].map((cents) => cents / 100));
    expect(AmcSupport.MembershipNumber).toBe(G1321.P03);
  }
}
