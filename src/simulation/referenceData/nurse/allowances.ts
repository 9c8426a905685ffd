/*
 * Expands a short list of allowance codes into the rows of the allowance tables. Each entry passes
 * through `table`, which asks a callback for its rows, puts the code on them and has
 * `publishedRows` number and mark them. A callback may give no row, as for a code without a price,
 * or several, as for the qualifiers. Whether a code is of the support type decides several flags
 * at once, so changing the type of an entry alters its rows in more than one table. The rows are
 * made anew at each call.
 */
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { AllowanceType } from "../../../codes/acts/AllowanceType.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { BeneficiaryType, BeneficiaryTypeHelper } from "../../../codes/people/patients/BeneficiaryType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import { dayText, publishedRows } from "../storedRows.js";

/** What sets a code apart. Its rows in all the allowance tables follow from it. */
export interface StoredAllowance {
  readonly code: string;
  readonly type: AllowanceType;
  /**
   * When absent, the allowance row gets `NotApplicable`.
   */
  readonly group?: AllowanceFunctionalGroup;
  /** In euros; null leaves the code without a tariff. */
  readonly price: number | null;
  /**
   * When absent, `price` serves overseas too: AMI has 3.15 and 3.3, whereas AMX has 3.15 in both
   * columns.
   */
  readonly overseasPrice?: number;
  /** "years:months". */
  readonly minimumAge?: string;
  /**
   * Copied with the minimum to one row for each beneficiary type; an absent bound becomes null
   * there.
   */
  readonly maximumAge?: string;
  /** The acts that an increase may go with, where not all. */
  readonly supportCodes?: string;
}

/**
 * Called in two steps: the type and group first, then the code. The details are spread last, so
 * they would win over the fixed fields.
 */
const ofType =
  (type: AllowanceType, group?: AllowanceFunctionalGroup) =>
  (code: string, price: number | null, details: Partial<StoredAllowance> = {}): StoredAllowance => ({
    code,
    type,
    group,
    price,
    ...details,
  });

export const support = ofType(AllowanceType.Support);
export const secondary = ofType(AllowanceType.Secondary);
/**
 * Travel codes are secondary allowances that also carry a group, which `secondary` leaves
 * undefined.
 */
const travel = ofType(AllowanceType.Secondary, AllowanceFunctionalGroup.Travel);

/** Sample data of 2021, for simulations and tests. This is no tariff to invoice by. */
export const nurseAllowances: readonly StoredAllowance[] = [
  support("AMI", 3.15, { overseasPrice: 3.3 }),
  support("AMX", 3.15),
  support("AIS", 2.65, { overseasPrice: 2.7 }),
  support("DI", 10),
  support("BSA", 13, { minimumAge: "90:0" }),
  support("BSB", 18.2, { minimumAge: "90:0" }),
  support("BSC", 28.7, { minimumAge: "90:0" }),
  support("TLS", 10),
  support("TLL", 12),
  support("TLD", 15),
  // Not of the travel group, whose lines are removed when they have no act to go with.
  support("IFI", 2.5),
  support("HN", 0),
  support("PAI", null),
  travel("IFA", 2.5),
  travel("IK", 0.35),
  travel("IKM", 0.5),
  travel("IKS", 3.4),
  secondary("MAU", 1.35, { supportCodes: "AMI - AMX" }),
  secondary("MCI", 5, { supportCodes: "AIS - AMI - AMX - BSA - BSB - BSC" }),
  secondary("MIE", 3.15, { supportCodes: "AIS - AMI - AMX", maximumAge: "7:0" }),
  secondary("MIP", null, { supportCodes: "PAI" }),
  secondary("MFD", 8.5),
  secondary("MFN", 9.15),
  secondary("MM", 18.3),
];

type Allowances = readonly StoredAllowance[];

const { ActeGratuit, NonRemboursableAMO, AccordSMG, ExigenceMalade, DeplacementNonPrescrit } = QualifierCode;
const nurse = { SpecialityCode: SpecialityCode.Infirmier };

