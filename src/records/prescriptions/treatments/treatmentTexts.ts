/*
 * Builds the texts that present a treatment: its acts passage by passage, its first and last day,
 * initials and rhythm. `getActesDescriptions` turns into markup what `getGroupForDisplay` gathers,
 * which splits the acts into passages, sorts and names them, and adds the increases that nobody
 * entered as acts. The acts are read at the treatment's reference date, whereas the increase for
 * age goes by the begin date or else the prescription's. Building these texts also writes to the
 * acts, as each gets the identifier of its treatment.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy, orderByDescending } from "../../../foundation/lists/ordering.js";
import { distinct, toDictionary } from "../../../foundation/lists/querying.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { engine } from "../../../shared.js";
import { type AgeTables, CareSessionIncreaseManager } from "../../acts/increases/CareSessionIncreaseManager.js";
import * as AllowanceHelper from "../../acts/lookups/AllowanceHelper.js";
import { groupByPassage } from "../cares/careGroups.js";
import { TreatmentCare } from "../cares/TreatmentCare.js";
import { firstRealDate } from "../firstRealDate.js";
import type { Prescription } from "../prescription/Prescription.js";
import type { Treatment } from "./Treatment.js";
import { TreatmentIntervalConfig } from "./TreatmentIntervalConfig.js";

/** The texts of one passage, under its hour ("08:00:00") or, where sessions are counted, under their number. */
type DisplayGroup = { key: string | number | null; items: string[] };

/** Whether some act of the treatment earns the increase for young children (MIE or MIP). */
export function isAgeAutomaticIncreaseApplicable(
  this: Treatment,
  increaseCode: string,
  prescription: Prescription,
  ...[allowances, associations, beneficiaries]: AgeTables
): boolean {
  const patient = prescription.Patient;
  // Without a patient or one of the tables the answer is no rather than an error, so the text just
  // lacks this increase.
  if (!allowances || !associations || !beneficiaries || !patient) return false;
  const actDate = firstRealDate(this.CareBeginDate, prescription.PrescriptionDate);
  const allowancesByCode = toDictionary(allowances, (allowance) => allowance.AllowanceCode);
  const tables = { allowancesByCode, associations, beneficiaries, actDate };
  // One act is enough. An act without a code is passed over before any lookup, and a code that the
  // table doesn't hold counts as no support.
  return this.TreatmentCares.some(
    ({ AllowanceCode: code, ngap }) =>
      !Strings.isNullOrWhiteSpace(code) &&
      AllowanceHelper.getAllowance(allowances, code)?.isSupport() &&
      AllowanceHelper.isAgeAutomaticIncreaseApplicable(increaseCode, patient, code, ngap, tables),
  );
}

/** For each passage, the names of its acts and then the increases that it gets. */
export function getGroupForDisplay(
  this: Treatment,
  nameOf: (care: TreatmentCare) => string,
  prescription: Prescription,
  ...tables: AgeTables
): DisplayGroup[] {
  return passagesOf(this).map(({ key, cares }) => {
    // The date comes from the whole treatment, so the acts of each passage are read at the same
    // one.
    const names = inDisplayOrder(cares, this.getCareInfoRefDate()).map((care) => nameOf(care));
    // The increases find the treatment of an act by this identifier, which a new act lacks.
    for (const care of cares) care.TreatmentId = this.Id;
    // Only the partner service's users get here with an act that lacks its quotation.
    if (cares.some((care) => care.isCareInfoComplete())) return { key, items: names };
    return {
      key,
      items: [...names, ...sessionIncreases(this, cares), ...ageIncrease(this, cares, prescription, tables)],
    };
  });
}

/** Markup with one line a passage: "08h00 : AMI 1 + MAU Automatique". */
export function getActesDescriptions(this: Treatment, prescription: Prescription, ...tables: AgeTables): string {
  // Names are escaped here because the result is markup. The increases come as fixed words and
  // codes and are added as they are.
  const nameOf = (care: TreatmentCare) => escapeText(care.toCotationName(this.getCareInfoRefDate()));
  // The key "08:00:00" loses its seconds and becomes "08h00". A number of sessions, or no hour,
  // gets no prefix.
  const toLine = ({ key, items }: DisplayGroup) =>
    (typeof key === "string" ? `${key.slice(0, -3).replaceAll(":", "h")} : ` : "") + items.join(" + ");
  return this.getGroupForDisplay(nameOf, prescription, ...tables)
    .map(toLine)
    .join("</br>");
}

