/*
 * Derives from the invoice's AmcFlowType whether the complementary gets groups and whether it
 * needs a DRE address. Callers ask for the support first, then pass it on to get the address.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { chooseBy, refuse } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import { required } from "../../../foundation/objects/required.js";
import { DreAddressInfos } from "../../amc/DreAddressInfos.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { Invoice } from "../invoice/Invoice.js";

const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;

/**
 * None and NoAmcFlow differ: the first is a choice still to be made and throws, the second is a
 * valid answer that gives no groups.
 */
const hasAmcGroups = chooseBy<AmcFlowType, boolean>("svEnums.AmcFlowType", {
  [None]: refuse("Le type de flux AMC doit d'abord être défini.", InvalidOperationException),
  [NoAmcFlow]: false,
  [InDrp]: false,
  [InFse]: true,
  [InFseByCoordinatedManagement]: true,
  [InDre]: true,
});

/** The complementary that the groups name; null where its part isn't sent electronically. */
export function getSentAmcSupport(invoice: Invoice): AmcSupportBase | null {
  // The flow is tested before the support, so an InDrp invoice gets null even if it holds a
  // support, while InFse without one throws.
  if (!hasAmcGroups(invoice.AmcFlowType)) return null;
  const support = invoice.getMergedAmcSupport();
  if (!support) throw new NullReferenceException("Le support AMC est manquant.");
  return support;
}

/** Null where the complementary part travels in the FSE. */
export const getDreAddress = (invoice: Invoice, support: AmcSupportBase): DreAddressInfos | null =>
  invoice.AmcFlowType === InDre ? new DreAddressInfos(support, required(invoice, "amcConvention")) : null;
