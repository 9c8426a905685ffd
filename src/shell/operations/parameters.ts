import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { toAnyDate } from "../../foundation/dates/serverDates.js";
import { convertTimeStampFormatToDate } from "../../foundation/model/Prototype.js";
import { resetSingletons } from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { PlanningSlotParameter } from "../../records/settings/PlanningSlotParameter.js";
import { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import { globals } from "../../shared.js";

const prescriptionFields = [
  "AmcPayingThird",
  "AmoPayingThird",
  "AutomaticMauAddingAllowed",
  "AutomaticMciAddingAllowed",
  "AutomaticMieAddingAllowed",
  "CareDurationType",
  "CareIntervalType",
  "CareLocationType",
  "HpExecuteId",
  "InvoicingType",
  "IsolatedCare",
  "IsSchedulable",
  "SundaysAndHolidays",
] as const;

const invoicingFields = [
  "AcsTpiFlow",
  "AllowancePriceLocation",
  "AutomaticallyAllowDegradedDesynchro",
  "GenerateAsset",
  "GenerateSingleInvoiceForCsi",
  "InvoiceOnlyDoneRdv",
  "AlertNotInvoicedRdv",
] as const;

const agendaFields = ["AgendaDayMode", "AgendaPeriodList", "AgendaTimeSlot", "ShowArchivedRdv"] as const;
const timeFields = ["MorningStart", "AfternoonStart", "EveningStart", "WorkDayStart", "WorkDayEnd"] as const;

type Group<Name extends string, Value = unknown> = { readonly [name in Name]?: Value | null };

interface HostParameters {
  dateNow?: string | null;
  specialityCode?: SpecialityCode | null;
  prescription?: Group<(typeof prescriptionFields)[number]> | null;
  invoicing?: Group<(typeof invoicingFields)[number]> | null;
  agendaAndPlanning?: (Group<(typeof agendaFields)[number]> & Group<(typeof timeFields)[number], string>) | null;
}

/** A group that is left out stays as it is. The reference data are requested again at their next use. */
export function initParams(parameters?: HostParameters | null): void {
  const { dateNow, specialityCode, prescription, invoicing, agendaAndPlanning } = parameters ?? {};
  const config = globals.KelmConfig;
  resetSingletons();
  const date = dateNow ? toAnyDate(dateNow) : null;
  // A text that is no date leaves the former one in force.
  if (date || !dateNow) config.dateNow = date;
  if (specialityCode) config.specialityCode = specialityCode;

  copyGroup(prescription, PrescriptionParameter.current(), prescriptionFields);

  const settings = InvoicingParameter.current();
  copyGroup(invoicing, settings, invoicingFields);
  // A phone doesn't ask the rights service, whatever the practice has set.
  if (invoicing || settings.ADRiFeatureLevel == null) settings.ADRiFeatureLevel = eADRiFeatureLevel.Deactivated;

  const agenda = PlanningSlotParameter.current();
  copyGroup(agendaAndPlanning, agenda, agendaFields);
  if (!agendaAndPlanning) return;
  for (const name of timeFields) agenda[name] = convertTimeStampFormatToDate(agendaAndPlanning[name]);
}

/** A field that the group lacks becomes null. */
function copyGroup<Name extends string>(
  group: Group<NoInfer<Name>> | null | undefined,
  settings: Group<NoInfer<Name>>,
  names: readonly Name[],
): void {
  if (group) Object.assign(settings, Object.fromEntries(names.map((name) => [name, group[name] ?? null])));
}
