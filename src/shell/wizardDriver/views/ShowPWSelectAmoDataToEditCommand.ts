import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { Amo } from "../../../records/amo/Amo.js";
import type { SelectAmoDatasToEditJPCModel as Model } from "../../../wizard/steps/amo/SelectAmoDatasToEditJPCModel.js";
import { convertDateFromNative } from "./convertDateFromNative.js";
import { type Answered, ShowPWCommand } from "./ShowPWCommand.js";

/** Only without a card does the user choose the fund. */
const editableFund = ({ prescription, coverageModel }: Model): Amo | null | undefined =>
  prescription.isSvDegradedSecureType() ? coverageModel.amoSupport.Amo : undefined;

function describeAmoData(model: Model) {
  const { coverageModel, prescription } = model;
  const support = coverageModel.amoSupport;
  const fund = editableFund(model);
  return {
    isADRiDatasIgnored: model.uiIgnoreVitaleADRiDatas,
    isADRiDatasIgnoredOptionVisible: model.uiIsIgnoreVitaleADRiDatasVisible(),
    amoServiceCode: model.BeneficiaryAmoServiceCode,
    amoServiceBegin: model.BeneficiaryAmoServiceBegin,
    amoServiceEnd: model.BeneficiaryAmoServiceEnd,
    aldBeneficiary: support.AldBeneficiary,
    aldBegin: support.AldBeneficiaryBegin,
    aldEnd: support.AldBeneficiaryEnd,
    vitaleCoverageUsageVisible: coverageModel.uiVitaleCoverageUsageVisible,
    useVitaleCoverage: coverageModel.useVitaleCoverage,
    amoRightsDocumentType: support.AmoRightsDocumentType,
    amoCoverageText: support.AmoCoverageText,
    localPlan: support.LocalPlan,
    isLocalPlanAndAldCoverageEditable: prescription.isSvDegradedSecureType(),
    amoId: fund?.Id,
    amoDescription: fund?.getDescription(),
    info: model.uiIsAmoCoverageInfosVisible() ? model.uiGetAmoCoverageInfosHtml() : undefined,
    thirdPayingMode: prescription.AmoPayingThird,
    warPensioner: support.WarPensioner,
    childRealBirthDate: model.ChildBirthRealDate,
  };
}

type View = ReturnType<typeof describeAmoData>;
/** `amo` is the record of the chosen fund. */
type Data = Answered<View> & { readonly amo?: object | null };

export class ShowPWSelectAmoDataToEditCommand extends ShowPWCommand<Model, View, Data> {
  getUiType(): string {
    return "PW_SelectAmoDataToEdit";
  }

  buildViewModel(model: Model): View {
    return describeAmoData(model);
  }

  /** The ticks come first, since the model clears the data of those that go off. */
  updateModel(model: Model, data: Data): void {
    if (model.uiIsIgnoreVitaleADRiDatasVisible()) model.set("uiIgnoreVitaleADRiDatas", data.isADRiDatasIgnored);
    const support = model.coverageModel.amoSupport;
    const fund = support.Amo;
    model.set("uiEditAmoCoverageDatas", isCoverageEdited(model, data));
    updateCoverage(model, data);
    if (model.prescription.isSvDegradedSecureType()) updateFund(model, fund, data);
    // The view doesn't offer the fund then, so nobody could enter again what the tick has emptied.
    else support.Amo = fund;
    updateService(model, data);
    model.prescription.AmoPayingThird = data.thirdPayingMode;
    model.set("ChildBirthRealDate", convertDateFromNative(data.childRealBirthDate));
    model.ChildBirthAtOtherDate = model.ChildBirthRealDate != null;
  }
}

/** Otherwise the step takes the coverage of the patient's file. */
function isCoverageEdited({ prescription }: Model, data: Data): boolean {
  const onFile = prescription.Patient?.AmoSupport;
  // Taking away the file's ALD is an edit too.
  if (data.aldBeneficiary || data.warPensioner || onFile?.AldBeneficiary) return true;
  const entries = [
    [data.amoId, onFile?.Amo?.Id],
    [data.amoCoverageText, onFile?.AmoCoverageText],
    [data.localPlan, onFile?.LocalPlan],
    [data.amoRightsDocumentType, onFile?.AmoRightsDocumentType],
  ];
  const isOther = entries.some(([entered, stored]) => (entered ?? null) !== (stored ?? null));
  return prescription.isSvDegradedSecureType() && isOther;
}

function updateCoverage({ coverageModel }: Model, data: Data): void {
  const support = coverageModel.amoSupport;
  // The kind of period then follows from the dates.
  coverageModel.aldPeriodMode = null;
  coverageModel.useVitaleCoverage = data.useVitaleCoverage;
  support.AldBeneficiary = data.aldBeneficiary;
  support.AldBeneficiaryBegin = convertDateFromNative(data.aldBegin);
  support.AldBeneficiaryEnd = convertDateFromNative(data.aldEnd);
  support.AmoRightsDocumentType = data.amoRightsDocumentType;
  support.AmoCoverageText = data.amoCoverageText;
  support.WarPensioner = data.warPensioner;
  setPropertyValue(support, "LocalPlan", data.localPlan);
}

/** For an unchanged fund the host needn't send the record. */
function updateFund({ coverageModel }: Model, current: Amo | null | undefined, { amoId, amo }: Data): void {
  const support = coverageModel.amoSupport;
  if (current && current.Id === amoId) support.Amo = current;
  else support.Amo = amo ? toObservable(buildWithProperties(amo, Amo)) : null;
  support.AmoId = support.Amo?.Id ?? null;
}

function updateService(model: Model, data: Data): void {
  const { None } = BeneficiaryAmoServiceCode;
  model.BeneficiaryAmoService = (data.amoServiceCode ?? None) !== None;
  model.BeneficiaryAmoServiceCode = data.amoServiceCode;
  model.BeneficiaryAmoServiceBegin = convertDateFromNative(data.amoServiceBegin);
  model.BeneficiaryAmoServiceEnd = convertDateFromNative(data.amoServiceEnd);
}
