import { VitaleAmcSupportBase } from "./VitaleAmcSupportBase.js";

/** A support rebuilt before its class is known. It reports the source that the server stored. */
export class AmcSupportFromServer extends VitaleAmcSupportBase {
  override getVitaleDataSource(): null {
    return null;
  }
}
