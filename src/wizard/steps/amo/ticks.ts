import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { addDays } from "../../../foundation/dates/arithmetic.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import * as IAmoCoverageDatasHelper from "../../../records/amo/support/IAmoCoverageDatasHelper.js";
import * as AdrHelper from "../../../services/adri/AdrHelper.js";
import { globals } from "../../../shared.js";
import { clonePatientAmoSupportAndApplyToPrescription } from "../../routing/amoSupportCloning.js";
import type { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";
import {
  type AmoEntry,
  hasADRiData,
  isCoverageToEnter,
  isFromADRi,
  isOfFormerFund,
  isSameEntry,
  sharesPatientSupport,
} from "./supportSources.js";

// Each kind of data on the AMO screen is entered behind a tick of its own.

type Model = SelectAmoDatasToEditJPCModel;

/** The maternity exemption ends that many days after the birth. */
const exemptedDaysAfterBirth = 12;

const reactions = new Map<string, (model: Model) => void>([
  ["uiIgnoreVitaleADRiDatas", followIgnoring],
  ["uiEditAmoCoverageDatas", followCoverageTick],
  ["BeneficiaryAmoService", followServiceTick],
  ["ChildBirthAtOtherDate", followChildBirthTick],
  ["ChildBirthRealDate", followChildBirthDate],
]);

export function _followChange(this: Model, field: string): void {
  reactions.get(field)?.(this);
}

/** At each visit of the step, since the secure type or the patient's rights may have changed meanwhile. */
export function updateItemsToEdit(this: Model): void {
  const { prescription } = this;
  const isWithCard = prescription.isVitaleSecureType();
  this.set(
    "uiAmoCoverageText",
    isWithCard || prescription.Patient?.isADRiQueryResult()
      ? "Une exonération du ticket modérateur (ALD...)"
      : "Une prise en charge par la sécurité sociale (ALD, régime local...)",
  );
  const hasNoOwnSupport = !prescription.AmoSupport || sharesPatientSupport(prescription);
  if (!globals.KelmConfig.isInHtml && prescription.isNew() && hasNoOwnSupport) {
    clonePatientAmoSupportAndApplyToPrescription(prescription);
  }
  const own = prescription.AmoSupport;
  const mustEnterCoverage = isCoverageToEnter(prescription);
  const edited = this.coverageModel.amoSupport;
  // An earlier visit that turned the tick off has emptied the form, which would now replace the real coverage.
  if (mustEnterCoverage && own && !this.uiEditAmoCoverageDatas && !edited.Amo)
    IAmoCoverageDatasHelper.applyAmo(own, edited, true);
  // The file's service is an entry too, and would be applied without the file's exemptions.
  const isEntry = !sharesPatientSupport(prescription) || (this.isSomethingEdited() && !hasADRiData(prescription));
  if (own && !isFromADRi(own) && isEntry) {
    // In one go: turned off even for a moment, the tick would empty the coverage.
    // After a change of funds the form holds the file's exemptions, which an addition would else replace.
    const isExempted = isOfFormerFund(prescription, own)
      ? (own.BeneficiaryAmoService || own.ChildBirthAtOtherDate) && (edited.AldBeneficiary || edited.WarPensioner)
      : own.AldBeneficiary || own.LocalPlan || own.WarPensioner;
    this.set("uiEditAmoCoverageDatas", Boolean(isExempted) || mustEnterCoverage || this.departsFromFile(own));
    this.set("BeneficiaryAmoService", own.BeneficiaryAmoService === true);
    this.set("ChildBirthAtOtherDate", own.ChildBirthAtOtherDate === true);
  } else if (mustEnterCoverage) this.set("uiEditAmoCoverageDatas", true);
}

/** Taking away what the patient's file holds is an entry too: with nothing ticked, the step would bring it back. */
export function departsFromFile(this: Model, entry: AmoEntry): boolean {
  const { prescription } = this;
  if (isOfFormerFund(prescription, prescription.AmoSupport)) return false;
  const isFileUsed = this.uiIgnoreVitaleADRiDatas || !hasADRiData(prescription);
  return isFileUsed && !isSameEntry(prescription, entry, prescription.Patient?.AmoSupport);
}

export function uiIsIgnoreVitaleADRiDatasVisible(this: Model): boolean {
  const { prescription } = this;
  if (!prescription.isNew() && prescription.IgnoreADRiDatas) return true;
  return this.context.isPrescriptionEditing() ? hasADRiData(prescription) : isFromADRi(prescription.AmoSupport);
}

/** Until the card is read, the rights service is the only source. */
export function uiIsIgnoreVitaleADRiDatasDisabled(this: Model): boolean {
  return AdrHelper.isAdriCallMandatory(this.prescription.SecureType, this.prescription.Patient);
}

export function uiIsSelectAmoContainerVisible(this: Model): boolean {
  return this.uiEditAmoCoverageDatas;
}

/** Greys both ticks; no secure type does. */
export function uiIsEditAmoDatasDisabled(this: Model): boolean {
  return false;
}

/** Where no other source gives the coverage, its tick stays on. */
export function uiIsEditAmoCoverageDatasCheckBoxDisabled(this: Model): boolean {
  const { prescription } = this;
  const isIgnored = this.uiIsIgnoreVitaleADRiDatasVisible() && this.uiIgnoreVitaleADRiDatas;
  const isFromService = prescription.isSvDegradedSecureType() && hasADRiData(prescription) && !isIgnored;
  return isLocked(this) || !(prescription.isVitaleSecureType() || isFromService);
}

export function uiIsEditBeneficiaryAmoServiceDisabled(this: Model): boolean {
  return isLocked(this);
}

export function isAnyCoverageDatas(this: Model): boolean {
  const { AmoId, AmoCoverageText, LocalPlan, AldBeneficiary, WarPensioner } = this.coverageModel.amoSupport;
  const hasCoverage = this.coverageModel.isCoverageTextEditingAllowed() && ((AmoId && AmoCoverageText) || LocalPlan);
  return Boolean(hasCoverage || AldBeneficiary || WarPensioner);
}

export function isAnyBeneficiaryAmoServiceDatas(this: Model): boolean {
  const hasCode = (this.BeneficiaryAmoServiceCode ?? BeneficiaryAmoServiceCode.None) !== BeneficiaryAmoServiceCode.None;
  return hasCode || this.BeneficiaryAmoServiceBegin != null || this.BeneficiaryAmoServiceEnd != null;
}

/** The rights document stays. */
export function clearCoverageDatas(this: Model): void {
  const empty = new AmoSupport();
  IAmoCoverageDatasHelper.applyMisc(empty, this.coverageModel.amoSupport);
  IAmoCoverageDatasHelper.applyAmo(empty, this.coverageModel.amoSupport, true);
}

export function clearBeneficiaryAmoServiceDatas(this: Model): void {
  this.set("BeneficiaryAmoServiceCode", BeneficiaryAmoServiceCode.None);
  this.set("BeneficiaryAmoServiceBegin", null);
  this.set("BeneficiaryAmoServiceEnd", null);
}

export function clearChildBirthRealDatas(this: Model): void {
  this.set("ChildBirthRealDate", null);
  this.set("MaternityRiskEndDate", null);
}

const isLocked = (model: Model) => model.uiIsEditAmoDatasDisabled() || !model.context.isPrescriptionEditing();

function followIgnoring(model: Model): void {
  if (!model.uiIgnoreVitaleADRiDatas) {
    model.set("uiEditAmoCoverageDatas", false);
    model.set("BeneficiaryAmoService", false);
  } else if (!model.prescription.isVitaleSecureType()) model.set("uiEditAmoCoverageDatas", true);
  model.notifyChange("uiIsEditAmoCoverageDatasCheckBoxDisabled()");
  model.notifyChange("uiIsEditBeneficiaryAmoServiceDisabled()");
  model.coverageModel.setIgnoreAmoSupportFromADRi(model.uiIgnoreVitaleADRiDatas);
}

/** The answer of the rights service can only be taken whole. */
function ignoreRightsService(model: Model): void {
  if (model.uiIsIgnoreVitaleADRiDatasVisible()) model.set("uiIgnoreVitaleADRiDatas", true);
}

function followCoverageTick(model: Model): void {
  if (model.uiEditAmoCoverageDatas) {
    // Where no other source gives the coverage, the tick isn't the user's choice.
    if (!isCoverageToEnter(model.prescription)) ignoreRightsService(model);
    // The approval tests want the coverage keyed in.
    if (isCndaMode()) model.clearCoverageDatas();
  } else if (model.isAnyCoverageDatas()) model.clearCoverageDatas();
  model.notifyChange("uiIsSelectAmoContainerVisible()");
}

function followServiceTick(model: Model): void {
  if (model.BeneficiaryAmoService) ignoreRightsService(model);
  else if (model.isAnyBeneficiaryAmoServiceDatas()) model.clearBeneficiaryAmoServiceDatas();
}

function followChildBirthTick(model: Model): void {
  if (!model.ChildBirthAtOtherDate) model.clearChildBirthRealDatas();
}

function followChildBirthDate(model: Model): void {
  const birth = model.ChildBirthRealDate;
  if (birth) model.set("MaternityRiskEndDate", addDays(birth, exemptedDaysAfterBirth));
}
