import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { AmcNormedTableAgreementType } from "../../../codes/amcPhase/AmcNormedTableAgreementType.js";
import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { memberwiseClone } from "../../../foundation/objects/copying.js";
import { required } from "../../../foundation/objects/required.js";
import { AmcConvention } from "../../amc/normedFiles/AmcConvention.js";
import type { Invoice } from "./Invoice.js";

const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;
const Action = AmcConventionSelectionAction;

const applyAction = chooseBy<AmcConventionSelectionAction, void, [Invoice, AmcConvention | null]>(
  "KelmEnums.AmcConventionSelectionAction",
  {
    [Action.None]: (invoice) => invoice.resetPhaseAmc(),
    [Action.NoAmcFlow]: dropAmcFlow,
    [Action.NotRequired]: goWithoutConvention,
    [Action.Selected]: takeConvention,
    [Action.OtherThirdPayingMode]: switchAmcThirdPaying,
    [Action.ActivateCoordinatedManagement]: goByCoordinatedManagement,
    [Action.ActivateDrp]: goByPaperClaim,
    [Action.DropDre]: dropAmcFlow,
    [Action.RetrySelection]: dropAmcFlow,
    [Action.OtherAmoThirdPayingMode]: switchAmoThirdPaying,
    [Action.ActivateAcsTpiByCoordinatedPayment]: (invoice) => {
      goWithoutConvention(invoice);
      invoice.setDesiredAcsTpiFlowType(eAcsTpiFlowType.AmoCoordinatedPayment);
    },
    [Action.ActivateAcsTpiBySvStandardProcedure]: (invoice) => {
      invoice.resetPhaseAmc();
      invoice.setDesiredAcsTpiFlowType(eAcsTpiFlowType.StandardSvProcedure);
    },
  },
);

/** Carries out the outcome of the search for a convention. The complementary part is then to be priced again. */
export function applyAmcConventionSelectionAction(
  this: Invoice,
  action: AmcConventionSelectionAction,
  convention?: AmcConvention | null,
): void {
  applyAction(action, this, convention ?? null);
}

/** Back to an AMC phase that hasn't run. An ACS flow that the user chose survives. */
export function resetPhaseAmc(this: Invoice): void {
  this.AmcFlowType = None;
  wipe(this);
}

function dropAmcFlow(invoice: Invoice): void {
  wipe(invoice);
  settle(invoice, NoAmcFlow, false);
}

function goByCoordinatedManagement(invoice: Invoice): void {
  wipe(invoice);
  settle(invoice, InFseByCoordinatedManagement, true);
}

/**
 * Amounts that the engine computed or the user typed hold on paper too, but the patient no longer advances them. The
 * care sheet says nothing of this part, so nothing in it counts as forced.
 */
function goByPaperClaim(invoice: Invoice): void {
  if (invoice.isAmcPricingBySts()) invoice.removeAllTotalAmcAndAmcFormula();
  forgetStsAndConvention(invoice);
  settle(invoice, InDrp, true);
  for (const line of invoice.InvoiceItems) {
    line.TotalAmcForcing = false;
    line.amcForcingBeforeTotal = null;
    line.setAmcForcing_4(ForcageIndic4.None);
    line.updatePatientAmount(invoice);
  }
  invoice.updatePatientAmount();
}

function takeConvention(invoice: Invoice, convention: AmcConvention | null): void {
  if (!convention) {
    throw new InvalidOperationException("La convention sélectionnée ou le code d'aiguillage STS n'est pas définie.");
  }
  wipe(invoice);
  // The table's row takes the operator and the STS switch code of each later search, maybe for another insurer.
  invoice.amcConvention = memberwiseClone(convention, AmcConvention);
  invoice.SelectedConventionCompositeKey = convention.getCompositeKey();
  invoice.AmcFlowType = invoice.AmcSupport?.isSeparateManagement() ? InDre : InFse;
  invoice.AmcPayingThird = convention.AgreementType === AmcNormedTableAgreementType.ThirdPaying;
}

function goWithoutConvention(invoice: Invoice): void {
  wipe(invoice);
  const support = required(invoice, "AmcSupport");
  const isSeparate = support.isSeparateManagement();
  if (!isSeparate && !invoice.AmcPayingThird) invoice.AmcFlowType = NoAmcFlow;
  else if (invoice.getOpenAmcSpecificity(support)?.isAcsTpi()) invoice.AmcFlowType = InFseByCoordinatedManagement;
  else invoice.AmcFlowType = isSeparate ? InDre : InFse;
}

function switchAmcThirdPaying(invoice: Invoice): void {
  invoice.resetPhaseAmc();
  invoice.AmcPayingThird = !invoice.AmcPayingThird;
}

/** The wipe recomputes what the patient pays, so the flag changes first. */
function switchAmoThirdPaying(invoice: Invoice): void {
  invoice.AmoPayingThird = !invoice.AmoPayingThird;
  wipe(invoice);
  settle(invoice, None, invoice.AmcPayingThird);
}

function settle(invoice: Invoice, flow: AmcFlowType, isAmcThirdPaying: boolean): void {
  invoice.setDesiredAcsTpiFlowType(eAcsTpiFlowType.None);
  invoice.AmcFlowType = flow;
  invoice.AmcPayingThird = isAmcThirdPaying;
}

function wipe(invoice: Invoice): void {
  invoice.removeAllTotalAmcAndAmcFormula();
  forgetStsAndConvention(invoice);
}

function forgetStsAndConvention(invoice: Invoice): void {
  invoice.removeAllStsBuffer();
  invoice.removeAllStsDiag();
  invoice.removeStsVersion();
  invoice.resetStsPricingExecution();
  invoice.amcConvention = null;
  invoice.SelectedConventionCompositeKey = "";
}
