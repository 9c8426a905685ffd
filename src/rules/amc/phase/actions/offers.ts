/*
 * Decides which buttons a screen about AMC pricing shows, by setting visibility flags on its
 * model. One entry point offers the general actions, the other the ways to force an amount. Both
 * read the state of the invoice and of the model's target, which is either a line or the invoice
 * itself, and write through show. Flags that an entry point doesn't name keep their earlier value.
 */
import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { isPaperSecureType } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import type { ActionFlag, EditStsModel } from "../../../../wizard/screens/EditStsModel.js";
import { maximalAmountOf, ticketModerateurOf } from "./amounts.js";

type Offers = Partial<Record<ActionFlag, boolean>>;

/** Free medical care leaves nothing to a complementary. */
export function offerActions(model: EditStsModel, invoice: Invoice): void {
  // Returning here leaves the flags as they stand; none is set to false.
  if (invoice.RiskType === RiskType.FreeCare) return;
  const target = model.invoiceObject;
  const isLine = target instanceof InvoiceItem;
  const isFree = isFormulaFree(invoice);
  // These offers concern the whole invoice. When the target is a line they are still written, all
  // as false.
  show(model, { ...pricingOffers(invoice, isFree), ...flowOffers(invoice), ...acsOffers(invoice) }, !isLine);
  // Written for both kinds of target. An invoice that has a formula can thus have it removed here,
  // while choosing one for an act needs a line.
  show(model, {
    CorrectAmcFormulaParamIsVisible: isFree && Boolean(target.amcFormula?.AmcFormulaParams?.length),
    RemoveInvoiceItemAmcFormulaIsVisible: isFree && target.amcFormula != null,
    SelectAmcFormulaForActIsVisible: isFree && isLine,
    DeleteForcedRefoundableAmountIsVisible: isForcedAgainstSts(model, invoice),
    KeepTypedAmountIsVisible: false,
    ContinueIsVisible: false,
  });
}

/** An amount that the line has already isn't offered. */
export function offerAmountChoices(model: EditStsModel, invoice: Invoice): void {
  const target = model.invoiceObject;
  const isLine = target instanceof InvoiceItem;
  // Testing isLine first keeps the amount helpers from being called with an invoice. The
  // comparison is exact: with a TotalAmc of 5.04 and a ticket modérateur of 5.04 that choice is
  // hidden, with 4.00 it is shown.
  show(model, {
    ForceRefoundableAmountApplyTicketModerateurIsVisible: isLine && target.TotalAmc !== ticketModerateurOf([target]),
    ForceRefoundableAmountPartMaxIsVisible: isLine && target.TotalAmc !== maximalAmountOf(target),
    ForceRefoundableAmountByTypingAmountIsVisible: isLine && !target.isAmoParticipationFull(),
    DeleteForcedRefoundableAmountIsVisible: isForcedAgainstSts(model, invoice),
  });
}

function show(model: EditStsModel, offers: Offers, isConcerned = true): void {
  for (const flag of Object.keys(offers) as ActionFlag[]) {
    // False and undefined offers are written too, so that a button shown earlier disappears once
    // its condition no longer holds.
    setPropertyValue(model, flag, isConcerned && Boolean(offers[flag]));
  }
}

/**
 * The forcing is read from the target, line or invoice, but who does the pricing is always asked
 * of the invoice.
 */
const isForcedAgainstSts = (model: EditStsModel, invoice: Invoice): boolean =>
  model.invoiceObject.TotalAmcForcing && invoice.isAmcPricingBySts();

/** A public scheme whose rights are open imposes its formula. */
function isFormulaFree(invoice: Invoice): boolean {
  // Without a support there is no formula to choose, whereas a support without an open scheme
  // leaves the choice free.
  if (!invoice.AmcSupport) return false;
  const scheme = invoice.getOpenAmcSpecificity(invoice.AmcSupport);
  return !scheme || !(scheme.isAme() || scheme.isCmuC() || invoice.isAcsTpiFlowByCoordinatedPayment());
}

const specificityOf = (invoice: Invoice) =>
  invoice.AmcSupport?.getAmcSpecificityInfos(invoice.getAmcRightsReferenceDate());

/** A convention or a coordinated payment would give a paper invoice an electronic flow. */
const isElectronic = (invoice: Invoice): boolean => !isPaperSecureType(invoice.realSecureType);

function pricingOffers(invoice: Invoice, isFree: boolean): Offers {
  const hasFlow = invoice.hasComplementary();
  const isPartOpen = hasFlow && isFree && !invoice.isAmoParticipationFull();
  // Calculating stays on offer when the engine does the pricing, and is withdrawn once the STS
  // have priced the invoice.
  return {
    SelectAmcFormulaForInvoiceIsVisible: isPartOpen,
    ForceTotalRefoundableAmountByTypingIsVisible: isPartOpen,
    CalculateInvoiceAmcAmountIsVisible: hasFlow && !(invoice.isAmcPricingBySts() && invoice.isStsPricingExecuted()),
  };
}

function flowOffers(invoice: Invoice): Offers {
  const { AmcSupport, AmcPayingThird, AmoPayingThird } = invoice;
  const isByDre = invoice.AmcFlowType === AmcFlowType.InDre;
  const usesConventions = isByDre || invoice.AmcFlowType === AmcFlowType.InFse;
  // Exactly one of the two AMO switches is shown. For the AMC both can be hidden: without third
  // paying, the switch to it also needs open rights.
  return {
    CorrectAmcInfosIsVisible: true,
    SwitchToHTPIsVisible: AmcPayingThird,
    SwitchToTPIsVisible: !AmcPayingThird && AmcSupport?.isRightsOpened(invoice.getAmcRightsReferenceDate()),
    SwitchToHtpAmoIsVisible: AmoPayingThird,
    SwitchToTpAmoIsVisible: !AmoPayingThird,
    SelectOtherTeletransConventionIsVisible: isElectronic(invoice) && invoice.isAmcConventionRequired(),
    PracticeCoordinateTPIsVisible: isByDre && specificityOf(invoice)?.isCmuC(),
    DoNotTeletransAmcIsVisible: invoice.isElectronicAmcFlow(),
    ShowAmcConventionsListIsVisible: usesConventions,
    ShowSelectedAmcConventionIsVisible: usesConventions && invoice.amcConvention != null,
  };
}

function acsOffers(invoice: Invoice): Offers {
  const isAcs = invoice.isAcsTpiRightsOpened();
  const canCoordinate = invoice.AmcPayingThird && !invoice.isAcsTpiFlowByCoordinatedPayment();
  // Comparing with false matters: without a support the result is undefined, which must not count
  // as a choice.
  const hasChoice = specificityOf(invoice)?.isOnlyAcsTpiByCoordinatedPaymentPossible() === false;
  return {
    AcsCoordinatedPaymentVisible: isAcs && canCoordinate && isElectronic(invoice),
    AcsStandardSvProcedureVisible: isAcs && !canCoordinate && hasChoice,
  };
}
