import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { InvoicingFlowType } from "../invoices/InvoicingFlowType.js";

/** The way in which the complementary part of an invoice travels. */
export enum AmcFlowType {
  /** Not determined yet. */
  None = 0,
  NoAmcFlow = 1,
  InFse = 2,
  /** In the FSE; the mandatory insurer pays for both (CMU-C, ACS TPi). */
  InFseByCoordinatedManagement = 3,
  InDre = 4,
  /** On paper. */
  InDrp = 5,
}

const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;
const enumName = "svEnums.AmcFlowType";

const isWithoutClaim = isOneOfOrRefuse(enumName, AmcFlowType, None, NoAmcFlow);

export const AmcFlowTypeHelper = {
  /** An undetermined flow is refused. */
  toInvoicingFlowType: chooseBy<AmcFlowType, InvoicingFlowType>(enumName, {
    [NoAmcFlow]: InvoicingFlowType.None,
    [InFse]: InvoicingFlowType.Fse_Only,
    [InFseByCoordinatedManagement]: InvoicingFlowType.Fse_Only,
    [InDre]: InvoicingFlowType.Dre_Only,
    [InDrp]: InvoicingFlowType.Drp_Only,
  }),

  /** Whether there is a claim that can be printed. */
  isDrpPrintable: (flow: AmcFlowType | null | undefined): boolean => flow != null && !isWithoutClaim(flow),
};
