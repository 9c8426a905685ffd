/*
 * Makes one mobile provider the singleton of both provider classes, so code that reaches either of
 * them shares the same screens.
 */
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { MobileUiProvider } from "./MobileUiProvider.js";
import { Engine2UiObjCProvider } from "./screens/Engine2UiObjCProvider.js";

export function install(): void {
  MobileUiProvider.singleton = new MobileUiProvider(new Engine2UiObjCProvider());
  UiProvider.singleton = MobileUiProvider.singleton;
}
