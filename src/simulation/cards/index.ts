export * from "./ComPortSourceType.js";
export * from "./FsvActionButtonText.js";
export * as FsvMockOptions from "./FsvMockOptions.js";
export * from "./HtmlSanteUiManager.js";
export * from "./VirtualVitaleReadMockDatasManager.js";
