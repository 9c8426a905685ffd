import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The insurer's answer to the request for an act's prior agreement. */
export const TreatmentCareAgreementResponse = {
  None: "",
  /** Without an answer in time, the act is agreed. */
  Tacite: "0",
  Favorable: "4",
  Urgent: "5",
  /** The act needs no agreement. */
  NonSoumis: "9",
  /** The act isn't reimbursed. */
  Refused: "R",
} as const;

export type TreatmentCareAgreementResponse =
  (typeof TreatmentCareAgreementResponse)[keyof typeof TreatmentCareAgreementResponse];

const { None, Tacite, Favorable, Urgent, NonSoumis, Refused } = TreatmentCareAgreementResponse;

const textOf = chooseBy<string, string>("svEnums.TreatmentCareAgreementResponse", {
  [None]: "Pas de réponse",
  [Tacite]: "Tacite",
  [Favorable]: "Favorable",
  [Urgent]: "Demande urgente",
  [NonSoumis]: "Non soumis",
  [Refused]: "Refusé",
});

export const TreatmentCareAgreementResponseHelper = {
  /** Whether a request was sent. */
  isSent: isOneOf<string>(Tacite, Favorable, Urgent, Refused),

  toText: (code: string | null | undefined): string | null => (code == null ? null : textOf(code)),
};
