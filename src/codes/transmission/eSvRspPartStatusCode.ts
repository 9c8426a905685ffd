import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** What an insurer's return (RSP) says of one part of an invoice. */
export enum eSvRspPartStatusCode {
  None = 0,
  Payment = 1,
  Rejection = 2,
  Deferment = 3,
}

const { None, Payment, Rejection, Deferment } = eSvRspPartStatusCode;
const enumName = "eSvRspPartStatusCode";

const toStateText = chooseBy(enumName, {
  [None]: "",
  [Payment]: "Payé",
  [Rejection]: "Rejeté",
  [Deferment]: "En cours",
});

export const eSvRspPartStatusCodeHelper = {
  /** The kind of return. */
  toText: chooseBy(enumName, {
    [None]: "",
    [Payment]: "Paiement",
    [Rejection]: "Rejet",
    [Deferment]: "Signalement",
  }),

  /** The state that the part has reached. */
  toStateText,

  isPayment: isOneOf(Payment),
  isDeferment: isOneOf(Deferment),
  isRejection: isOneOf(Rejection),

  dataSource: (): { value: eSvRspPartStatusCode; text: string }[] =>
    [Payment, Rejection, Deferment].map((value) => ({ value, text: toStateText(value) })),
};
