import { Factory } from "./Factory.js";

export function install(): void {
  Factory.singleton = null;
}
