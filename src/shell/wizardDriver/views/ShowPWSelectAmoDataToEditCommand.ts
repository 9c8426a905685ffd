import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { Amo } from "../../../records/amo/Amo.js";
import * as IAmoCoverageDatasHelper from "../../../records/amo/support/IAmoCoverageDatasHelper.js";
import type { SelectAmoDatasToEditJPCModel as Model } from "../../../wizard/steps/amo/SelectAmoDatasToEditJPCModel.js";
import {
  hasADRiData,
  isCoverageToEnter,
  isFromADRi,
  isSameCoverage,
  isSameEntry,
} from "../../../wizard/steps/amo/supportSources.js";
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
    const entry = readEntry(model, data);
    const isChanged = !isSameCoverage(model.prescription, entry, model.coverageModel.amoSupport);
    if (model.uiIsIgnoreVitaleADRiDatasVisible()) model.set("uiIgnoreVitaleADRiDatas", data.isADRiDatasIgnored);
    const isExempted = isExemptionEntered(model, entry, isChanged);
    // Silently: the tick also has the step keep the rest of an entry, which needs no rights service to be ignored.
    if (!isExempted && isEntryKept(model, entry)) model.uiEditAmoCoverageDatas = true;
    else model.set("uiEditAmoCoverageDatas", isExempted);
    updateCoverage(model, entry, data);
    model.BeneficiaryAmoService = Boolean(entry.BeneficiaryAmoServiceCode);
    model.BeneficiaryAmoServiceCode = entry.BeneficiaryAmoServiceCode;
    model.BeneficiaryAmoServiceBegin = entry.BeneficiaryAmoServiceBegin;
    model.BeneficiaryAmoServiceEnd = entry.BeneficiaryAmoServiceEnd;
    // The same birth leaves the end of the exemption, which a web page may have changed.
    if (!isSameValue(model.ChildBirthRealDate, entry.ChildBirthRealDate)) {
      model.set("ChildBirthAtOtherDate", entry.ChildBirthRealDate != null);
      model.set("ChildBirthRealDate", entry.ChildBirthRealDate);
    }
    model.prescription.AmoPayingThird = data.thirdPayingMode;
  }
}

type Entry = ReturnType<typeof readEntry>;

/** The answer under the names of a support. */
const readEntry = (model: Model, data: Data) => ({
  Amo: readFund(model, data),
  AmoCoverageText: data.amoCoverageText,
  AmoRightsDocumentType: data.amoRightsDocumentType,
  LocalPlan: data.localPlan,
  AldBeneficiary: data.aldBeneficiary,
  AldBeneficiaryBegin: convertDateFromNative(data.aldBegin),
  AldBeneficiaryEnd: convertDateFromNative(data.aldEnd),
  WarPensioner: data.warPensioner,
  BeneficiaryAmoServiceCode: data.amoServiceCode ?? BeneficiaryAmoServiceCode.None,
  BeneficiaryAmoServiceBegin: convertDateFromNative(data.amoServiceBegin),
  BeneficiaryAmoServiceEnd: convertDateFromNative(data.amoServiceEnd),
  ChildBirthRealDate: convertDateFromNative(data.childRealBirthDate),
});

/** For an unchanged fund the host needn't send the record. */
function readFund({ prescription, coverageModel }: Model, { amoId, amo }: Data): Amo | null | undefined {
  const current = coverageModel.amoSupport.Amo;
  if (!prescription.isSvDegradedSecureType() || (current && current.Id === amoId)) return current;
  return amo ? toObservable(buildWithProperties(amo, Amo)) : null;
}

/** Entered over the data of the rights service, or taken from the patient's file or away from it. */
function isExemptionEntered(model: Model, entry: Entry, isChanged: boolean): boolean {
  const { prescription } = model;
  const own = prescription.AmoSupport;
  const isServiceUsed = hasADRiData(prescription) && !model.uiIgnoreVitaleADRiDatas;
  if (isServiceUsed && isChanged) return true;
  // The tick makes the step ignore the rights service, so the service's own data don't count.
  if (isServiceUsed && isFromADRi(own) && isSameEntry(prescription, entry, own)) return false;
  return Boolean(entry.AldBeneficiary || entry.WarPensioner || prescription.Patient?.AmoSupport?.AldBeneficiary);
}

/** Otherwise the step takes the coverage of the rights service, or of the patient's file. */
const isEntryKept = (model: Model, entry: Entry): boolean =>
  isCoverageToEnter(model.prescription) || model.departsFromFile(entry);

function updateCoverage({ prescription, coverageModel }: Model, entry: Entry, { useVitaleCoverage }: Data): void {
  const support = coverageModel.amoSupport;
  // The kind of period then follows from the dates.
  coverageModel.aldPeriodMode = null;
  coverageModel.useVitaleCoverage = useVitaleCoverage;
  IAmoCoverageDatasHelper.applyMisc(entry, support);
  IAmoCoverageDatasHelper.applyAmo(entry, support);
  if (prescription.isSvDegradedSecureType()) support.AmoId = entry.Amo?.Id ?? null;
}
