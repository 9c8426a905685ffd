import * as Dates from "../../foundation/dates/Dates.js";
import { globals } from "../../shared.js";
import type { AlertRequest } from "../../shell/bridge/WebBridgeWrapper.js";
import { modelAs } from "../../shell/wizardDriver/stepOnShow.js";
import type { AlertOpenMockOptions } from "../bridge/MobileAlertOpenMock.js";
import { CardDialogModel } from "./CardDialogModel.js";
import { FsvActionButtonText } from "./FsvActionButtonText.js";

type OnClicked = AlertOpenMockOptions["done"] | null;

interface ReadCpsOptions {
  cpsPinCode?: string | null;
  onReadButtonClicked?: OnClicked;
}

interface ReadVitaleOptions extends ReadCpsOptions {
  virtualVitaleNumber?: string | null;
  /** By default the engine's current date. */
  systemDate?: Date | null;
  /** By default the system date. */
  vitaleReadRefDate?: Date | null;
}

export const getFilterByActionButtonText =
  (actionText: string) =>
  ({ title, message, buttonsText }: AlertRequest): boolean =>
    title == null &&
    message == null &&
    buttonsText.length === 2 &&
    buttonsText[0] === actionText &&
    buttonsText[1] === FsvActionButtonText.Cancel;

/** Types into a card dialog, and presses its action button. */
const press = (
  actionText: string,
  onClicked: OnClicked,
  type?: (model: CardDialogModel) => void,
): AlertOpenMockOptions => ({
  filter: getFilterByActionButtonText(actionText),
  selectedIndex: 0,
  done: (request, selectedIndex) => onClicked?.(request, selectedIndex),
  async updateModel(_selectedIndex, model) {
    type?.(modelAs(model ?? {}, CardDialogModel));
    return null;
  },
});

export const getReadCpsMockOptions = (options: ReadCpsOptions = {}) =>
  press(FsvActionButtonText.ReadCps, options.onReadButtonClicked, (model) =>
    model.set("uiCc", options.cpsPinCode ?? ""),
  );

export const getReadVitaleMockOptions = (options: ReadVitaleOptions = {}) =>
  press(FsvActionButtonText.ReadVitale, options.onReadButtonClicked, (model) => {
    const { systemDate, vitaleReadRefDate } = options;
    model.set("uiVirtualCardId", options.virtualVitaleNumber ?? "");
    // The system date overwrites the consultation date, so it comes first.
    model.set("uiSystemDate", Dates.isNullOrEmpty(systemDate) ? globals.KelmConfig.dateNow : systemDate);
    model.set("uiConsultationDate", Dates.isNullOrEmpty(vitaleReadRefDate) ? model.uiSystemDate : vitaleReadRefDate);
    model.set("uiCc", options.cpsPinCode ?? "");
  });

/** For the dialog of a page that brings a client of the rights service. Nothing is typed. */
export const getADRiRequestMockOptions = (options: { onCallADRiButtonClicked?: OnClicked } = {}) =>
  press(FsvActionButtonText.CallADRi, options.onCallADRiButtonClicked);
