import { patientDay } from "../checks/patientDay.js";
import type { NgapCareSession } from "./NgapCareSession.js";
import { NgapCareSessionItem } from "./NgapCareSessionItem.js";

/**
 * Of a day's nursing packages (BSx) one is invoiced, and each other visit only keeps its travel (IFI). Care that is
 * invoiced later for such a visit is still care beside a package.
 */
export function noteOmittedPackages(sessions: readonly NgapCareSession[]): void {
  const invoiced = sessions.flatMap(({ careSessionItems }) =>
    careSessionItems.filter((act) => act.isAlreadyInvoiced()),
  );
  const packages = new Map(
    invoiced.filter(({ allowance }) => allowance.isBsx()).map((act) => [packageKeyOf(act), act]),
  );
  for (const session of packages.size ? sessions : []) {
    session.omittedPackages = session.careSessionItems
      .filter((act) => act.isAlreadyInvoiced() && act.isIfi() && !hasItsCare(act, session))
      .flatMap((ifi) => {
        const paid = packages.get(packageKeyOf(ifi));
        // The IFI has the ratio that the package was entered with.
        return paid
          ? new NgapCareSessionItem(ifi.invoice, ifi.invoiceItem, paid.allowance, paid.allowanceDiverse, paid.ngap)
          : [];
      })
      .filter((act) => act.hasNgap());
  }
}

/** Another prescription's IFI is its own: where several patients live, each visit must name an act that brings one. */
function packageKeyOf({ invoice, invoiceItem }: NgapCareSessionItem): string {
  const { Patient, PrescriberId, PrescriptionDate } = invoice;
  return [patientDay(Patient, invoiceItem.RdvDate), PrescriberId, PrescriptionDate?.getTime()].join("|");
}

/** A Covid supplement is of the same care, but has no name. */
const hasItsCare = (ifi: NgapCareSessionItem, { careSessionItems }: NgapCareSession) =>
  careSessionItems.some(
    (act) => act !== ifi && act.hasNgap() && act.invoiceItem.RdvTreatmentCareId === ifi.invoiceItem.RdvTreatmentCareId,
  );
