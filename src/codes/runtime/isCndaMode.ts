import { globals } from "../../shared.js";
import { eCndaModeHelper } from "./eCndaMode.js";

/** Whether the engine is configured to follow the scenarios of the certification centre (CNDA). */
export const isCndaMode = (): boolean => eCndaModeHelper.isEnabled(globals.KelmConfig.cndaMode);
