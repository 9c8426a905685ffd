import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { engine } from "../../../shared.js";
import type { Amo } from "../../amo/Amo.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import type { VitaleCardAndADRi } from "../../vitale/insured/VitaleCardAndADRi.js";
import type { VitaleGeneric } from "../../vitale/insured/VitaleGeneric.js";
import * as vitaleReadTests from "../../vitale/vitaleReadTests.js";
import type { Prescription } from "./Prescription.js";

type SupportCallback = (success: boolean, support: AmoSupport | null) => void;

export function getPatientVitale(this: Prescription): VitaleCard | null {
  return this.Patient?.getVitale() ?? null;
}

/** The card's data as the rights service (ADRi) has updated them. */
export function getVitaleCardAndADRi(this: Prescription): VitaleCardAndADRi | null {
  return this.Patient?.getVitaleCardAndADRi() ?? null;
}

/** Whether the card and the rights service decide the coverage, and not the AMO support. */
export function isVitaleCoverageUsed(this: Prescription): boolean {
  const secureType = this.SecureType ?? SecureType.None;
  return vitaleReadTests.isVitaleCoverageUsed(secureType, this.UseVitaleCoverage, this.isAmoSupportFromADRiUsable());
}

export function isVitaleDatasUsable(this: Prescription): boolean {
  return this.isVitaleCoverageUsed();
}

/** Whether the degraded mode can offer the coverage of a card that was read earlier. */
export function isVitaleCardCoverageUsable(this: Prescription): boolean {
  return this.Patient?.isVitaleCardCoverages() ?? false;
}

/** The rights service's data can't serve for an ALD that was forced against them. */
export function isAmoSupportFromADRiUsable(this: Prescription): boolean {
  if (this.AmoSupport?.AmoRightsDocumentType !== AmoRightsDocumentType.VitaleADRi) return false;
  const refDate = this.getAmoRightsReferenceDate();
  return this.AmoSupport.isADRiDatasUsable({
    amoRefDate: refDate,
    riskType: this.RiskType,
    isLinkedToAld: this.PrescriptionAld,
    isAldForced: this.isAldCoverageForced(),
    regimeCode: this.getRegimeCode(),
    careDate: this.getCareDateRange().min ?? refDate,
  });
}

export function getUsableAmoSupport(this: Prescription): AmoSupport | null {
  const own = this.AmoSupport;
  const isFromADRi = own?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
  if (own && (!isFromADRi || this.isAmoSupportFromADRiUsable())) return own;
  const card = isFromADRi && this.isVitaleSecureType() ? this.getPatientVitale() : null;
  return card?.toAmoSupport() ?? this.Patient?.AmoSupport ?? null;
}

/** The supports that the wizard proposes, each with an organisation that the server knows. */
export function buildAmoSupportsFromVitaleSources(
  this: Prescription,
  callback: (success: boolean, fromCard: AmoSupport | null, fromADRi: AmoSupport | null) => void,
): void {
  const message = "Chargement de l'AMO et du libellé de couverture...";
  engine.WaitPopupMessageStackManager.pushAndOpenWaitPopup(message, callback, (close) =>
    this.buildAmoSupportFromVitaleADRi((isBuilt, fromADRi) => {
      const card = this.getPatientVitale();
      if (!isBuilt) close(false, null, null);
      else if (!card) close(true, null, fromADRi);
      // Both mostly name the same organisation, which then needs no second request.
      else buildAmoSupport(this, card, fromADRi?.Amo, (success, fromCard) => close(success, fromCard, fromADRi));
    }),
  );
}

export function buildAmoSupportFromVitaleADRi(this: Prescription, callback: SupportCallback): void {
  const answer = this.Patient?.getADRiQueryResult()?.Vitale;
  const own = this.AmoSupport;
  if (answer) buildAmoSupport(this, answer, null, callback);
  else callback(true, own?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi ? own : null);
}

function buildAmoSupport(
  prescription: Prescription,
  vitale: VitaleGeneric,
  candidate: Amo | null | undefined,
  callback: SupportCallback,
): void {
  vitale.toAmoSupport((isConverted, support) => {
    const amo = support?.Amo;
    if (!isConverted || !support || !amo?.isNew()) return callback(isConverted, support ?? null);
    findStoredAmo(prescription, amo.getAmoCode(), candidate, (success, stored) => {
      if (success && stored) {
        support.Amo = stored;
        support.AmoId = stored.Id;
      }
      callback(success, support);
    });
  });
}

/** The server is only asked for an organisation that isn't at hand. */
function findStoredAmo(
  { AmoSupport, Patient }: Prescription,
  code: string,
  candidate: Amo | null | undefined,
  callback: (success: boolean, amo: Amo | null) => void,
): void {
  const known = [candidate, AmoSupport?.Amo, Patient?.AmoSupport?.Amo];
  const stored = known.find((amo) => amo && !amo.isNew() && amo.getAmoCode() === code);
  if (stored) callback(true, stored);
  else engine.AmoSupportManager.getOrCreateAmoByAmoCode(code, callback);
}
