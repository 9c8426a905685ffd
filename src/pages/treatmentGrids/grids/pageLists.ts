import type { eNgapType } from "../../../codes/acts/eNgapType.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { HtmlElement } from "../../../platform/elements.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { AllowanceQualifier } from "../../../records/acts/allowances/AllowanceQualifier.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { globals } from "../../../shared.js";

type CurrentAct = () => Ngap | null | undefined;

/** The lists that the treatment page makes of a cell's input. Each writes the choice into the field that the input is bound to. */
export interface CareLists {
  /** Calls `onChosen` once for each choice, also that of no act. */
  buildNgapCmb(
    input: HtmlElement,
    items: Ngap[],
    placeholder: string,
    loadedFilter: (items: Ngap[]) => Ngap[],
    onChosen: (ngap: Ngap | null) => void,
    applicationDate: Date,
    secureType: SecureType | null,
    ngapType: eNgapType,
    allowances: readonly Allowance[],
  ): void;
  buildPraticableAllowanceCodeCmb(
    input: HtmlElement,
    context: TreatmentEditingContext,
    currentAct: CurrentAct,
    date: Date,
    onChanged: () => void,
    isInGrid: boolean,
  ): void;
  buildIfdCodeDdl(input: HtmlElement, context: TreatmentEditingContext, currentAct: CurrentAct, date: Date): void;
  /** Writes into the care itself: "Automatique" is a field of its own. */
  buildCareInvoicingRatioDdl(input: HtmlElement, care: TreatmentCare, qualifiers: readonly AllowanceQualifier[]): void;
  buildQualifierCodeDdl(input: HtmlElement): void;
  buildTypeBDK(input: HtmlElement): void;
}

export function pageLists(): CareLists {
  const lists = globals.kelm?.ui?.Helper;
  if (!lists) throw new NotImplementedException("Cette application n'a pas de listes pour la saisie des actes.");
  return lists;
}