/**
 * Decides the coefficient and compatibility flags and the two extra qualifiers. The IFI counts as
 * an act here, since it is declared with `support`.
 */
const isSupport = ({ type }: StoredAllowance) => type === AllowanceType.Support;

/** Only an act can carry an excess fee. */
const qualifiersOf = (allowance: StoredAllowance) => [
  ...(isSupport(allowance) ? [ExigenceMalade, DeplacementNonPrescrit] : []),
  ActeGratuit,
  NonRemboursableAMO,
  AccordSMG,
];

/**
 * The rows are numbered after flattening, by their place in the whole table and not by code. Only
 * MAU, MCI, MIE and MIP have support codes, so the associations are rows 1 to 4. A new entry in
 * the middle of the list shifts the identifiers of the rows behind it.
 */
const table = <Row extends object>(
  type: eMedicalType,
  allowances: Allowances,
  rowsOf: (allowance: StoredAllowance) => Row[],
) =>
  publishedRows(
    type,
    allowances.flatMap((allowance) => rowsOf(allowance).map((row) => ({ AllowanceCode: allowance.code, ...row }))),
  );

/**
 * HN is the one code that needs no prescription. The flags for travel, public holidays and night
 * are true for acts and false for the allowances that would be added to them.
 */
export const getAllowanceDiverses = (allowances: Allowances) =>
  table(eMedicalType.AllowanceDiverse, allowances, (allowance) => [
    {
      MaladyAllowed: true,
      MaternityAllowed: true,
      WorkAccidentAllowed: true,
      FreeMedicalCareAllowed: true,
      PrescriptionRequired: allowance.code !== "HN",
      CoefficientRequired: isSupport(allowance),
      CoeffMinimumValue: 0,
      CoeffMaximumValue: 0,
      CompatibleWithTravelAllowance: isSupport(allowance),
      CompatibleWithPublicHoliday: isSupport(allowance),
      CompatibleWithNight: isSupport(allowance),
      AmoRate: 60,
      CrpcenRate: 80,
    },
  ]);

/**
 * The keys are the table names that the caller receives. PAI and MIP have a null price and so no
 * price row, while HN has a row with the price 0: the test must stay `=== null`, or HN would lose
 * its row.
 */
export const getAllowanceTables = (allowances: Allowances) => ({
  allowances: table(eMedicalType.Allowance, allowances, ({ type, group }) => [
    { AllowanceType: type, FunctionalGroup: group ?? AllowanceFunctionalGroup.NotApplicable },
  ]),
  allowanceAssociations: table(eMedicalType.AllowanceAssociation, allowances, ({ supportCodes }) =>
    supportCodes ? [{ SupportCodes: supportCodes }] : [],
  ),
  allowanceBeneficiaries: table(eMedicalType.AllowanceBeneficiary, allowances, ({ minimumAge, maximumAge }) =>
    beneficiaryTypes().map((type) => ({
      BeneficiaryType: type,
      AgeMinimum: minimumAge ?? null,
      AgeMaximum: maximumAge ?? null,
    })),
  ),
  allowanceDiverses: getAllowanceDiverses(allowances),
  // One price a code, early enough for a scenario of any date.
  allowancePrices: table(eMedicalType.AllowancePrice, allowances, ({ price, overseasPrice }) =>
    price === null
      ? []
      : [{ ...nurse, ApplicationDate: dayText(2012), Price: price, PriceDomTom: overseasPrice ?? price }],
  ),
  allowanceQualifiers: table(eMedicalType.AllowanceQualifier, allowances, (allowance) =>
    qualifiersOf(allowance).map((code) => ({ QualifierCode: code })),
  ),
  allowanceSpecialities: table(eMedicalType.AllowanceSpeciality, allowances, () => [
    { ...nurse, AgreementRequired: false },
  ]),
  allowanceSmgs: [],
});

/**
 * A numeric enum lists its names among its values as well as its numbers, so the names are dropped
 * before `isDefined` sees them.
 */
const beneficiaryTypes = () =>
  Object.values(BeneficiaryType)
    .filter((type) => typeof type === "number")
    .filter(BeneficiaryTypeHelper.isDefined);
