/*
 * Puts a card's reading and a rights-service answer behind one object that can be used like a
 * single source. Plain values and the listed operations go through `MergedView`, which turns to
 * one of the two, whereas the getters pair the children of both sources and wrap them in merged
 * views of their own. Values are read on access, so a later change to the card shows through. The
 * view needs at least one source, and no two of the same kind.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleBeneficiaryCardAndADRi } from "../beneficiary/VitaleBeneficiaryCardAndADRi.js";
import type { ADRiQueryResult } from "../frame/ADRiQueryResult.js";
import { MergedView } from "../frame/MergedView.js";
import { VitaleWorkAccidentCardAndADRi } from "../workAccidents/VitaleWorkAccidentCardAndADRi.js";
import { insuredFields } from "./VitaleBase.js";
import { VitaleCard } from "./VitaleCard.js";
import { VitaleFamilyAmoServiceCardAndADRi } from "./VitaleFamilyAmoServiceCardAndADRi.js";
import { VitaleGeneric } from "./VitaleGeneric.js";

/** The data of a card, of an answer of the rights service, or of both. */
export type AnyVitale = VitaleGeneric | VitaleCardAndADRi;

/** A card's data under those of the rights service. Operations see one source only, while a child may come from either. */
export class VitaleCardAndADRi extends MergedView(VitaleGeneric, [
  ...insuredFields,
  "RightDate",
  "VitaleCdcFormat",
  "TimeStamp",
  "Patient",
  "ADRiRightsSupportCode",
  "toAmo",
  "getAmoCode",
  "getFullSocialSecurityNumber",
  "toGroup101",
  "toGroup1160",
  "toAmoSupport",
  "toVitaleAmcSupport",
  "getVitaleAts",
  "getVitaleAt",
  "fillPatient",
]) {
  /** Null where neither holds data. */
  static buildVitaleCardAndADRi(
    card: VitaleGeneric | null | undefined,
    adriQueryResult: ADRiQueryResult | null | undefined,
  ): VitaleCardAndADRi | null {
    // A query result may come without `Vitale`; it then counts as no answer, and the card alone
    // decides.
    const answer = adriQueryResult?.Vitale;
    // The check has to come before the constructor, which throws when every source is null.
    return card || answer ? new VitaleCardAndADRi([card, answer], adriQueryResult) : null;
  }

  get VitaleBeneficiary(): VitaleBeneficiaryCardAndADRi | null {
    return this._getVitaleItemChildMixer((item) => item.VitaleBeneficiary, this._viewsOf(VitaleBeneficiaryCardAndADRi));
  }

  get VitaleBeneficiaries(): VitaleBeneficiaryCardAndADRi[] | null {
    // Persons are paired by birthday and birth rank, not by name: a card's MARIE and an answer's
    // MARIA with equal keys become one view.
    return this._getVitaleItemChildMixers(
      (item) => item.VitaleBeneficiaries,
      this._viewsOf(VitaleBeneficiaryCardAndADRi),
      (beneficiary) => [beneficiary.Birthday, beneficiary.BirthRank],
    );
  }

  get VitaleFamilyAmoService(): VitaleFamilyAmoServiceCardAndADRi | null {
    return this._getVitaleItemChildMixer(
      (item) => item.VitaleFamilyAmoService,
      this._viewsOf(VitaleFamilyAmoServiceCardAndADRi),
    );
  }

  get VitaleWorkAccident(): VitaleWorkAccidentCardAndADRi | null {
    return this._getVitaleItemChildMixer(
      (item) => item.VitaleWorkAccident,
      this._viewsOf(VitaleWorkAccidentCardAndADRi),
    );
  }

  getVitaleCard(): VitaleCard | null {
    const card = this._getVitaleItem(eVitaleDataSource.VitaleCard);
    // The card's place accepts any `VitaleGeneric`, so the class is tested before the object is
    // handed out as a `VitaleCard`.
    return card instanceof VitaleCard ? card : null;
  }
}
