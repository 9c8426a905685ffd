/*
 * Decides, by who pays an act, which ratio its rank earns and what becomes of its qualifier code.
 * An HAD act follows the invoicing mode of its prescribing organisation; other acts follow article
 * 11B, or are paid in full when their allowance code is HN. The rules are built once and hold no
 * state, so acts with the same payer and mode share one object.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Rank } from "../../../codes/acts/Rank.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** What a rank is worth to one payer. */
interface RatioRule {
  getRatioFromRank(rank: Rank | null): Ratio;
  getControledQualifierCodeFromQualifierCode(code: string): string;
}

const ruleOf = (second: Ratio, later: Ratio, control: (code: string) => string): RatioRule => ({
  // Whatever is neither of the two named ranks, null included, falls to `later`: under article 11B
  // that means free, in the mode `AllFull` it still means full.
  getRatioFromRank: (rank) => (rank === Rank.FullRatioRank ? Ratio.Full : rank === Rank.HalfRatioRank ? second : later),
  getControledQualifierCodeFromQualifierCode: control,
});

/**
 * These modes pay no rank at a free ratio, so an entered free qualifier would contradict the ratio
 * and is blanked. Other codes pass unchanged.
 */
const neverFree = (code: string) => (code === QualifierCode.ActeGratuit ? QualifierCode.None : code);

const article11b = ruleOf(Ratio.Half, Ratio.Free, (code) => code);
/**
 * The rank has no effect here, and the entered qualifier is replaced whatever it was.
 */
const outsideNomenclature = ruleOf(Ratio.Full, Ratio.Full, () => QualifierCode.NonRemboursableAMO);

const ruleOfOrganisation = chooseBy<eHadPsiadInvoicingMode, RatioRule>("kelm.enums.HadPsiadInvoicingMode", {
  [eHadPsiadInvoicingMode.AllFull]: ruleOf(Ratio.Full, Ratio.Full, neverFree),
  [eHadPsiadInvoicingMode.FirstFullOtherHalf]: ruleOf(Ratio.Half, Ratio.Half, neverFree),
  [eHadPsiadInvoicingMode.LikeCDC]: article11b,
  [eHadPsiadInvoicingMode.None]: article11b,
});

/** An HAD or SSIAD organisation pays by its own agreement, which also covers the acts outside the nomenclature. */
export function getRatioRule(act: NgapCareSessionItem): RatioRule {
  const organisation = act.isHad() ? act.invoice.Prescriber : null;
  // An HAD act whose invoice has no prescriber ends up here too, and is treated like any act
  // outside HAD.
  if (!organisation) return act.invoiceItem.AllowanceCode === AllowanceCode.HN ? outsideNomenclature : article11b;
  // Only a mode that was never filled in throws. `None` is a mode of its own and follows article
  // 11B.
  if (organisation.HadInvoicingMode == null) {
    throw new InvalidOperationException(
      `L'organisme sélectionné n'a pas de mode de facturation pour les HAD, veuillez compléter la fiche prescripteur de ${organisation.getFullName()}`,
    );
  }
  return ruleOfOrganisation(organisation.HadInvoicingMode);
}
