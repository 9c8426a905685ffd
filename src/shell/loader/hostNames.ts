import { engine } from "../../shared.js";

/**
 * Every name that a host, or a host page, may evaluate besides the shared singletons. The value is looked
 * up at each use, because loading the engine again replaces it.
 */
export const hostNames: Readonly<Record<string, () => unknown>> = {
  DaxoEngineInit: () => engine.EngineLoader.DaxoEngineInit,
  loadScript: () => engine.EngineLoader.loadScript,
  setMockingMobileLevelToMock: () => engine.EngineLoader.setMockingMobileLevelToMock,
  // Known once the engine is loaded.
  connectWebViewBridge: () => engine.BridgeConnection?.connectWebViewBridge,
  bridgeInitCallback: () => engine.BridgeConnection?.bridgeInitCallback,
  QirConsoleTracer: () => engine.QirConsoleTracer,
  DxaoEngineTest: () => engine.DxaoEngineTest,
  QirOpenATestPopup: () => engine.TestPopup?.QirOpenATestPopup,
  DaxoEngineStartPrescription: () => engine.WizardEntries.DaxoEngineStartPrescription,
  DaxoEngineEditPrescription: () => engine.WizardEntries.DaxoEngineEditPrescription,
  DaxoEngineConsultPrescription: () => engine.WizardEntries.DaxoEngineConsultPrescription,
  DaxoEngineStartInvoicing: () => engine.WizardEntries.DaxoEngineStartInvoicing,
  DaxoEngineInitStartPrescription: () => engine.WizardEntries.DaxoEngineInitStartPrescription,
  DaxoEngineInitEditPrescription: () => engine.WizardEntries.DaxoEngineInitEditPrescription,
  DaxoEngineInitConsultPrescription: () => engine.WizardEntries.DaxoEngineInitConsultPrescription,
  DaxoEngineInitStartInvoicing: () => engine.WizardEntries.DaxoEngineInitStartInvoicing,
  MobileUiProvider: () => engine.MobileUiProvider,
  UiProvider: () => engine.UiProvider,
  DaxoWrapper: () => engine.DaxoWrapper,
  "kelm.Factory": () => engine.Factory,
  "kelm.mobile.InvoiceStepAdmWizard": () => engine.InvoiceStepAdmWizard,
  "kelm.mobile.interop.GetMajorationsforRdvsInput": () => engine.GetMajorationsforRdvsInput,
};
