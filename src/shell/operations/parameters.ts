/*
 * Takes the settings that the host passes at start and spreads them over the global configuration
 * and the current prescription, invoicing and planning records. Control runs in one direction: the
 * checks come first and may throw, then the cached reference data are dropped, the configuration
 * is written, the NGAP rules are installed, and the groups are copied. The lists of field names
 * drive both the types of the parameters and the copying, so the host's other members are not
 * copied from a group.
 */
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { eAcsTpiFlowType } from "../../codes/amc/eAcsTpiFlowType.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { eAgendaTimeSlot } from "../../codes/planning/eAgendaTimeSlot.js";
import { CareDurationType } from "../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { toAnyDate } from "../../foundation/dates/serverDates.js";
import { getNames, isDefined } from "../../foundation/enums/Enum.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { refuseText } from "../../foundation/exceptions/refuseText.js";
import { convertTimeStampFormatToDate } from "../../foundation/model/Prototype.js";
import { resetSingletons } from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { PlanningSlotParameter } from "../../records/settings/PlanningSlotParameter.js";
import { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import { install as installNgapRules } from "../../rules/ngap/install.js";
import { globals } from "../../shared.js";

/**
 * The literal names also make up the type of the group, so a name added here is at once accepted
 * from the host and copied to the settings.
 */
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
/**
 * Kept apart from the other agenda fields because the host sends these as texts, which have to be
 * converted before they are stored.
 */
const timeFields = ["MorningStart", "AfternoonStart", "EveningStart", "WorkDayStart", "WorkDayEnd"] as const;

/**
 * The keys must be spelled as in the field lists above, since the check looks values up by these
 * names.
 */
const codedFields = {
  InvoicingType: SecureType,
  CareDurationType,
  CareIntervalType,
  CareLocationType,
  AcsTpiFlow: eAcsTpiFlowType,
  AllowancePriceLocation,
  AgendaTimeSlot: eAgendaTimeSlot,
};

type Group<Name extends string, Value = unknown> = { readonly [name in Name]?: Value | null };

interface HostParameters {
  dateNow?: string | null;
  /** May come as a text. */
  specialityCode?: SpecialityCode | string | null;
  prescription?: Group<(typeof prescriptionFields)[number]> | null;
  invoicing?: Group<(typeof invoicingFields)[number]> | null;
  agendaAndPlanning?: (Group<(typeof agendaFields)[number]> & Group<(typeof timeFields)[number], string>) | null;
}

/** A group that is left out stays as it is. The reference data are requested again at their next use. */
export function initParams(parameters?: HostParameters | null): void {
  // Must stay first: a refusal then leaves the configuration, the cached reference data and the
  // records untouched.
  checkParameters(parameters);
  const { dateNow, specialityCode, prescription, invoicing, agendaAndPlanning } = parameters ?? {};
  const config = globals.KelmConfig;
  resetSingletons();
  // Without a text the date is null, and this null replaces a date set by an earlier call.
  const date = dateNow ? toAnyDate(dateNow) : null;
  // A text that is no date leaves the former one in force.
  if (date || !dateNow) config.dateNow = date;
  // A text such as "12" is stored as the number 12. Zero, a missing code and a text that is no
  // number are all falsy after the conversion, so the former code stays.
  config.specialityCode = Number(specialityCode) || config.specialityCode;
  installNgapRules();

  copyGroup(prescription, PrescriptionParameter.current(), prescriptionFields);

  const settings = InvoicingParameter.current();
  copyGroup(invoicing, settings, invoicingFields);
  // A phone doesn't ask the rights service, whatever the practice has set.
  if (invoicing || settings.ADRiFeatureLevel == null) settings.ADRiFeatureLevel = eADRiFeatureLevel.Deactivated;

  const agenda = PlanningSlotParameter.current();
  copyGroup(agendaAndPlanning, agenda, agendaFields);
  // Without the group the stored times stay. With it, all five are written again, even those that
  // the host left out.
  if (!agendaAndPlanning) return;
  for (const name of timeFields) agenda[name] = convertTimeStampFormatToDate(agendaAndPlanning[name]);
}

/** Before anything changes. Taken as they come, these mistakes would only show in the middle of an invoicing. */
function checkParameters(parameters: HostParameters | null | undefined): void {
  // A text has none of the groups as members, so without this it would pass for settings that
  // change nothing.
  refuseText(parameters, "settings");
  const { prescription, invoicing, agendaAndPlanning } = parameters ?? {};
  // Spread into an object, a text gives numbered keys that no coded field matches. It would pass
  // the check below, and the copying would then set the group's fields to null.
  for (const [name, group] of Object.entries({ prescription, invoicing, agendaAndPlanning })) refuseText(group, name);
  // One flat object is enough because the groups share no field name. A name used in two of them
  // would hide the earlier value from the check.
  const values: Group<string> = { ...prescription, ...invoicing, ...agendaAndPlanning };
  for (const [name, codes] of Object.entries(codedFields)) {
    const value = values[name];
    if (value == null || isDefined(codes, value)) continue;
    // Lists each member as its number followed by its name in brackets, for the message.
    const known = getNames(codes).map((member) => `${Reflect.get(codes, member)} (${member})`);
    throw new ArgumentException(
      `« ${name} » vaut ${JSON.stringify(value)} au lieu d'un des nombres ${known.join(", ")}.`,
    );
  }
}

/** A field that the group lacks becomes null. */
function copyGroup<Name extends string>(
  group: Group<NoInfer<Name>> | null | undefined,
  settings: Group<NoInfer<Name>>,
  names: readonly Name[],
): void {
  if (group) Object.assign(settings, Object.fromEntries(names.map((name) => [name, group[name] ?? null])));
}
