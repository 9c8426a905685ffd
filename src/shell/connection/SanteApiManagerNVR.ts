import { buildBase64, buildParamJSon } from "../../foundation/objects/Json.js";
import type { SvCall, SvReplyCallback } from "../../services/cardApi/CoreManager.js";
import { type FormaterFacturesInputs, SanteApiManager } from "../../services/cardApi/SanteApiManager.js";
import { globals } from "../../shared.js";

type FormaterFacturesCallback = Parameters<SanteApiManager["SSV_FormmaterFacturesCallback"]>[1];

/** On a phone the host carries out the SESAM-Vitale functions. */
export class SanteApiManagerNVR extends SanteApiManager {
  /** The input groups travel as their JSON text. */
  override _executeQuery(call: SvCall, callback: SvReplyCallback, inputGroups?: object): void {
    const inputData = inputGroups ? buildParamJSon(inputGroups) : "";
    const { url } = globals.KelmConfig.fsvServer;
    globals.WebViewBridge.callHandler("SV-Api", { ...this._onBuildPostData(call), inputData, url }, callback);
  }

  SSV_FormaterFactures(inputs: FormaterFacturesInputs, callback: FormaterFacturesCallback): void {
    const { cpsResourceName, readerResourceName, cp, ssvFormatMode, ssvSecureMode, zDonneesEntree } = inputs;
    const groups = buildBase64(zDonneesEntree);
    const call: SvCall = {
      library: "SSV",
      action: "SSV_FormaterFactures",
      data: [cpsResourceName, readerResourceName, cp, String(ssvFormatMode), String(ssvSecureMode)],
      timeout: globals.KelmConfig.fsvServer.SSV_FormaterFacturesTimeout,
    };
    const complete: SvReplyCallback = (reply) => this.SSV_FormmaterFacturesCallback(groups, callback, reply);
    this._executeQuery(call, complete, zDonneesEntree);
  }
}
