/*
 * Builds the header groups that state the mandatory rights behind an invoice: their proof, their
 * forcing and the insured risk. The choices rest mostly on `realSecureType`, which can differ from
 * the `SecureType` first chosen once an invoice has fallen back to another mode. The forcing group
 * depends on the proof group, which it builds again to learn whether ADRi data were used. For the
 * risk, one entry per risk type returns a partial content holding a single group, and data that
 * the risk can't do without raise an exception.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { AlsaceMoselleIndicator } from "../../../codes/invoices/AlsaceMoselleIndicator.js";
import {
  isDegradedInvoicing,
  isElectronicInvoicing,
  isFseWithVitale,
} from "../../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { required } from "../../../foundation/objects/required.js";
import { AmoCoverage } from "../../amo/coverages/AmoCoverage.js";
import { getFsvFieldValueString, toFsvDate } from "../../groups/formats/fsvFields.js";
import { Group1420 } from "../../groups/header/Group1420.js";
import { Group1440 } from "../../groups/header/Group1440.js";
import { Group1511 } from "../../groups/header/Group1511.js";
import { Group1512 } from "../../groups/header/Group1512.js";
import { Group1515 } from "../../groups/header/Group1515.js";
import type { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../invoice/Invoice.js";
import { dateField, filled, loaded } from "./assembling.js";

const { None, NoPiece, RightsAttestation, VitaleCard } = AmoRightsDocumentType;

/** The proof of the mandatory rights. A card that secures the invoice is its own proof. */
export function toGroup1420(invoice: Invoice): Group1420 | null {
  // Free care is settled before the secure type is looked at, so it gets its attestation even on
  // an invoice that isn't electronic.
  if (invoice.RiskType === RiskType.FreeCare) return proof(RightsAttestation);
  if (!isElectronicInvoicing(invoice.realSecureType)) return null;
  const support = required(invoice, "AmoSupport");
  // ADRi comes before the card test: an invoice secured by a card still carries this group when
  // ADRi data are usable.
  if (invoice.isAmoSupportFromADRiUsable()) {
    // Only the code may come from the work accident; the date is that of the support's ADRi answer
    // in both cases.
    return proof((findADRiWorkAccident(invoice) ?? support).ADRiRightsSupportCode, support.ADRiQueryResponseDate);
  }
  if (isFseWithVitale(invoice.realSecureType)) return null;
  // The card was shown, and the invoice fell back to the degraded mode.
  if (isFseWithVitale(invoice.SecureType)) return proof(VitaleCard);
  // `None` is written as `NoPiece`; the other document types go out as they are.
  return proof(support.AmoRightsDocumentType === None ? NoPiece : support.AmoRightsDocumentType);
}

/** The date is what tells the insurer that ADRi data were used. */
const proof = (code: string | number | null | undefined, adriDate?: Date | null) =>
  filled(Group1420, { P01: getFsvFieldValueString(code, 1), P02: dateField(adriDate), P03: "" });

/**
 * Gives nothing for another risk, without an accident on the invoice, or when ADRi knows no match
 * for it; the caller then uses the support's own code.
 */
function findADRiWorkAccident(invoice: Invoice) {
  const accident = invoice.RiskType === RiskType.WorkAccident ? invoice.TreatmentWorkAccident : null;
  return accident && invoice.getADRiQueryResult()?.Vitale?.getVitaleAt(accident);
}

/** The forcing indicators of the invoice. Rights that ADRi gave can't be forced. */
export function toGroup1440(invoice: Invoice): Group1440 | null {
  if (!invoice.AmoForcingCode && !invoice.AmcForcingCode) return null;
  const group = loaded(Group1440, invoice);
  // The indicator is tested first, so the proof is built only when there could be a conflict. An
  // invoice without a 1420 group has none.
  if (group.isADRiIncompatibleAmoForcingIndicator() && toGroup1420(invoice)?.isADRiDatasUsed()) {
    throw new InvalidOperationException(
      `Données incohérentes : Lorsque les données du Service ADR sont utilisées pour établir la facture (présence d'une date dans le champ n°2 du groupe 1420), il ne peut pas exister un indicateur de forçage AMO « ${group.getAmoForcingIndicator()} » de niveau facture dans le champ n° 1 du groupe 1440.`,
    );
  }
  return group;
}

/** The one group that names the insured risk, under its name. */
export const toGroup151x = chooseBy<RiskType, Partial<STSAssistanceContent>, [Invoice]>("svEnums.RiskType", {
  [RiskType.Disease]: (invoice) => ({
    G1511: filled(Group1511, { P01: dateField(invoice.PrivacyAccidentDate), P02: alsaceMoselleIndicator(invoice) }),
  }),
  [RiskType.Maternity]: ({ MaternityDate }) => {
    if (!Dates.isNullOrEmpty(MaternityDate)) return { G1512: filled(Group1512, { P01: toFsvDate(MaternityDate) }) };
    throw new InvalidOperationException(
      "La date présumée de grossesse à indiquer dans le groupe 1512 ne peut pas être vide ou null !",
    );
  },
  [RiskType.WorkAccident]: ({ TreatmentWorkAccident }) => {
    if (TreatmentWorkAccident) return { G1513: TreatmentWorkAccident.toGroup1513() };
    throw new Exception("Les informations de l'accident du travail ne sont pas renseignées");
  },
  // The amount is read from the mandatory support, not from the invoice's own `SmgAmount`.
  [RiskType.FreeCare]: (invoice) => ({
    G1515: filled(Group1515, { P01: getFsvFieldValueString(required(invoice, "AmoSupport").SmgAmount, 8, true) }),
  }),
});

/** A card that secures the invoice says it itself. Otherwise its coverage does, where used, or else the prescription. */
function alsaceMoselleIndicator(invoice: Invoice): AlsaceMoselleIndicator {
  // `None` differs from `No`: the first leaves the answer to the card, the second states that the
  // local plan doesn't apply.
  if (isFseWithVitale(invoice.realSecureType)) return AlsaceMoselleIndicator.None;
  const hasVitaleCoverage = invoice.useVitaleCoverage || invoice.isAmoSupportFromADRiUsable();
  // The coverage code counts only in degraded mode, with coverage from the card or from ADRi. A
  // degraded invoice with `useVitaleCoverage` set therefore ignores `LocalPlan`, while one with
  // neither source relies on it.
  const isByCoverage = isDegradedInvoicing(invoice.realSecureType) && hasVitaleCoverage;
  const isLocal = isByCoverage ? AmoCoverage.isLocalPlan(invoice.CoverageCode) : invoice.LocalPlan;
  return isLocal ? AlsaceMoselleIndicator.Yes : AlsaceMoselleIndicator.No;
}
