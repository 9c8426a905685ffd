/*
 * Builds the HTML texts that tell what proves a patient's mandatory and complementary rights. Both
 * functions return at the first case that fits, in this order: no source, an outdated ADRi answer,
 * open rights, closed rights. The model of the third-paying step calls them with its prescription
 * whenever a text is asked for.
 */
import { RightsSupportTypeHelper } from "../../../codes/amc/RightsSupportTypeHelper.js";
import { AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { AmcSupportFromVitaleADRi } from "../../../records/amc/support/AmcSupportFromVitaleADRi.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

const bold = (text: string) => `<strong>${text}</strong>`;

/** What proves the mandatory rights, and why it may not be enough. */
export function describeAmoRights(prescription: Prescription): string {
  const source = AmoRightsDocumentTypeHelper.getAmoRightsSupportTypeShortText(prescription);
  if (source === AmoRightsDocumentTypeHelper.getNoAmoRightsDocumentTypeShortText()) return bold(source);
  const answer = prescription.isAmoSupportFromADRiUsable() ? prescription.AmoSupport : null;
  if (answer?.isADRiQueryDatasObsolete()) return answer.getADRiQueryDatasObsoleteShortTextHtml();
  // Only a card or the rights service can show the rights closed.
  if (prescription.isAmoRightsOpened()) return bold(source);
  const { refDate, refDateName, realRefDateNullOrEmpty } = prescription.getAmoRightsReferenceDateInfo();
  // A usable ADRi answer lacks a period of rights, while any other source counts as out of date. A
  // card whose rights ended on 31/12/2019 thus gives "données périmées à la date de prescription
  // du 01/03/2021".
  const problem = answer ? "pas de période de droits" : "données périmées";
  const when = realRefDateNullOrEmpty ? "au" : `à la ${refDateName} du`;
  return `${bold(source)} (${problem} ${when} ${Dates.getDefaultDateText(refDate)})`;
}

/** The same for the complementary rights. */
export function describeAmcRights(prescription: Prescription): string {
  const support = prescription.getMergedAmcSupport();
  const source = RightsSupportTypeHelper.getAmcRightsSupportTypeShortText(support);
  if (source === RightsSupportTypeHelper.getNoAmcRightsSupportTypeShortText()) return bold(source);
  // Comes before the test of open rights, which would otherwise present an outdated answer as
  // plainly open or closed.
  if (support instanceof AmcSupportFromVitaleADRi && support.isADRiQueryDatasObsolete()) {
    return support.getADRiQueryDatasObsoleteShortTextHtml();
  }
  return prescription.isAmcRightsOpened() ? bold(source) : `${bold(source)} (droits fermés)`;
}
