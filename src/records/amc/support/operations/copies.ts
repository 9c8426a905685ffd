import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../../codes/amc/eAcsTpiFlowType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import type { Constructor } from "../../../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../../../foundation/model/Prototype.js";
import { memberwiseClone } from "../../../../foundation/objects/copying.js";
import { getInstanceOf } from "../../../../foundation/objects/Type.js";
import { engine } from "../../../../shared.js";
import type { AmoSupport } from "../../../amo/support/AmoSupport.js";
import { identifyAsNew } from "../../../core/identifyAsNew.js";
import type { MedicalObject } from "../../../core/MedicalObject.js";
import { hasSameFields } from "../../../vitale/frame/hasSameFields.js";
import { AmcSupportFormula } from "../../formulas/AmcSupportFormula.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";
import type { PrescriptionAmcSupport } from "../PrescriptionAmcSupport.js";

/** A support of another class, with that class's source. It keeps the `Id` and shares the children. */
export function memberwiseCloneTo<T extends MedicalObject>(this: AmcSupportBase, Class: Constructor<T>): T {
  return memberwiseClone(this, Class, ["_rightsSupportType"]);
}

/** Whether the AMO support that it has gives it the same scheme and the same fund as this one would. */
export function suitsAmoSupport(this: AmcSupportBase, amoSupport: AmoSupport | null | undefined): boolean {
  const current = this.getAmoSupport();
  if (!current || !amoSupport) return !current;
  const [service, other] = [current.toBeneficiaryAmoServiceInfos(), amoSupport.toBeneficiaryAmoServiceInfos()];
  return current.getAmoCode() === amoSupport.getAmoCode() && hasSameFields(service, other, serviceFields);
}

const serviceFields = ["serviceCode", "serviceBeginDate", "serviceEndDate", "adriRightsSupportCode"] as const;

/**
 * `setAmoSupport` for a support that other invoices may hold: where theirs would change, the result is a copy, with
 * the same `Id` and version.
 */
export function withAmoSupport(this: AmcSupportBase, amoSupport: AmoSupport | null | undefined): AmcSupportBase {
  const support = this.suitsAmoSupport(amoSupport) ? this : memberwiseClone(this, getInstanceOf(this));
  support.setAmoSupport(amoSupport);
  return support;
}

/** The same complementary as if it had been entered from an attestation, to be saved as a new record. */
export function toAttestationAmcSupport(this: AmcSupportBase): PrescriptionAmcSupport {
  const copy = this.memberwiseCloneTo(engine.PrescriptionAmcSupport);
  copy.setAmoSupport(this.getAmoSupport());
  identifyAsNew(copy);
  copy.applyAmcSupportFormula(this);
  nameSchemeOfNumber(copy);
  return copy;
}

/** Takes over the convention and a copy of the formula. The AMC phase checks later that the convention still fits. */
export function applyAmcSupportFormula(this: AmcSupportBase, other: AmcSupportBase | null | undefined): void {
  if (!other) return;
  const formula = other.AmcSupportFormula ? buildWithProperties(other.AmcSupportFormula, AmcSupportFormula) : null;
  if (formula && formula.Id !== this.Id) identifyAsNew(formula, this.Id);
  this.SelectedConventionCompositeKey = other.SelectedConventionCompositeKey;
  this.AmcSupportFormula = formula;
  this.AmcSupportFormulaId = formula?.Id ?? null;
}

/**
 * The support that an invoice works with: a copy, in which what the user entered or forced stays. Where it is the
 * card's own complementary, it takes from the card what a stored support lacks or may have outlived.
 */
export function getMergedAmcSupport(this: AmcSupportBase, card: AmcSupportBase, refDate: Date): AmcSupportBase {
  // ADRi data only count as such together with ADRi's mandatory rights, and are then not merged at all.
  const merged = this.isVitaleADRiAmcSupport()
    ? this.toAttestationAmcSupport()
    : memberwiseClone(this, getInstanceOf(this));
  const isCardsOwn = this.isVitaleCardAmcSupport() && this.isSameComplementary(card, refDate);
  if (isCardsOwn) takeCardData(merged, card);
  const flow = this._desiredAcsTpiFlowType;
  if (isCardsOwn || flow !== eAcsTpiFlowType.None) merged.setDesiredAcsTpiFlowType(flow);
  return merged;
}

function takeCardData(support: AmcSupportBase, card: AmcSupportBase): void {
  // A mutual read beside a service has no list, only its one period.
  support.rightsPeriods = card.rightsPeriods ?? card.getComplementaryRightsPeriods();
  const { VitaleAmcSupportBase } = engine;
  if (support instanceof VitaleAmcSupportBase && card instanceof VitaleAmcSupportBase) {
    support.setVitaleBeneficiaryAmoService(card);
  }
}

/** Vitale data only carry the reserved number; on an attestation, securing checks that the type agrees with it. */
function nameSchemeOfNumber(support: AmcSupportBase): void {
  const mutnum = support.getDisplayableMutnum();
  if (support.CmuOrAmeType !== CmuOrAmeType.None || !mutnum) return;
  support.CmuOrAmeType = Mutnum.toCmuOrAmeType(mutnum, false);
  support.ContentType = CmuOrAmeTypeHelper.toAmcSupportContentType(
    support.CmuOrAmeType,
    support.ContentType,
    AmcManagementType.Single,
  );
}
