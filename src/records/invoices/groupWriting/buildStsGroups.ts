import { isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { first } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import { Group3700, Group3730 } from "../../groups/sts/inputGroups.js";
import { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import type { Group101 } from "../../groups/vitale/Group101.js";
import type { Group104 } from "../../groups/vitale/Group104.js";
import type { Group111 } from "../../groups/vitale/Group111.js";
import type { AnyVitale } from "../../vitale/insured/VitaleCardAndADRi.js";
import type { Invoice } from "../invoice/Invoice.js";
import { addInvoicingGroups } from "./addInvoicingGroups.js";
import { filled } from "./assembling.js";
import { makeProcessingIndicator } from "./Group1321Maker.js";

/** All that the STS need: the professional's card, the beneficiary's card, the invoice and two groups of their own. */
export function buildStsGroups(invoice: Invoice): STSAssistanceContent {
  const hp = required(invoice, "Hp");
  const content = new STSAssistanceContent();
  content.G1 = hp.toGroup1();
  content.G2 = hp.toGroup2();
  content.G101 = toGroup101(invoice);
  addInvoicingGroups(invoice, content, true);
  // The sum of the lines that are priced already would pass for a typed total.
  const isIncomplete = content.G16X0?.some((line) => line.getAmcAmount() === null);
  if (isIncomplete && !invoice.TotalAmcForcing) content.setAmcAmount(null, null);
  // The second field is the top of the referring doctor.
  content.G3700 = filled(Group3700, { P01: invoice.isCmuCOrCoordinatedAcsTpi() ? "1" : "0", P02: "N" });
  if (invoice.pmssAmount == null) throw new InvalidOperationException("Le montant du PMSS doit d'abord être défini.");
  content.G3730 = filled(Group3730, { P01: getFsvFieldValueString(invoice.pmssAmount, 8, true) });
  return content;
}

/** The card as the STS are to see it: with the invoice's complementary in place of its own. */
function toGroup101(invoice: Invoice): Group101 {
  const vitale = findVitaleData(invoice);
  const card = vitale ? vitale.toGroup101() : required(invoice, "Patient").toGroup101(required(invoice, "AmoSupport"));
  const beneficiary = first(card.G104 ?? []);
  const support = invoice.getMergedAmcSupport();
  if (support) addComplementary(invoice, support, beneficiary);
  if (beneficiary.G107) beneficiary.G107.P03 = makeProcessingIndicator(invoice);
  else if (beneficiary.G109) beneficiary.G109.P04 = makeProcessingIndicator(invoice);
  const formulas = vitale && support && toGroup111(invoice, vitale, support);
  if (formulas) beneficiary.G111 = formulas;
  return card;
}

/** Null where the patient's file stands in for a card. */
function findVitaleData(invoice: Invoice): AnyVitale | null {
  if (!isFseWithVitale(invoice.SecureType) && !invoice.isAmoSupportFromADRiUsable()) return null;
  const vitale = invoice.getInvoiceUsableVitaleSupport();
  if (vitale) return vitale;
  throw new InvalidOperationException("Les données Vitale sont absentes et le mode de sécurisation les nécessite.");
}

function addComplementary(invoice: Invoice, support: AmcSupportBase, beneficiary: Group104): void {
  if (support.isBeneficiaryAmoService())
    beneficiary.setBeneficiaryAmoServiceInfos(support.getBeneficiaryAmoServiceInfos());
  const switchCode = invoice.amcConvention ? invoice.amcConvention.validatedStsSwitchCode : "";
  if (switchCode == null) {
    throw new InvalidOperationException(
      "Le code d'aiguillage STS n'a pas été validé lors de la validation de la sélection de la convention.",
    );
  }
  support.addGroup107_Or_109(beneficiary, switchCode, invoice.AmcFlowType);
}

/** The card's formulas only hold for its own complementary, in third paying. */
function toGroup111(invoice: Invoice, vitale: AnyVitale, support: AmcSupportBase): Group111 | null {
  if (!invoice.AmcPayingThird) return null;
  const onCard = support.isVitaleADRiAmcSupport()
    ? vitale.toVitaleAmcSupport(true)
    : invoice.getOriginalVitaleCardAmcSupport(support);
  if (!onCard?.isSameComplementary(support, invoice.getAmcRightsReferenceDate())) return null;
  return vitale.VitaleBeneficiary?.toGroup111() ?? null;
}
