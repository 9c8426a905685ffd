/**
 * Gives types to the engine modules that browser tests fetch inside the page. Each key is a
 * module's path under src, without extension, and its value is the type of that module's exports,
 * so a literal path passed to importFile yields typed exports. The compiler resolves the import on
 * the right but doesn't compare it with the key: the two must be kept in step by hand.
 */
interface Files {
  "foundation/messages/ButtonInfo": typeof import("../../src/foundation/messages/ButtonInfo.js");
  "foundation/messages/clickHandlers": typeof import("../../src/foundation/messages/clickHandlers.js");
  "foundation/model/Observable": typeof import("../../src/foundation/model/Observable.js");
  "foundation/model/Prototype": typeof import("../../src/foundation/model/Prototype.js");
  "services/widgets/UI": typeof import("../../src/services/widgets/UI.js");
  "records/core/SavableMedicalObject": typeof import("../../src/records/core/SavableMedicalObject.js");
  "records/groups/core/FSVGroup": typeof import("../../src/records/groups/core/FSVGroup.js");
  "records/groups/core/FSVInvoiceContent": typeof import("../../src/records/groups/core/FSVInvoiceContent.js");
  "services/cardApi/CookieManager": typeof import("../../src/services/cardApi/CookieManager.js");
  "services/popups/prompts/PhonePromptPopupContext": typeof import("../../src/services/popups/prompts/PhonePromptPopupContext.js");
  "services/popups/PopupConfirmContext": typeof import("../../src/services/popups/PopupConfirmContext.js");
  "services/popups/PopupSavePageContext": typeof import("../../src/services/popups/PopupSavePageContext.js");
  "services/popups/WaitPopupMessageStackManager": typeof import("../../src/services/popups/WaitPopupMessageStackManager.js");
  "services/widgets/DataBinding": typeof import("../../src/services/widgets/DataBinding.js");
  "wizard/stack/pages": typeof import("../../src/wizard/stack/pages.js");
  /**
   * Lies directly under src, hence a key without a folder. Tests take `engine` and `globals` from
   * it.
   */
  shared: typeof import("../../src/shared.js");
  "shell/connection/SanteApiManagerNVR": typeof import("../../src/shell/connection/SanteApiManagerNVR.js");
}

/** The page's register of the engine's files (`daxoModules`), through which a test reaches what a host has no name for. */
export interface SourceFiles {
  /**
   * Path is inferred from the literal argument, so the result has that module's own type. A path
   * without an entry in Files doesn't compile: add the entry first.
   */
  importFile<Path extends keyof Files>(path: Path): Files[Path];
}
