import { orderBy } from "../../../foundation/lists/ordering.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { NgapNamesNurseHelper } from "../tables/NgapNamesNurseHelper.js";
import { DoctorPrescriberRequiredForNgapChecker } from "./DoctorPrescriberRequiredForNgapChecker.js";
import { NursePrescriberRequiredForNgapChecker } from "./NursePrescriberRequiredForNgapChecker.js";
import { stopInvoicing } from "./stopInvoicing.js";

const { INJ19, PINJ19, PINJI19 } = NgapNamesNurseHelper;

/** A nurse injects the Covid-19 vaccine on a doctor's prescription (INJ19), or prescribes it too (PINJ19, PINJI19). */
const checkers = [
  new DoctorPrescriberRequiredForNgapChecker([INJ19]),
  new NursePrescriberRequiredForNgapChecker([PINJ19, PINJI19]),
];

/** Stops an invoicing at the first new act whose prescriber may not prescribe it. */
export class NgapIncompatibilityWithPrescriberRuleChecker {
  constructor(private readonly careSessions: readonly NgapCareSession[]) {}

  checkIncompatibility(callback: (success: boolean) => void): void {
    const newActs = orderBy(this.careSessions, ({ careSessionDateTime }) => careSessionDateTime)
      .flatMap(({ careSessionItems }) => careSessionItems)
      .filter(({ invoiceItem }) => !invoiceItem.isAlreadyInvoiced());
    for (const checker of checkers) {
      for (const act of newActs) {
        const { ngap, invoice } = act;
        if (ngap && checker.isPrescriberIncompatible(ngap.NgapName, invoice.Prescriber, act.isHad())) {
          stopInvoicing(invoice, checker.buildPrescriberIncompatibilityMessageBoxInfo(ngap.NgapName));
        }
      }
    }
    callback(true);
  }
}
