export * from "./AjaxBase.js";
