/*
 * Fills the tables of `SpecificRulesBase` for nurses and adds the conversion of an AMI act to AMX
 * beside a package. The lists and authorizations at the top are built once when the module loads
 * and shared, while packages and incompatibilities are built for each instance. The conversion
 * takes two steps: the codes, coefficient, date and type must be authorized, and then the package
 * must not include the act.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { buildNurseIncompatibilities } from "./incompatibilities/buildNurseIncompatibilities.js";
import { NgapItemsNurseHelper } from "./NgapItemsNurseHelper.js";
import { NgapNamesNurseHelper as names } from "./NgapNamesNurseHelper.js";
import { NurseConstants as constants } from "./NurseConstants.js";
import { AmxConversionAuthorizationInfo } from "./packages/AmxConversionAuthorizationInfo.js";
import { buildNursePackages } from "./packages/buildNursePackages.js";
import { SpecificRulesBase } from "./SpecificRulesBase.js";
import { actsInvoicableBesideHadSsiad } from "./unconfirmedValues.js";

/**
 * The position is the preference, so inserting a code shifts the order of those after it.
 */
const favoriteCodes: readonly AllowanceCode[] = [
  ...(["DI", "FIS", "TLS", "TLL", "TLD", "INJ", "VAC", "PAI", "BSA", "BSB", "BSC", "AIS", "AMX", "AMI"] as const),
  ...(["IFI", "IFA", "IK", "IKM", "IKS"] as const),
  ...(["MAU", "MCI", "MIE", "MIP", "MM"] as const),
];

/**
 * Pairs each act with the whole list, itself included, so two of the same act also cumulate.
 */
const withOneAnother = (acts: readonly string[]) => acts.map((act) => [act, acts] as const);

/**
 * A later entry with the same key replaces an earlier one, it does not extend it.
 */
const fullRateCumuls = new Map<string, readonly string[]>([
  ...withOneAnother(names.DiabeteNgapNames),
  ["FPC", ["FPL"]],
  ["FSC", ["FPC", "FSC"]],
  ["CFPC", ["CFPL"]],
  ["CFSC", ["CFPC", "CFSC"]],
  ...withOneAnother(names.NursingNgapNames),
  ["SAP", ["SAP"]],
]);

const amxBeside = (packageCode: string, coefficient: number) =>
  new AmxConversionAuthorizationInfo(
    AllowanceCode.AMI,
    packageCode,
    coefficient,
    constants.amiToAmxConversionApplicationStartDate,
  );

/**
 * A package is recognised by its code and its coefficient together: AIS counts here only with
 * coefficient 3.
 */
const amxAuthorizations = [
  amxBeside(constants.nursingAllowanceCode, constants.nursingAisCoefficient),
  amxBeside(constants.bsaAllowanceCode, constants.bsxCoefficient),
  amxBeside(constants.bsbAllowanceCode, constants.bsxCoefficient),
  amxBeside(constants.bscAllowanceCode, constants.bsxCoefficient),
  amxBeside(constants.ifiAllowanceCode, constants.ifiCoefficient),
];

class NurseRules extends SpecificRulesBase {
  protected readonly favoriteAllowanceCodes = favoriteCodes;
  protected readonly noArticle11bItems = NgapItemsNurseHelper.NoArticle11bNgapItems();
  protected readonly fullRateCumuls = fullRateCumuls;
  protected readonly packages = buildNursePackages();
  protected readonly incompatibilityRules = buildNurseIncompatibilities();

  isAmxConversionAuthorized(ngap: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): boolean {
    const code = ngap.defaultAllowanceCode(date);
    // Both acts are read at the same date, since their code may depend on it.
    const { defaultAllowanceCode: packageCode, Coefficient } = packageAct.getProperRule(date);
    return amxAuthorizations.some((authorization) =>
      authorization.isAmxConversionAuthorized(code, packageCode, Coefficient, date, type),
    );
  }

  /** An act that the package includes is free, and keeps its AMI code. */
  isAmxConversionApplicable(ngap: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): boolean {
    // Both tests are needed: IM beside NUR1 AIS 3 can have authorized codes while the package
    // still includes it.
    return (
      this.isAmxConversionAuthorized(ngap, packageAct, date, type) &&
      !this.isIncludedInPackage(ngap, packageAct, date, type)
    );
  }

  getInvoicableWithHadSsiadPrescriptionNgapNames(): readonly string[] {
    return actsInvoicableBesideHadSsiad;
  }
}

/** The nurses' rules, with their constants as statics. Every speciality but the physiotherapists follows them. */
export const SpecificRulesNurse = Object.assign(NurseRules, constants);
