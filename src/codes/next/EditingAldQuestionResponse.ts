import { chooseBy } from "../../foundation/classes/chooseBy.js";

/** Whether the acts relate to the patient's long-term illness (ALD). The host answers with these numbers. */
export enum EditingAldQuestionResponse {
  NoAldCare = 0,
  /** Not answered. */
  None = 1,
  AllAldCare = 2,
  AnyAldCare = 3,
}

const isSomeAldCare = chooseBy<EditingAldQuestionResponse, boolean>("KelmEnums.EditingAldQuestionResponse", {
  [EditingAldQuestionResponse.NoAldCare]: false,
  [EditingAldQuestionResponse.None]: false,
  [EditingAldQuestionResponse.AllAldCare]: true,
  [EditingAldQuestionResponse.AnyAldCare]: true,
});

export const EditingAldQuestionResponseHelper = {
  isSomeAldCare: (response: EditingAldQuestionResponse | null | undefined): boolean =>
    response != null && isSomeAldCare(response),
};
