import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { Control, LineControl } from "./Control.js";
import { r8 } from "./rules/agreement.js";
import { r1, r3, r7, r16, r17 } from "./rules/allowance.js";
import { checkADRiAtDatas, checkAmoThirdPayingRights } from "./rules/amoRights.js";
import { r18, r33, r33bis } from "./rules/attestation.js";
import { r2, r4, r6bis } from "./rules/beneficiary.js";
import { r11bis, r12, r17bis } from "./rules/betweenActs.js";
import { checkNumbersComposition, r29_480_054 } from "./rules/complementaryNumbers.js";
import { r14, r15 } from "./rules/increases.js";
import { r30, r31 } from "./rules/maternity.js";
import { checkActsAge, r5, r6 } from "./rules/prescription.js";
import { checkAvpDateDisease, r35 } from "./rules/privateAccident.js";
import { r10, throwExceptionIfSpecialityNotAllowed } from "./rules/speciality.js";
import { r29, r29_200_002 } from "./rules/thirdPaying.js";
import { r26, r27, r28 } from "./rules/workAccidentData.js";
import { r25 } from "./rules/workAccidentFund.js";

type Rules<Subject> = readonly ((subject: Subject) => void)[];

/** The disease regulation (SR1). The third paying is settled first, since the rights that it needs are judged next. */
const sr1: Rules<Control> = [
  r4,
  r6,
  r6bis,
  r18,
  r29,
  checkAmoThirdPayingRights,
  r29_200_002,
  r29_480_054,
  checkNumbersComposition,
  r30,
  r31,
  r33bis,
  throwExceptionIfSpecialityNotAllowed,
  checkAvpDateDisease,
  r33,
];

const workAccidentRules: Rules<LineControl> = [r26, r27, r28, r25, checkADRiAtDatas];

/** The accident regulation. It judges the date of each act. */
function sr2(control: LineControl): void {
  if (control.invoice.isPrivacyAccident()) r35(control);
  if (control.invoice.RiskType === RiskType.WorkAccident) for (const rule of workAccidentRules) rule(control);
}

/** R7 bears a code without properties once R1 has marked it as new. */
const lineRules: Rules<LineControl> = [
  sr2,
  r5,
  r16,
  r17,
  r1,
  r2,
  r3,
  r7,
  r8,
  r10,
  r14,
  r15,
  throwExceptionIfSpecialityNotAllowed,
  r11bis,
  r12,
  r17bis,
];

/** The prescription's mode decides, not the one to which an answer has moved the invoice. */
export function applyInvoiceRules(control: Control): void {
  checkActsAge(control);
  if (control.invoice.SecureType !== SecureType.Paper) for (const rule of sr1) rule(control);
  else if (control.invoice.AmoPayingThird) r30(control);
}

export function applyLineRules(control: LineControl): void {
  for (const rule of lineRules) rule(control);
}
