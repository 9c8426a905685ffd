/*
 * Defines the care type questions as objects that share one contract: whether the question
 * applies, what its view shows, and how its answer is written. The list at the end fixes their
 * order, and each `applies` reads the model as it stands, so an answer just written decides which
 * questions follow. A yes to maternity, for example, rules out the other two. The answers go
 * partly to the step's model and partly, for the dates, to its prescription.
 */
import { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { EditAmoSupportedCareTypeJPCModel as Model } from "../../../wizard/steps/careType/EditAmoSupportedCareTypeJPCModel.js";
import { convertDateFromNative, type NativeDate } from "./convertDateFromNative.js";

/** The fields of the three views; each has some of them. */
export interface CareTypeData {
  readonly maternitySpecificQuestionResponse?: boolean | null;
  readonly aldSpecificQuestionResponse?: EditingAldQuestionResponse | null;
  readonly editingRiskType?: EditingRiskType | null;
  readonly editingDiseaseSpecificity?: EditingDiseaseSpecificity | null;
  /**
   * The two lists of available choices go to the view; no `write` reads them back.
   */
  readonly availableEditingRiskTypes?: readonly EditingRiskType[];
  readonly availableEditingDiseaseSpecificities?: readonly EditingDiseaseSpecificity[];
  readonly privacyAccidentDate?: NativeDate;
  readonly pregnancyPresumedDate?: NativeDate;
}

export interface CareTypeQuestion {
  readonly view: string;
  /**
   * Undefined counts as no.
   */
  applies(model: Model): boolean | undefined;
  read(model: Model): CareTypeData;
  write(model: Model, data: CareTypeData): void;
}

/** Care for a maternity leaves nothing else to ask. */
const isMaternity = (model: Model) => model.boundMaternityQuestionVisible && model.editingMaternityResponse === true;

const isAllAld = (model: Model) => model.editingAldResponse === EditingAldQuestionResponse.AllAldCare;

const maternity: CareTypeQuestion = {
  view: "PW_EditAmoSupportedCareType_SpecificMaternity",
  applies: (model) => model.boundMaternityQuestionVisible,
  read: (model) => ({
    maternitySpecificQuestionResponse: model.editingMaternityResponse ?? null,
    pregnancyPresumedDate: model.prescription.MaternityDate,
  }),
  write(model, data) {
    model.set("editingMaternityResponse", data.maternitySpecificQuestionResponse ?? null);
    // A no leaves the prescription's former date in place.
    if (data.maternitySpecificQuestionResponse) writePregnancyDate(model, data);
  },
};

const ald: CareTypeQuestion = {
  view: "PW_EditAmoSupportedCareType_SpecificAld",
  // The maternity answer must already be in the model, or this question would be asked for
  // nothing.
  applies: (model) => model.boundAldQuestionVisible && !isMaternity(model),
  read: (model) => ({ aldSpecificQuestionResponse: model.editingAldResponse ?? null }),
  write: (model, data) => model.set("editingAldResponse", data.aldSpecificQuestionResponse ?? null),
};

const risk: CareTypeQuestion = {
  view: "PW_EditAmoSupportedCareType",
  // A yes left over from a maternity question that is no longer visible doesn't count, so the risk
  // is still asked.
  applies: (model) => !isMaternity(model),
  read(model) {
    // An empty accident date reaches the view as null, the counterpart of emptyDate() in `write`.
    // The specificities offered are none when the ALD question applies and all care is for ALD.
    const { PrivacyAccidentDate: accidentDate, MaternityDate } = model.prescription;
    return {
      editingRiskType: model.editingRiskType,
      editingDiseaseSpecificity: model.editingDiseaseSpecificity,
      availableEditingRiskTypes: offeredRisks(model),
      availableEditingDiseaseSpecificities: ald.applies(model) && isAllAld(model) ? [] : offeredSpecificities(model),
      privacyAccidentDate: Dates.isNullOrEmpty(accidentDate) ? null : accidentDate,
      pregnancyPresumedDate: MaternityDate,
    };
  },
  /** The risk comes first: its change resets the data of the others, and may propose a specificity. */
  write(model, data) {
    const { Disease, PrivacyAccident, Maternity } = EditingRiskType;
    const chosen = data.editingRiskType ?? null;
    // For WorkAccident, FreeCare or no risk at all, this is the whole of what is written.
    model.set("editingRiskType", chosen);
    if (chosen === PrivacyAccident) {
      // A missing date is stored as the empty date, not as null.
      const date = convertDateFromNative(data.privacyAccidentDate) ?? emptyDate();
      setPropertyValue(model.prescription, "PrivacyAccidentDate", date);
    }
    // When all care is for ALD the user had no specificity to choose, so the one in the model must
    // not be overwritten by the answer.
    if ((chosen === Disease || chosen === PrivacyAccident) && !isAllAld(model)) {
      model.set("editingDiseaseSpecificity", data.editingDiseaseSpecificity ?? null);
    }
    if (chosen === Maternity) writePregnancyDate(model, data);
  },
};

/** In the order in which they are asked. */
export const careTypeQuestions: readonly CareTypeQuestion[] = [maternity, ald, risk];

/**
 * A blank date clears the former one, and a text that can't be read as a date throws.
 */
function writePregnancyDate({ prescription }: Model, data: CareTypeData): void {
  setPropertyValue(prescription, "MaternityDate", convertDateFromNative(data.pregnancyPresumedDate));
}

/**
 * Disease and privacy accident are offered in every case. With only the maternity and SMG choices
 * visible, the list is Disease, PrivacyAccident, Maternity, FreeCare.
 */
const offeredRisks = (model: Model): EditingRiskType[] => [
  EditingRiskType.Disease,
  EditingRiskType.PrivacyAccident,
  ...(model.boundWorkAccidentChoiceVisible ? [EditingRiskType.WorkAccident] : []),
  ...(model.boundMaternityChoiceVisible ? [EditingRiskType.Maternity] : []),
  ...(model.boundSmgChoiceVisible ? [EditingRiskType.FreeCare] : []),
];

function offeredSpecificities(model: Model): EditingDiseaseSpecificity[] {
  // AllAld keeps its place after Other when it is visible, which makes seven choices instead of
  // six.
  const { Other, AllAld, Particular, Prevention, CmuC, AmeB, AmeC } = EditingDiseaseSpecificity;
  return [Other, ...(model.boundAldChoiceVisible ? [AllAld] : []), Particular, Prevention, CmuC, AmeB, AmeC];
}
