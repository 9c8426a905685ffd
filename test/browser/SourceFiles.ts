interface Files {
  "foundation/classes/ButtonInfo": typeof import("../../src/foundation/classes/ButtonInfo.js");
  "foundation/widgets/Observable": typeof import("../../src/foundation/widgets/Observable.js");
  "foundation/widgets/UI": typeof import("../../src/foundation/widgets/UI.js");
  "records/core/SavableMedicalObject": typeof import("../../src/records/core/SavableMedicalObject.js");
  "records/fsvCore/FSVGroup": typeof import("../../src/records/fsvCore/FSVGroup.js");
  "records/fsvCore/FSVInvoiceContent": typeof import("../../src/records/fsvCore/FSVInvoiceContent.js");
  "services/apiCore/CookieManager": typeof import("../../src/services/apiCore/CookieManager.js");
  "services/popupContext/PhonePromptPopupContext": typeof import("../../src/services/popupContext/PhonePromptPopupContext.js");
  "services/popupContext/PopupConfirmContext": typeof import("../../src/services/popupContext/PopupConfirmContext.js");
  "services/popupContext/PopupSavePageContext": typeof import("../../src/services/popupContext/PopupSavePageContext.js");
  "services/popupContext/WaitPopupMessageStackManager": typeof import("../../src/services/popupContext/WaitPopupMessageStackManager.js");
  shared: typeof import("../../src/shared.js");
  "shell/apiFsv/SanteApiManagerNVR": typeof import("../../src/shell/apiFsv/SanteApiManagerNVR.js");
}

/** The page's register of the engine's files (`daxoModules`), through which a test reaches what a host has no name for. */
export interface SourceFiles {
  importFile<Path extends keyof Files>(path: Path): Files[Path];
}
