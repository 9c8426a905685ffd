import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";

/** Whether the acts relate to the patient's long-term illness (ALD). The host answers with these numbers. */
export enum EditingAldQuestionResponse {
  /** Not answered. */
  None = 0,
  AllAldCare = 1,
  AnyAldCare = 2,
  NoAldCare = 3,
}

const isSomeAldCare = isOneOfOrRefuse(
  "KelmEnums.EditingAldQuestionResponse",
  EditingAldQuestionResponse,
  EditingAldQuestionResponse.AllAldCare,
  EditingAldQuestionResponse.AnyAldCare,
);

export const EditingAldQuestionResponseHelper = {
  isSomeAldCare: (response: EditingAldQuestionResponse | null | undefined): boolean =>
    response != null && isSomeAldCare(response),
};
