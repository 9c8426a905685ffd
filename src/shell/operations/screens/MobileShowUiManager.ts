/*
 * Sends the choices about a Vitale card to the host through the bridge's ShowUi handler and
 * translates the replies for the invoicing code. Unlike the AMC screens, the data travel in the
 * request itself, and no model stack is involved.
 */
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { type BirthdayCenturyViewModel, ShowUiManager } from "../../../invoicing/patients/ShowUiManager.js";
import type { VitaleBeneficiaryGeneric } from "../../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleGeneric } from "../../../records/vitale/insured/VitaleGeneric.js";
import { globals } from "../../../shared.js";
import type { ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";
import { answerWith, itemAt, type Reply } from "./answerWith.js";
import { FromVitaleDataLocalitySelector } from "./FromVitaleDataLocalitySelector.js";

/** Has the host show the choices among what a Vitale card holds. */
export class MobileShowUiManager extends ShowUiManager {
  openSelectBirthdayCenturyViewWithModel(
    data: BirthdayCenturyViewModel,
    callback: (birthday?: string | null) => void,
  ): void {
    // A null reply gives undefined, which the callback accepts as no birthday.
    globals.TheWebBridgeWrapper.callShowUiHandler<Reply<{ birthday: string }> | null>(
      { view: "SelectBirthdayCentury", data },
      (reply) => callback(reply?.birthday),
    );
  }

  openSelectBeneficiaryView(vitale: VitaleGeneric, callback: ScreenAnswer<VitaleBeneficiaryGeneric>): void {
    // The same array is sent and later indexed, so the host's position fits it. Without
    // beneficiaries it is empty, no index matches, and the answer is a cancellation.
    const data = vitale.VitaleBeneficiaries ?? [];
    globals.TheWebBridgeWrapper.callShowUiHandler<Reply<{ index: number }> | null>(
      { view: "SelectBeneficiary", data },
      (reply) => answerWith(callback, reply ?? {}, itemAt(data, reply?.index)),
    );
  }

  openShowBefeciariesView(): void {
    throw new NotImplementedException();
  }

  buildFromVitaleDataLocalitySelector(): FromVitaleDataLocalitySelector {
    return new FromVitaleDataLocalitySelector();
  }
}
