import { expect, test } from "vitest";
import { getNames, getValues } from "../foundation/enums/Enum.js";
import { InvalidEnumException } from "../foundation/exceptions/InvalidEnumException.js";
import { engine } from "../shared.js";

/** What the texts of an enumeration do differently from the others. */
interface Peculiarity {
  /** Members that have no text on purpose. */
  refused?: readonly string[];
  /** A value outside the enumeration gets a text too, or none, instead of being refused. */
  neverThrows?: boolean;
  /** The choice list has an order of its own; the others follow the numbers. */
  ownOrder?: boolean;
}

const neverThrows = true;
const ownOrder = true;

const peculiarities: Readonly<Record<string, Peculiarity>> = {
  AmcFormulaParamCode: { refused: ["None"] },
  AmcManagementType: {
    refused: ["AttestationRequiredElseSingle", "AttestationRequired", "AttestationRequiredElseNoAmc"],
  },
  BeneficiaryType: { neverThrows, ownOrder },
  CategoryCode: { neverThrows },
  CmuOrAmeType: { neverThrows },
  eAccountancyWriting2035GeneralCategory: { refused: ["Revenue"] },
  eAccountType: { neverThrows },
  eDocumentNature: { neverThrows },
  eIntegrationMode: { neverThrows },
  eInvoiceDealingState: { neverThrows },
  eMassInvoiceKind: { neverThrows },
  eOTPReceiveType: { ownOrder },
  ePatientBirthDayValidation: { neverThrows },
  // Their texts depend on a period.
  ePlanningRepeatMode: { refused: ["Rest", "Deletion"] },
  eScorPjType: { neverThrows },
  eWritingMode: { neverThrows },
  ExemptionCode: { neverThrows },
  FastCompletionCovidType: { refused: ["None"] },
  FseDreState: { neverThrows },
  Gender: { neverThrows, ownOrder },
  HpSmartcardType: { refused: ["None"] },
  InvoiceFseDreType: { neverThrows },
  KindType: { neverThrows },
  NormedFileType: { neverThrows },
  // Only the kinds with a page of their own have a text.
  ParameterType: {
    refused: [
      ...["StsParameter", "ScorParameter", "ScanParameter", "PlanningSlotParameter", "GalssParameter"],
      ...["InvoicingParameter", "PrescriptionParameter", "HomeTilesParameter", "SchedulerParameter", "CndaParameter"],
      ...["NextInstallmentsTileParameter", "LastFiscalYearOpenedParameter", "ReminderParameter"],
      ...["AgendaPrintParameter", "PointingParameter"],
    ],
  },
  PhaseAmcAction: { refused: ["None"] },
  PublicHolidayType: { refused: ["None"] },
  QualifierCode: { neverThrows },
  RegimeCode: { neverThrows },
  SpecialityCode: { neverThrows },
  StsSwitchCode: { neverThrows },
  ThirdPayingMode: { neverThrows },
  UserType: { refused: ["All"], ownOrder },
  ZidCode: { refused: ["None"] },
};

interface Helper {
  toText(value: unknown): unknown;
  dataSource?(): { value: unknown; text: string }[];
}

/** Every enumeration with a text for its values: its `toText` stands in `XHelper`, or in `X` itself for some codes. */
const published = engine as unknown as Readonly<Record<string, object>>;
const catalogue = Object.entries(published).flatMap(([name, members]) => {
  const helper = published[`${name}Helper`] ?? members;
  return !name.endsWith("Helper") && "toText" in Object(helper) ? [{ name, members, helper: helper as Helper }] : [];
});

test.each(catalogue)("$name: its members have texts, and another value has none", ({ name, members, helper }) => {
  const peculiarity = peculiarities[name] ?? {};
  const values = getValues(members);
  const hasText = (value: unknown) => {
    try {
      return typeof helper.toText(value) === "string";
    } catch {
      return false;
    }
  };
  expect(getNames(members).filter((_, i) => !hasText(values[i]))).toEqual(peculiarity.refused ?? []);

  const outsider = typeof values[0] === "number" ? 12345 : "?";
  if (peculiarity.neverThrows) expect(() => helper.toText(outsider)).not.toThrow();
  else expect(() => helper.toText(outsider)).toThrow(InvalidEnumException);
});

/** A list that takes arguments depends on them. */
const withChoices = catalogue.filter(({ helper }) => helper.dataSource?.length === 0);

test.each(withChoices)("$name: its choices come in order, each once", ({ name, members, helper }) => {
  const choices = helper.dataSource?.().map(({ value }) => value) ?? [];
  const listed = [...new Set<unknown>(getValues(members))].filter((value) => choices.includes(value));
  const isNegative = (value: unknown) => Number(value) < 0;
  const inOrder = [...listed.filter((value) => !isNegative(value)), ...listed.filter(isNegative)];
  expect(choices).not.toHaveLength(0);
  expect(choices).toHaveLength(inOrder.length);
  if (!peculiarities[name]?.ownOrder) expect(choices).toEqual(inOrder);
});
