import { AmcContractTypeHelper } from "../../../codes/amc/AmcContractType.js";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { engine } from "../../../shared.js";
import { amcCodeLength, mutnumLength, singleManagementConventionType } from "../../amc/normedFiles/AmcHelper.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** In place of a number, for a CMU-C or an ACS that the mandatory insurer pays: the contract type says which. */
const topM = "M";

/** The rights document that zone 2 begins with when it is the Vitale card. */
const vitaleCardDocument = "4";

/** The complementary insurer of an invoice. */
export class Group1321 extends FSVGroup {
  /** The contract type. */
  P01: string | null = null;
  /** The organisation's number. */
  P02: string | null = null;
  /** The member's number. */
  P03: string | null = null;
  /** Zone 1: the reference of the insurer's agreement, or the invoice that is corrected. */
  P04: string | null = null;
  /** Zone 2, a character each: the rights document, a refused agreement, third paying, the accounting way. */
  P05: string | null = null;
  /** The organisation's EDI number. */
  P06: string | null = null;
  // The address of a DRE: application, routing code and domain.
  P07: string | null = null;
  P08: string | null = null;
  P09: string | null = null;
  /** The processing indicator. */
  P10: string | null = null;
  /** The managing host. */
  P11: string | null = null;
  /** The insured person's identifier at the insurer. */
  P12: string | null = null;
  /** An extra zone that isn't certified. */
  P13: string | null = null;

  /** To be read after group 1310, whose support it uses, and before 1410, which keeps the third paying set here. */
  completeInvoice(invoice: Invoice): void {
    const { mutnum, amcCode } = this.readNumbers();
    if (!mutnum && !amcCode) return;
    const support = invoice.AmcSupport ?? this.newSupport();
    support.setOriginalMutnum(mutnum);
    support.AmcCode = amcCode;
    support.RightsPeriodOpened = true;
    if (mutnum) support.CmuOrAmeType = Mutnum.toCmuOrAmeType(mutnum, true);
    const { Single } = AmcManagementType;
    support.ManagementType = Mutnum.toAmcManagementType(mutnum, eAcsTpiFlowType.StandardSvProcedure, Single);
    if (support.ManagementType === Single) support.ConventionType = singleManagementConventionType;
    // A card's support only counts the data that it says it has, and those of an FSE are a mutual's.
    support.DataType = AmcDataType.Mutual;
    support.setAmoSupport(invoice.AmoSupport ?? null);
    invoice.AmcSupport = support;
    invoice.AmcPayingThird = true;
  }

  /** The field holds a mutual's number or an AMC code, told apart by their lengths without the leading zeros. */
  private readNumbers(): { mutnum: string; amcCode: string } {
    const number = this.P02?.trim() ?? "";
    if (!number) return { mutnum: "", amcCode: "" };
    if (number === topM) return { mutnum: AmcContractTypeHelper.toMutnum(this.P01?.trim()), amcCode: "" };
    const significant = number.replace(/^0+/, "");
    return significant.length <= mutnumLength
      ? { mutnum: significant.padStart(mutnumLength, "0"), amcCode: "" }
      : { mutnum: "", amcCode: significant.padStart(amcCodeLength, "0") };
  }

  private newSupport() {
    const isFromCard = this.P05?.trim().startsWith(vitaleCardDocument);
    return isFromCard ? new engine.AmcSupportFromVitaleCard() : new engine.PrescriptionAmcSupport();
  }
}
