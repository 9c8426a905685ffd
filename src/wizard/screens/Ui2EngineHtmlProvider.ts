import { Ui2EngineProviderBase } from "./Ui2EngineProviderBase.js";

/** Web pages hold the invoices and lines themselves, so they need nothing more than the base. */
export class Ui2EngineHtmlProvider extends Ui2EngineProviderBase {}
