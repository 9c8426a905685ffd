import { configurationModules, engineModules, hostPageModules, simulationModules } from "../src/modules.js";

const engine = Object.keys(configurationModules).flatMap((service) => engineModules(service) ?? []);

/** Every script of the host package once, those of both apps included; the first opens the host page. */
export const packageModules = [...new Set([...hostPageModules, ...engine, ...simulationModules])];
