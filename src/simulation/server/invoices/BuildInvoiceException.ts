/*
 * Turns three obstacles to invoicing into messages for the user, each naming the patient or visit
 * and then the remedy. The constructor is private, so an instance comes from one of the static
 * factories, which return it and leave the throwing to the caller.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Rdv } from "../../../records/planning/Rdv.js";

/** Something is missing that the user must supply before invoicing again. */
export class BuildInvoiceException extends Exception {
  /**
   * Handlers that read `name` see the general one; only `instanceof` tells this class apart.
   */
  override name = "Exception";

  /**
   * Problem and remedy are parted by a blank line, on which the tests rely.
   */
  private constructor(problem: string, remedy: string) {
    super(`${problem}\n\n${remedy}`);
  }

  static localityNotAssigned(patient: Patient): BuildInvoiceException {
    return new BuildInvoiceException(
      `Aucune localité n'est assignée au patient « ${patient.getFullName()} ».`,
      "Veuillez assigner une localité et recommencer le processus de facturation.",
    );
  }

  /**
   * A patient whose locality is missing also fits here: the description is then empty.
   */
  static localityKilometerTypeNotSelected(patient: Patient): BuildInvoiceException {
    return new BuildInvoiceException(
      `La localité « ${patient.Locality?.getDescription() ?? ""} » du patient « ${patient.getFullName()} » ne précise pas le type d'indemnité kilométrique.`,
      "Veuillez renseigner le type d'indemnité kilométrique et recommencer le processus de facturation.",
    );
  }

  static rdvNotAssigned(rdv: Rdv): BuildInvoiceException {
    return new BuildInvoiceException(
      `Le rendez-vous du ${Dates.getFullLittleDateTimeText(rdv.RdvDateTime)} chez ${rdv.Patient?.getFullName() ?? ""} n'est pas affecté à un Professionnel de Santé.`,
      "Veuillez assigner un Professionnel de Santé et recommencer le processus de facturation.",
    );
  }
}
