/*
 * Holds the ticks and fields with which a prescription's AMO support is completed. The constructor
 * fills them from the support already there, and later changes go through _followChange. The step
 * keeps one model for the same prescription and context, so entries last from one visit to the
 * next. On validation the entry is handed to validateAndApply, while
 * SelectAmoDatasToEditJPCModelAmoBuilder reads the ticks to choose a support and copies the fields
 * onto it.
 */
import {
  BeneficiaryAmoServiceCode,
  BeneficiaryAmoServiceCodeHelper,
} from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import type { PeriodPickerMode } from "../../../codes/dialogs/PeriodPickerMode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { SelectAmoCoverageModel } from "../../../invoicing/amo/SelectAmoCoverageModel.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { applyMisc } from "../../../records/amo/support/IAmoCoverageDatasHelper.js";
import * as IBeneficiaryAmoServiceDatasHelper from "../../../records/amo/support/IBeneficiaryAmoServiceDatasHelper.js";
import * as IChildBirthDatasHelper from "../../../records/amo/support/IChildBirthDatasHelper.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import * as PeriodPickerModeHelper from "../../../services/widgets/PeriodPickerModeHelper.js";
import { globals } from "../../../shared.js";
import { AmoSupportInputsValidator } from "../../validation/coverage/AmoSupportInputsValidator.js";
import { PrescriptionJPCModel } from "../models/PrescriptionJPCModel.js";
import * as coverageInfos from "./coverageInfos.js";
import { isOfFormerFund } from "./supportSources.js";
import * as ticks from "./ticks.js";
import { validateAndApply } from "./validateAndApply.js";
import { validatorFor } from "./validatorFor.js";

/** What the user adds to the patient's mandatory rights: an exemption, a service of the AMO, a child's birth. */
export class SelectAmoDatasToEditJPCModel extends WithOperations(PrescriptionJPCModel, ticks, coverageInfos) {
  static readonly properties = {
    uiIgnoreVitaleADRiDatas: "uiIgnoreVitaleADRiDatas",
    uiEditAmoCoverageDatas: "uiEditAmoCoverageDatas",
    uiAmoCoverageText: "uiAmoCoverageText",
    ChildBirthAtOtherDate: "ChildBirthAtOtherDate",
    ChildBirthRealDate: "ChildBirthRealDate",
    MaternityRiskEndDate: "MaternityRiskEndDate",
    BeneficiaryAmoService: "BeneficiaryAmoService",
    BeneficiaryAmoServiceCode: "BeneficiaryAmoServiceCode",
    BeneficiaryAmoServiceBegin: "BeneficiaryAmoServiceBegin",
    BeneficiaryAmoServiceEnd: "BeneficiaryAmoServiceEnd",
  } as const;

  uiIgnoreVitaleADRiDatas = false;
  uiEditAmoCoverageDatas = false;
  /** The caption of that tick. */
  uiAmoCoverageText = "Une couverture AMO (ALD, régime local...)";
  /**
   * This field and the six below bear the same names as on a support, so the two data helpers can
   * copy in either direction between model and support. Renaming one here would break that.
   */
  ChildBirthAtOtherDate = false;
  ChildBirthRealDate: Date | null = null;
  MaternityRiskEndDate: Date | null = null;
  BeneficiaryAmoService = false;
  BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode | null = null;
  BeneficiaryAmoServiceBegin: Date | null = null;
  BeneficiaryAmoServiceEnd: Date | null = null;
  /** Of the service's period. A page has a picker for it; on a phone it follows from the dates. */
  periodMode: PeriodPickerMode | null = null;
  /**
   * The coverage being edited is this model's amoSupport. The builder copies from it only while
   * uiEditAmoCoverageDatas is ticked.
   */
  readonly coverageModel: SelectAmoCoverageModel;
  /** The support with which a stored prescription came. */
  readonly storedSupport = this.prescription.isNew() ? null : this.prescription.AmoSupport;
  _amoRateContext: AmoRateGettingContext | null = null;

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription);
    this.coverageModel = new SelectAmoCoverageModel(context, prescription);
    // Bound before the stored values are loaded, so a change raised during loading reaches
    // _followChange just as a later one does.
    this.bind("change", ({ field }) => this._followChange(field));
    const onFile = prescription.Patient?.AmoSupport;
    // An exemption ends with the fund that gave it.
    if (onFile && isOfFormerFund(prescription, prescription.AmoSupport))
      applyMisc(onFile, this.coverageModel.amoSupport);
    // The source comes first and the target second: here the support fills the model, and the
    // builder calls the same helpers the other way round. Without a support, the false and null
    // defaults stay.
    if (prescription.AmoSupport) {
      IChildBirthDatasHelper.apply(prescription.AmoSupport, this);
      IBeneficiaryAmoServiceDatasHelper.apply(prescription.AmoSupport, this);
    }
    this._loadCoverageInfos();
    if (prescription.IgnoreADRiDatas)
      setPropertyValue<SelectAmoDatasToEditJPCModel, "uiIgnoreVitaleADRiDatas">(this, "uiIgnoreVitaleADRiDatas", true);
  }

  /**
   * Ignoring the rights service isn't an edit. With that tick alone the builder falls back on the
   * patient's usual support; with one of these three as well, it builds the edited support and
   * doesn't ask about the tick.
   */
  isSomethingEdited(): boolean {
    return this.uiEditAmoCoverageDatas || this.BeneficiaryAmoService || this.ChildBirthAtOtherDate;
  }

  isVitaleADRiDatasIgnored(): boolean {
    return this.uiIgnoreVitaleADRiDatas;
  }

  getAmoSupportInputsValidator(): AmoSupportInputsValidator {
    return validatorFor(AmoSupportInputsValidator, this.invoiceStepMode);
  }

  /**
   * Only checks: the dates reach a support when the builder copies them.
   */
  validateMaternityOtherDate(): InputsValidationResult {
    return this.getAmoSupportInputsValidator().validateChildBirth(this);
  }

  /**
   * Works in two stages, the service and then its period. With the tick off, or with the code
   * None, the first result is final, so dates left in the fields don't go through the period
   * check.
   */
  validateBeneficiaryAmoServiceCode(): InputsValidationResult {
    const validator = this.getAmoSupportInputsValidator();
    const result = validator.validateBeneficiaryAmoService(this);
    const { BeneficiaryAmoServiceCode: code, BeneficiaryAmoServiceBegin: begin, BeneficiaryAmoServiceEnd: end } = this;
    if (!result.success || !this.BeneficiaryAmoService || code === BeneficiaryAmoServiceCode.None) return result;
    // Has to precede the period check, which reads periodMode. In a web page the value already set
    // is kept.
    if (!globals.KelmConfig.isInHtml) this.periodMode = PeriodPickerModeHelper.getMode(begin, end, true);
    const isAcs = BeneficiaryAmoServiceCodeHelper.isAcs(code);
    return validator.validateBeneficiaryAmoPeriode(begin, end, isAcs, this.periodMode);
  }

  /** A success has put the entry on the prescription. */
  override validateInputs(callback: ValidateCallback): void {
    // In other cases the callback gets a plain success and this call neither checks nor writes
    // anything.
    if (this.context.isPrescriptionEditing() && !this.isHadSecureType()) validateAndApply(this, callback);
    else callback(new ModelInputsValidationResult(true));
  }
}
