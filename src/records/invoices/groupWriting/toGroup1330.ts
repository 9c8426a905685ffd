/*
 * Writes the group that names who settles the complementary part, which needs both a complementary
 * that is sent and a convention on the invoice. The operator comes from the DRE address if there
 * is one, otherwise from the support or the convention.
 */
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { required } from "../../../foundation/objects/required.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import { Group1330 } from "../../groups/header/Group1330.js";
import type { Invoice } from "../invoice/Invoice.js";
import { getDreAddress, getSentAmcSupport } from "./amcFlow.js";
import { filled } from "./assembling.js";

/** Who settles the complementary part, and under which convention. A DRE always has one. */
export function toGroup1330(invoice: Invoice): Group1330 | null {
  const support = getSentAmcSupport(invoice);
  const address = support && getDreAddress(invoice, support);
  const convention = invoice.amcConvention;
  if (!support || !convention) return null;
  // `||` lets an empty `AmcCode` give way to the convention's operator. An address gets no such
  // fallback: if its operator is null, the error below is raised.
  const operator = address ? address.operatorCode : support.AmcCode || convention.ssvGroup1330_OperatorCode;
  if (operator == null) {
    throw new InvalidOperationException("L'opérateur de règlement n'a pas été défini sur la convention sélectionnée.");
  }
  const { SpecialityCode, ConventionalCode } = required(invoice, "Hp").getConventionalContext();
  // The parts are joined without separators, so their widths matter: 2 + 2 + 1 + 2 + 9 = 16
  // characters. An end point "A?" becomes "AX" and seven spaces.
  const context = [
    "01",
    getFsvFieldValueString(SpecialityCode, 2),
    getFsvFieldValueString(ConventionalCode, 1),
    (convention.ConventionType ?? "").padEnd(2),
    (convention.SecondaryEndPoint ?? "").replaceAll("?", "X").padEnd(9),
  ];
  return filled(Group1330, { P01: operator, P02: context.join(""), P03: "" });
}
