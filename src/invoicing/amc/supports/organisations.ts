import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { Amc } from "../../../records/amc/support/Amc.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Amo } from "../../../records/amo/Amo.js";
import { globals } from "../../../shared.js";

/** A text of the caller's, or whether to show the usual one. */
type Wait = boolean | string | null | undefined;

const usualWaitMessage = "Recherche du nom de la complémentaire...";

/** The insurers that answer to a support, among those the practice has a convention with. The caller shows a failure. */
export function getConventionedAmcs(
  support: AmcSupportBase,
  amo: Amo | null,
  wait: Wait,
  callback: (failure: MessageBoxInfo | null, amcs: Amc[] | null) => void,
): void {
  const params = { _amcSupport: support, _amo: amo };
  const waitPopupMessage = wait === true ? usualWaitMessage : wait || null;
  globals.KelmTools.Ajax.getItemResult(
    { url: "Amc/GetConventionedAmcs", params, dataClass: [Amc], waitPopupMessage },
    // A question of the server can't be built without a callback; the caller sets its own.
    (result) =>
      result.isSuccess()
        ? callback(null, result.Data)
        : callback(
            result.toMessageBoxInfo(() => {}),
            null,
          ),
  );
}

/** Gives a support its organisation where the server knows exactly one. The caller shows the box of a failure. */
export function fillAmcSupportWithAmc(
  support: AmcSupportBase,
  amo: Amo | null,
  wait: Wait,
  callback: (failure: MessageBoxInfo | null) => void,
): void {
  getConventionedAmcs(support, amo, wait, (failure, amcs) => {
    const [amc, another] = amcs ?? [];
    if (amc && !another) {
      // In this order: a support refuses an identifier that isn't its organisation's.
      support.Amc = amc;
      support.AmcId = amc.Id;
    }
    callback(failure);
  });
}