export function getGridCareBeginDateText(this: Treatment): string {
  return Dates.getGridDateText(this.CareBeginDate);
}

export function getGridCareEndDateText(this: Treatment): string {
  return Dates.getGridDateText(this.CareEndDate);
}

export function getCareBeginHpInitials(this: Treatment): string {
  // `PhysicalHp` goes before `HolderHp`; with neither, the text is empty.
  return (this.CareBeginHp?.PhysicalHp ?? this.CareBeginHp?.HolderHp)?.getInitials() ?? "";
}

export function getRythmeDescription(this: Treatment, prescription: Prescription): string {
  return new TreatmentIntervalConfig(prescription, this).getRythmeDescription(true);
}

/**
 * Where sessions are counted, the acts aren't split by hour: they form a single group, even when
 * there are none. Otherwise the key is the hour as text, in the form that `getActesDescriptions`
 * shortens.
 */
function passagesOf(treatment: Treatment): { key: DisplayGroup["key"]; cares: TreatmentCare[] }[] {
  const cares = treatment.getNotDeletedTreatmentCares();
  if (treatment.isRdvCareDurationType()) return [{ key: treatment.CareDuration, cares }];
  return groupByPassage(cares).map(({ key, items }) => ({
    key: TreatmentCare.getFormatedHourForSerialization(key),
    cares: items,
  }));
}

/** The speciality's favourite codes come first, and within a code the heaviest act. */
function inDisplayOrder(cares: readonly TreatmentCare[], date: Date): TreatmentCare[] {
  const weigh = (care: TreatmentCare) => {
    const info = care.getCareInfo(date);
    // A missing or zero factor counts as 1, or it would wipe out the others: no `Counting`, a
    // quantity of 2 and a coefficient of 1.5 weigh 3.
    return (care.Counting || 1) * (info.Quantity || 1) * (info.Coefficient || 1);
  };
  // Grouping comes before sorting so that the acts of one code stay together, even when an act of
  // another code weighs more than some of them.
  const byCode = groupBy(cares, (care) => care.AllowanceCode);
  const favouritesFirst = orderBy(byCode, ({ key }) => engine.NgapEngine.getAllowanceCodeFavoriteOrder(key, false));
  return favouritesFirst.flatMap(({ items }) => orderByDescending(items, weigh));
}

/** What was keyed in as an act is named already. An MCI excludes the MAU. */
function sessionIncreases(treatment: Treatment, cares: TreatmentCare[]): string[] {
  // Acts without an `ngap` drop out here, but they still reach the manager below as
  // `treatmentCareIncreaseInfos`.
  const ngaps = cares.flatMap((care) => care.ngap ?? []);
  // A quotation that several acts of the passage share is passed once, by its identifier.
  const session = new CareSessionIncreaseManager({
    careDate: treatment.getCareInfoRefDate(),
    careLocation: treatment.CareLocation,
    careNgaps: distinct(ngaps, (ngap) => ngap.Id),
    treatmentCareIncreaseInfos: cares,
    treatmentIncreaseAddingInfos: [treatment],
  });
  // The word for the night stays whichever way the function ends, and a midnight increase doesn't
  // get it.
  const texts = session.isFixedNightIncrease() && !session.isMidnightIncrease() ? ["Nuit"] : [];
  // The order of these tests decides: if both an automatic MCI and an automatic MAU apply, only
  // the MCI is written.
  if (session.isManualMci()) return texts;
  if (session.isAutomaticMci()) return [...texts, "MCI Automatique"];
  return session.isAutomaticMau() && !session.isManualMau() ? [...texts, "MAU Automatique"] : texts;
}

function ageIncrease(
  treatment: Treatment,
  cares: readonly TreatmentCare[],
  prescription: Prescription,
  tables: AgeTables,
): string[] {
  const code = prescription.isIPA() ? AllowanceCode.MIP : AllowanceCode.MIE;
  // The setting turns off MIP as well as MIE. An increase entered by hand only holds back the
  // automatic one in its own passage: with MIE among the acts at 08:00, the passage at 18:00 can
  // still show "MIE Automatique".
  if (treatment.MieAddingDisabled || cares.some((care) => care.AllowanceCode === code)) return [];
  return treatment.isAgeAutomaticIncreaseApplicable(code, prescription, ...tables) ? [`${code} Automatique`] : [];
}
