/*
 * Builds group 1321 for an invoice, and the processing indicator that goes into it. makeGroup1321
 * first asks for the support to send and stops with null if there is none. That support and the
 * open scheme found for it then feed the fields, while zone1 and zone2 pack several facts of the
 * invoice into P04 and P05. makeProcessingIndicator looks up the merged support by itself, so it
 * also answers for invoices that get no group 1321. Missing data that would falsify a field raise
 * an exception instead of leaving the field empty.
 */
import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { AmcContractType } from "../../../codes/amc/AmcContractType.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcThirdPayingAgreement } from "../../../codes/amc/AmcThirdPayingAgreement.js";
import { MutualProcessingIndicator } from "../../../codes/amc/MutualProcessingIndicator.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { InvoiceAccountingWay } from "../../../codes/invoices/InvoiceAccountingWay.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { InvoicingProcessType } from "../../../codes/invoices/InvoicingProcessType.js";
import { isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import { all } from "../../../foundation/lists/querying.js";
import { engine } from "../../../shared.js";
import type { AmcSpecificityInfos } from "../../amc/rights/AmcSpecificityInfos.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { VitaleAmcSupportBase } from "../../amc/support/VitaleAmcSupportBase.js";
import { Group1321 } from "../../groups/header/Group1321.js";
import type { Invoice } from "../invoice/Invoice.js";
import { getDreAddress, getSentAmcSupport } from "./amcFlow.js";
import { filled } from "./assembling.js";
import { makeAmcCode } from "./makeAmcCode.js";

const { InFse, InFseByCoordinatedManagement } = AmcFlowType;
const { FseInThirdPayingByCmuC, FseInThirdPayingByAccord } = MutualProcessingIndicator;

/** The group that names the complementary insurer; null where its part isn't sent electronically. */
export function makeGroup1321(invoice: Invoice): Group1321 | null {
  // Null here means NoAmcFlow or InDrp. An undefined flow type, or a flow that needs a support and
  // has none, has already thrown.
  const support = getSentAmcSupport(invoice);
  if (!support) return null;
  const address = getDreAddress(invoice, support);
  // The address doubles as the test for InDre. In the other flows these fields are empty even when
  // the support holds a value, and a null value in InDre becomes "", so toUpperCase below has a
  // string to work on.
  const inDreOnly = (text: string | null | undefined) => (address ? (text ?? "") : "");
  const openScheme = invoice.getOpenAmcSpecificity(support);
  // P01 takes the type imposed by the scheme before the support's own: a CmuC scheme wins whatever
  // support.ContractType says.
  return filled(Group1321, {
    P01: contractType(invoice, openScheme) ?? support.ContractType ?? "",
    P02: makeAmcCode(support, openScheme, invoice.AmcFlowType),
    P03: inDreOnly(support.MembershipNumber),
    P04: zone1(invoice),
    P05: zone2(invoice, support),
    P06: inDreOnly(support.VitaleEdi),
    P07: "99",
    P08: inDreOnly(address?.routingCode).toUpperCase(),
    P09: inDreOnly(address?.domainName).toUpperCase(),
    P10: makeProcessingIndicator(invoice),
    P11: inDreOnly(address?.hostIdentifier),
    P12: inDreOnly(support.AssuredIdentification),
    P13: "",
  });
}

/** How the complementary part is to be processed. The card groups of the STS buffer carry it too. */
export function makeProcessingIndicator(invoice: Invoice | null): string {
  // Tested before the support is looked up, so coordinated management gives this indicator even
  // without a support, and takes precedence over a convention.
  if (invoice?.AmcFlowType === InFseByCoordinatedManagement) return FseInThirdPayingByCmuC;
  const support = invoice?.getMergedAmcSupport();
  if (!invoice || !support) return "";
  if (invoice.amcConvention) {
    // A convention decides before the flow type is tested. An InDre invoice therefore gets the
    // validator's indicator with a convention, and "" without one.
    return new engine.InvoiceAmcConventionValidator(true).makeProcessingIndicator(
      support,
      invoice.amcConvention,
      false,
    );
  }
  if (invoice.AmcFlowType !== InFse) return "";
  // An indicator set on the support comes before the one deduced from the scheme. An empty string
  // counts as unset and falls through to the next line.
  if (support.ProcessingIndicator) return support.ProcessingIndicator;
  return invoice.getOpenAmcSpecificity(support)?.isCmuC() ? FseInThirdPayingByCmuC : FseInThirdPayingByAccord;
}

/** The contract type that a public scheme imposes. */
function contractType(invoice: Invoice, scheme: AmcSpecificityInfos | null): AmcContractType | null {
  // The two CMU types apply in every flow, the three ACS types in coordinated management alone.
  // Null lets makeGroup1321 fall back on the support's own contract type.
  if (scheme?.isCmuC()) return AmcContractType.CmuC;
  if (scheme?.isCmuOutgoing()) return AmcContractType.CmuOutgoing;
  if (invoice.AmcFlowType !== InFseByCoordinatedManagement) return null;
  if (scheme?.isAcsTpiA()) return AmcContractType.AcsTpiA;
  if (scheme?.isAcsTpiB()) return AmcContractType.AcsTpiB;
  return scheme?.isAcsTpiC() ? AmcContractType.AcsTpiC : null;
}

/** The invoice that a DRE corrects, or else the reference of the complementary's agreement to pay. */
function zone1(invoice: Invoice): string {
  // A DRE cancellation takes this branch too. The reference comes from the invoice's own
  // AmcSupport, not from the merged support that fills the other fields.
  if (invoice.invoicingProcessType !== InvoicingProcessType.DreCorrection)
    return invoice.AmcSupport?.PecReference ?? "";
  if (!invoice.originalInvoice) throw new NullReferenceException("La facture initiale est manquante.");
  return String(invoice.originalInvoice.InvoiceNumber);
}

/** One character each: the proof of rights, a refusal of the prior agreement, third paying, the accounting way. */
function zone2(invoice: Invoice, support: AmcSupportBase): string {
  const acts = invoice.InvoiceItems.filter((line) => !line.isTravelAllowance());
  // An act without an agreement has no response code, so it counts as not refused, and one such
  // act is enough to keep the "D" out.
  const isRefused = all(
    acts,
    (act) => act.TreatmentCareAgreement?.ResponseCode === TreatmentCareAgreementResponse.Refused,
  );
  // Positions carry the meaning, so the absence of a refusal needs a space: rights proved by the
  // patient's file and nothing refused start with "0 ", and the last two codes stay third and
  // fourth.
  return [
    rightsSupportCode(invoice, support),
    isRefused ? "D" : " ",
    invoice.AmcPayingThird ? AmcThirdPayingAgreement.ThirdPaying : AmcThirdPayingAgreement.OffThirdPaying,
    accountingWay(invoice.invoicingProcessType, invoice),
  ].join("");
}

/**
 * VitaleADRi has no entry because rightsSupportCode reads that code from the support instead of
 * this table.
 */
const proofCode = chooseBy<RightsSupportType, string, [Invoice]>("svEnums.RightsSupportType", {
  [RightsSupportType.PatientFile]: "0",
  [RightsSupportType.OrganizationCertificate]: "2",
  [RightsSupportType.AmcSupportedReference]: "3",
  // A card that doesn't secure the invoice is worth an attestation.
  [RightsSupportType.VitaleCard]: (invoice) => (isFseWithVitale(invoice.realSecureType) ? "4" : "2"),
});

/**
 * The proof comes from the support itself for a mutual or AMC, and from the beneficiary's AMO
 * service infos otherwise. In both cases ADRi rights bring their own code and the rest go through
 * proofCode.
 */
function rightsSupportCode(invoice: Invoice, support: AmcSupportBase): string {
  if (support.isMutualOrAmc()) {
    if (!support.isVitaleADRiAmcSupport()) return proofCode(support.RightsSupportType, invoice);
    // An ADRi support of another class yields null, which the check on the next line turns into an
    // exception.
    const code = support instanceof VitaleAmcSupportBase ? support.ADRiRightsSupportCode : null;
    return checkedADRiCode(code, "mergedAmcSupport.ADRiRightsSupportCode");
  }
  if (!support.isBeneficiaryAmoService()) {
    throw new InvalidOperationException(
      "Les données de la complémentaire ne sont pas définies dans mergedAmcSupport !",
    );
  }
  const { rightsSupportType, adriRightsSupportCode } = support.getBeneficiaryAmoServiceInfos();
  return rightsSupportType === RightsSupportType.VitaleADRi
    ? checkedADRiCode(adriRightsSupportCode, "infos.adriRightsSupportCode")
    : proofCode(rightsSupportType, invoice);
}

function checkedADRiCode(code: string | null | undefined, name: string): string {
  // Undefined is reported as "null" and an empty string as "vide", so the message tells a code
  // that was never set from a blank one.
  if (!code) throw new InvalidOperationException(`${name} ne peut pas être ${code == null ? "null" : "vide"} !`);
  return code;
}

const accountingWay = chooseBy<InvoicingProcessType, InvoiceAccountingWay, [Invoice]>("svEnums.InvoicingProcessType", {
  [InvoicingProcessType.DreCancellation]: InvoiceAccountingWay.AmcCancellation,
  [InvoicingProcessType.DreCorrection]: InvoiceAccountingWay.AmcCorrection,
  // An invoice without AMO participation is NormalAmcOnly, but with AME B it is Normal, unless its
  // flow is Dre_Only, which suffices by itself.
  [InvoicingProcessType.Standard]: (invoice) => {
    // Basic AME has no AMO part, yet the mandatory insurer handles it like any invoice.
    const hasNoAmoPart = invoice.isNoAmoParticipation() && !invoice.getAmcSpecificityInfos()?.isAmeB();
    const isAmcOnly = invoice.FlowType === InvoicingFlowType.Dre_Only || hasNoAmoPart;
    return isAmcOnly ? InvoiceAccountingWay.NormalAmcOnly : InvoiceAccountingWay.Normal;
  },
});
