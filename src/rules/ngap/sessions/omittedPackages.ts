import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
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
  const packages = new Map(invoiced.filter(({ allowance }) => allowance.isBsx()).map((act) => [dayOf(act), act]));
  for (const session of packages.size ? sessions : []) {
    session.omittedPackages = session.careSessionItems
      .filter((act) => act.isAlreadyInvoiced() && act.isIfi() && !isOfOtherCare(act, session))
      .flatMap((ifi) => {
        const paid = packages.get(dayOf(ifi));
        // The IFI has the ratio that the package was entered with.
        return paid
          ? new NgapCareSessionItem(ifi.invoice, ifi.invoiceItem, paid.allowance, paid.allowanceDiverse, paid.ngap)
          : [];
      })
      .filter((act) => act.hasNgap());
  }
}

const dayOf = ({ invoice, invoiceItem }: NgapCareSessionItem) => patientDay(invoice.Patient, invoiceItem.RdvDate);

/** Where several patients live, a visit without a package names an IFI beside its acts, in their invoice. */
const isOfOtherCare = (ifi: NgapCareSessionItem, { careSessionItems }: NgapCareSession) =>
  careSessionItems.some((act) => act !== ifi && act.hasNgap() && (isOfSameCare(act, ifi) || isPaidAlone(act, ifi)));

/** A Covid supplement is of the same care too, but has no name. */
const isOfSameCare = (act: NgapCareSessionItem, ifi: NgapCareSessionItem) =>
  act.invoiceItem.RdvTreatmentCareId === ifi.invoiceItem.RdvTreatmentCareId;

/** Beside a package technical care is paid as AMX, and nursing care not at all. */
const isPaidAlone = (act: NgapCareSessionItem, ifi: NgapCareSessionItem) =>
  act.invoice === ifi.invoice && !act.isFree() && isUnpackaged(act.allowanceCode);

const isUnpackaged = isOneOf<string>(AllowanceCode.AMI, AllowanceCode.AIS);
