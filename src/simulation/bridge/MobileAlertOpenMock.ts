import { showCatchedReasonAsException } from "../../foundation/exceptions/showCatchedReasonAsException.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { plural } from "../../foundation/texts/plural.js";
import { globals } from "../../shared.js";
import type { AlertRequest } from "../../shell/bridge/WebBridgeWrapper.js";
import { MobileMocker } from "./MobileMocker.js";
import type { Mock, Reply } from "./MobileMockerBase.js";
import { unlessFailed } from "./unlessFailed.js";

/** Gives null, or the box that says why the popup can't be answered. */
type Outcome = Promise<MessageBoxInfo | null>;

/** How the simulated user answers the alerts that the filter accepts. The members are used in this order. */
export interface AlertOpenMockOptions extends Mock<AlertRequest> {
  onOpenPopup?(request: AlertRequest, popupModel: object | null): Outcome;
  selectedIndex: number | ((request: AlertRequest) => number);
  done?(request: AlertRequest, selectedIndex: number): void;
  updateModel?(selectedIndex: number, popupModel: object | null): Outcome;
}

/** It has no default mock, not even for a single button: that would also accept what a scenario's own mocks accept. */
export class MobileAlertOpenMock extends MobileMocker<AlertRequest, AlertOpenMockOptions> {
  getMockerName(): string {
    return "AlertOpen";
  }

  getDataDescription({ url, title, message, buttonsText }: AlertRequest): string {
    const text = url || [title, message].filter(Boolean).join("\n");
    if (text) return text;
    if (!buttonsText.length) return "Aucune information sur le message : pas de titre, ni de message ni de bouton !";
    return `bouton${plural(buttonsText.length)} du message : ${buttonsText.join(", ")}`;
  }

  protected callCallback(mock: AlertOpenMockOptions, request: AlertRequest, reply: Reply): void {
    after(mock.onOpenPopup?.(request, popupModel()), () => {
      const selectedIndex = typeof mock.selectedIndex === "function" ? mock.selectedIndex(request) : mock.selectedIndex;
      mock.done?.(request, selectedIndex);
      after(mock.updateModel?.(selectedIndex, popupModel()), () => reply({ selectedIndex }));
    });
  }
}

const popupModel = () => globals.ThePopupManager.getCurrentContext()?.model ?? null;

function after(outcome: Outcome | undefined, goOn: () => void): void {
  if (outcome) outcome.then(unlessFailed(goOn)).catch(showCatchedReasonAsException);
  else goOn();
}
