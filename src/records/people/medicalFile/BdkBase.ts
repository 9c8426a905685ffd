import { BDK } from "./BDK.js";

/** What an assessment starts as while it is being entered. */
export class BdkBase extends BDK {}
