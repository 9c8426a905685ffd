import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The totals under an invoice grid. */
export enum eGridFooterItemSpanIdCode {
  SumInvoiced = 0,
  SumAmoPay = 1,
  SumAmcPay = 2,
  SumPatientPay = 3,
  SumHadSsiadPay = 4,
  SumReceived = 5,
  /** The loss being entered. */
  SumLostEditing = 6,
  SumLost = 7,
  /** The amount being cashed. */
  SumCashing = 8,
}

export const eGridFooterItemSpanIdCodeHelper = {
  /** The page element that shows a total. */
  toSpanId: chooseBy("KelmEnums.eGridFooterItemSpanIdCode", {
    [eGridFooterItemSpanIdCode.SumInvoiced]: "sumInvoiced",
    [eGridFooterItemSpanIdCode.SumAmoPay]: "sumAmoPay",
    [eGridFooterItemSpanIdCode.SumAmcPay]: "sumAmcPay",
    [eGridFooterItemSpanIdCode.SumPatientPay]: "sumPatientPay",
    [eGridFooterItemSpanIdCode.SumHadSsiadPay]: "sumHadSsiadPay",
    [eGridFooterItemSpanIdCode.SumReceived]: "sumReceived",
    [eGridFooterItemSpanIdCode.SumLostEditing]: "sumLostEditing",
    [eGridFooterItemSpanIdCode.SumLost]: "sumLost",
    [eGridFooterItemSpanIdCode.SumCashing]: "sumCashing",
  }),
};
