import { addYears, isEmptyDate } from "../../foundation/dates/arithmetic.js";
import { promised } from "../../foundation/exceptions/guarded.js";
import { dateNow } from "../../foundation/objects/Values.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import { withoutWaitPopup } from "../../services/popups/withoutWaitPopup.js";
import { engine } from "../../shared.js";

type Done = (success: true) => void;

/** A card may carry the wrong century, so the user confirms the birthday of whoever seems a hundred years old. */
export function checkAndUpdateBirthdayCentury(beneficiary: VitaleBeneficiaryGeneric): Promise<true>;
export function checkAndUpdateBirthdayCentury(beneficiary: VitaleBeneficiaryGeneric, callback: Done): void;
export function checkAndUpdateBirthdayCentury(
  beneficiary: VitaleBeneficiaryGeneric,
  callback?: Done,
): Promise<true> | undefined {
  if (!callback) return promised<true>(true, (resolve) => checkAndUpdateBirthdayCentury(beneficiary, resolve));
  if (isCentenarian(beneficiary.getBirthdayDate())) {
    const views = engine.Factory.build().getShowUiManager();
    withoutWaitPopup(
      (onClosed) => views.openSelectBirthdayCenturyView(beneficiary, onClosed),
      () => callback(true),
    );
  } else callback(true);
  return undefined;
}

/** A missing birthday reads as the empty date, which lies in 1899. */
const isCentenarian = (birthday: Date) => !isEmptyDate(birthday) && addYears(birthday, 100) <= dateNow();
