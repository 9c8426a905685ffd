/*
 * Fills the content it is given with the groups of an invoice and returns that same object, for
 * formatting as well as for an STS call. The parties come first, then the insurers, the rights and
 * the risk, then the lines and group 1910. Groups that must exist are assigned directly, while
 * optional ones go through putGroup, which removes the member when their maker returns nothing.
 * The forStsCall flag only reaches the lines and group 1910.
 */
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { required } from "../../../foundation/objects/required.js";
import { Group1110 } from "../../groups/header/Group1110.js";
import { Group1130 } from "../../groups/header/Group1130.js";
import { Group1140 } from "../../groups/header/Group1140.js";
import { Group1150 } from "../../groups/header/Group1150.js";
import { Group1410 } from "../../groups/header/Group1410.js";
import { Group1910 } from "../../groups/items/Group1910.js";
import type { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../invoice/Invoice.js";
import { filled, loaded, putGroup } from "./assembling.js";
import { makeGroup1321 } from "./Group1321Maker.js";
import { toGroup151x, toGroup1420, toGroup1440 } from "./rightsGroups.js";
import { toGroup1330 } from "./toGroup1330.js";

/** Writes groups 1110 to 1910. The container sorts them when it is sent; this order decides which failure is reported. */
export function addInvoicingGroups(
  invoice: Invoice,
  content: STSAssistanceContent,
  forStsCall: boolean,
): STSAssistanceContent {
  // An empty list passes this test and gives an empty G16X0.
  if (!invoice.InvoiceItems) throw new Exception("Il n'y a pas d'actes dans la facture");
  addParties(invoice, content);
  content.G1310 = required(required(invoice, "AmoSupport"), "Amo").toGroup1310();
  putGroup(content, "G1321", makeGroup1321(invoice));
  putGroup(content, "G1330", toGroup1330(invoice));
  content.G1410 = filled(Group1410, { P01: invoice.getReimbursementScope(), P02: "" });
  putGroup(content, "G1420", toGroup1420(invoice));
  putGroup(content, "G1440", toGroup1440(invoice));
  Object.assign(content, toGroup151x(invoice.RiskType, invoice));
  // Line numbers start at 1 and follow the list: the line at index 2 must carry number 3. The
  // check comes before the line's group is built, so a gap left by a removed line stops the whole
  // invoice.
  content.G16X0 = Array.from(invoice.InvoiceItems, (line, i) => {
    if (line.LineNumber !== i + 1) {
      throw new InvalidOperationException("Le N° de ligne ne correspond pas à son index dans la liste");
    }
    return line.toGroup16X0(invoice, forStsCall);
  });
  content.G1910 = toGroup1910(invoice, forStsCall);
  return content;
}

export const toGroup1910 = (invoice: Invoice, forStsCall: boolean): Group1910 => loaded(Group1910, invoice, forStsCall);

/**
 * Without a substitute who has a CPS, groups 1150 and 1151 are both absent. Group 1140 needs a
 * structure identifier on the professional's card.
 */
function addParties(invoice: Invoice, content: STSAssistanceContent): void {
  const hp = required(invoice, "Hp");
  const card = hp.HpSmartcard;
  const substitute = invoice.getSubstituteHpWithCPS();
  content.G1110 = loaded(Group1110, invoice);
  content.G1120 = hp.toGroup1120();
  content.G1130 = loaded(Group1130, invoice);
  putGroup(content, "G1140", card?.HpSmartcardContext?.StructureIdentifier ? loaded(Group1140, card) : null);
  // Only Vitale data certify a NIR, whatever the patient's file holds.
  putGroup(content, "G1160", invoice.getInvoiceUsableVitaleSupport()?.toGroup1160());
  putGroup(content, "G1150", substitute && loaded(Group1150, substitute));
  putGroup(content, "G1151", substitute?.toGroup1151());
  const prescriber = required(invoice, "Prescriber").toGroup121x(invoice);
  // The prescriber's group gives the name of the member it belongs in, such as G1211, so no choice
  // is made here.
  Object.assign(content, { [prescriber.groupName()]: prescriber });
}
