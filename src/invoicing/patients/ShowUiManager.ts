import { aCenturyLater } from "../../records/vitale/beneficiary/aCenturyLater.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import type { LocalitySelector } from "../../records/vitale/patientFile/LocalitySelector.js";

/** The two birthdays that the user chooses between, written "dd/MM/yyyy". */
export interface BirthdayCenturyViewModel {
  readonly vitaleBirthday: string;
  readonly correctedBirthday: string;
  readonly patientFullName: string;
}

/** The views in which the user chooses among what a Vitale card holds. */
export abstract class ShowUiManager {
  /** The beneficiary keeps the birthday that the user confirms, or else the one that was read. */
  openSelectBirthdayCenturyView(beneficiary: VitaleBeneficiaryGeneric, callback: () => void): void {
    const model = {
      vitaleBirthday: beneficiary.Birthday,
      correctedBirthday: aCenturyLater(beneficiary.Birthday),
      patientFullName: beneficiary.getFullName(),
    };
    this.openSelectBirthdayCenturyViewWithModel(model, (birthday) => {
      if (birthday) beneficiary.Birthday = birthday;
      callback();
    });
  }

  abstract openSelectBirthdayCenturyViewWithModel(
    model: BirthdayCenturyViewModel,
    callback: (birthday?: string | null) => void,
  ): void;

  /** Offers the `VitaleBeneficiaries` of the data. */
  abstract openSelectBeneficiaryView(
    vitale: VitaleGeneric,
    callback: (success: boolean, beneficiary?: VitaleBeneficiaryGeneric | null) => void,
  ): void;

  /** For consultation only; a phone has no such view. */
  abstract openShowBefeciariesView(vitale: VitaleGeneric, onClosed: () => void): void;

  abstract buildFromVitaleDataLocalitySelector(): LocalitySelector;
}
