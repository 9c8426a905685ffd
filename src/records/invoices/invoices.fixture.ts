import { AllowanceFunctionalGroup } from "../../codes/acts/AllowanceFunctionalGroup.js";
import { Ratio } from "../../codes/acts/Ratio.js";
import { AmcFlowType } from "../../codes/amc/AmcFlowType.js";
import { RiskType } from "../../codes/amo/RiskType.js";
import { InvoicingFlowType } from "../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { row, secondaryRow, supportRow } from "../acts/acts.fixture.js";
import { AllowanceIkAbatement } from "../acts/allowances/AllowanceIkAbatement.js";
import { cardSupport, rightsOfYear } from "../amc/amcSupports.fixture.js";
import { AmcConvention } from "../amc/normedFiles/AmcConvention.js";
import { Amo } from "../amo/Amo.js";
import { AmoSupport } from "../amo/support/AmoSupport.js";
import { STSAssistanceContent } from "../groups/sts/STSAssistanceContent.js";
import { aNurse, aPatient, aPrescriber } from "../people/people.fixture.js";
import { chosenCard } from "../vitale/vitale.fixture.js";
import type { InvoiceObject } from "./InvoiceObject.js";
import { Invoice } from "./invoice/Invoice.js";
import { InvoiceItem } from "./line/InvoiceItem.js";

/** A passage of March 2024, at 08:30. */
export const march = (day: number): Date => new Date(2024, 2, day, 8, 30);

/** An AMI 4 at 3.15 and 60 %, at home on 11 March 2024. It isn't priced yet. */
export function aLine(values: Partial<InvoiceItem> = {}): InvoiceItem {
  const act = { AllowanceCode: "AMI", OriginalCoefficient: 4, AllowancePrice: 3.15, OriginalQuantity: 1, Counting: 1 };
  const visit = { RdvDate: march(11), IsRunningAtHome: true, Ratio: Ratio.Full, AmoRate: 60, ExemptionCode: "0" };
  const line = Object.assign(new InvoiceItem(), act, visit, values);
  const isTravel = line.isFlatTravelAllowance() || line.isKilometerAllowance();
  const FunctionalGroup = isTravel ? AllowanceFunctionalGroup.Travel : AllowanceFunctionalGroup.None;
  line.allowance ??= (line.isSecondaryAllowance() ? secondaryRow : supportRow)(line.AllowanceCode, { FunctionalGroup });
  return line;
}

/** That act with an IFA at 2.75 and 12 IK at 0.35, which may be abated by 50 or 100 %. */
export function aVisit(): [act: InvoiceItem, ifa: InvoiceItem, ik: InvoiceItem] {
  const abatements = [50, 100].map((AbatementRate) => row(AllowanceIkAbatement, "IK", { AbatementRate }));
  const kilometres = { OriginalQuantity: 12, AllowancePrice: 0.35, AutorizedAllowanceIkAbatements: abatements };
  return [
    aLine({ LineNumber: 1 }),
    aLine({ LineNumber: 2, MainLineNumber: 1, AllowanceCode: "IFA", AllowancePrice: 2.75 }),
    aLine({ LineNumber: 3, MainLineNumber: 1, AllowanceCode: "IK", ...kilometres }),
  ];
}

/** Rights with the fund 01 751 0001. */
export const anAmoSupport = (values: Partial<AmoSupport> = {}, code = "017510001"): AmoSupport => {
  const amo = Object.assign(new Amo(code), { svRecipientCode: "751", svServerCode: "511" });
  return Object.assign(new AmoSupport(), { Amo: amo }, values);
};

/** A nurse's FSE for a disease, secured with the patient's card, in AMO third paying and without complementary. */
export function anInvoice(lines: InvoiceItem[] = aVisit(), values: Partial<Invoice> = {}): Invoice {
  const Patient = aPatient({ Id: "patient-1" });
  Patient.setVitale(chosenCard());
  const parties = { Patient, Hp: aNurse(), HpId: "hp-1", Prescriber: aPrescriber(), AmoSupport: anAmoSupport() };
  const invoice = Object.assign(new Invoice(), parties, {
    InvoiceItems: lines,
    InvoiceNumber: 57,
    InvoiceDate: new Date(2024, 2, 31),
    PrescriptionDate: new Date(2024, 2, 1),
    SecureType: SecureType.SV_Vitale,
    realSecureType: values.SecureType ?? SecureType.SV_Vitale,
    RiskType: RiskType.Disease,
    FlowType: InvoicingFlowType.Fse_Only,
    AmcFlowType: AmcFlowType.NoAmcFlow,
    AmoPayingThird: true,
    pmssAmount: 3864,
  });
  Object.assign(invoice, values);
  invoice.updateItemsLineNumber();
  invoice.updatePeriod();
  return invoice;
}

/** Prices the AMO part of every line, as the AMO phase does. */
export function priced(invoice: Invoice): Invoice {
  for (const line of invoice.InvoiceItems) {
    line.updateReimbursableBasis(invoice, false);
    line.updateAmoAmount();
    line.updateTotalAmountAccordingToQualifierCode(invoice.SecureType);
    line.updateAmoAmountAccordingToQualifierCode();
    line.updatePatientAmount(invoice);
  }
  invoice.updateTotals();
  return invoice;
}

/** The priced visit with the card's mutual in the FSE, which takes all that the AMO leaves, in third paying. */
export function aCoveredInvoice(values: Partial<Invoice> = {}): Invoice {
  const AmcSupport = cardSupport({ mutnum: "12345678", ...rightsOfYear(2024) });
  const cover = { AmcSupport, AmcFlowType: AmcFlowType.InFse, AmcPayingThird: true };
  const invoice = priced(anInvoice(aVisit(), { ...cover, ...values }));
  for (const line of invoice.InvoiceItems) invoice.applyAmcAmount(line.TotalAmount, false, line, false);
  return invoice;
}

/** A convention in third paying, as the search leaves it once it is validated. */
export const aConvention = (values: Partial<AmcConvention> = {}): AmcConvention =>
  Object.assign(new AmcConvention(), { ConventionType: "RO", AgreementType: "T", validatedStsSwitchCode: "M" }, values);

/** The STS hand the invoice's groups back, with diagnoses of these codes on its first lines. */
export function answerAsSts(invoice: Invoice, ...lineDiagnoses: string[][]): STSAssistanceContent {
  const groups = asSent(invoice.toStsGroups());
  for (const [i, codes] of lineDiagnoses.entries()) {
    groups.G16X0[i].G3750 = codes.map((P01) => ({ P01, P02: "Refus", P03: String(i + 1) }));
  }
  const answer = buildWithProperties(groups, STSAssistanceContent);
  answer.transferStsOutputToInvoice(invoice);
  return answer;
}

/** Fees, AMO part and AMC part. */
export const sharesOf = ({ TotalAmount, TotalAmo, TotalAmc }: InvoiceObject): number[] => [
  TotalAmount,
  TotalAmo,
  TotalAmc,
];
