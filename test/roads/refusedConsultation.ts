import { ePrescriptionType } from "../../src/codes/prescriptions/ePrescriptionType.js";
import { InvoicingRoad } from "./InvoicingRoad.js";
import { openPhone } from "./phone.js";
import { header } from "./User.js";

/** A TLS without other care is refused at the invoicing, and its question has been answered with "Non". */
export async function reachRefusedConsultation(options?: Parameters<typeof openPhone>[0]) {
  const phone = await openPhone(options);
  const { host, user, patient } = phone;
  const road = new InvoicingRoad(user, patient, { visits: { "08:00": ["TLS"] }, days: 1 });
  await road.start();
  await user.fill("PW_EditPrescriptionHeader", { ...header, type: ePrescriptionType.RemoteInspection });
  await road.goOn(() => host.subjects().includes("Invoice/GetInvoicesContext"));
  await user.press("Non");
  return { ...phone, road };
}
