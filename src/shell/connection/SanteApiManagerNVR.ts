import { buildBase64, buildParamJSon } from "../../foundation/objects/Json.js";
import type { SvCall, SvReplyCallback } from "../../services/cardApi/CoreManager.js";
import { type FormaterFacturesInputs, formattingArguments } from "../../services/cardApi/inputs.js";
import { SanteApiManager } from "../../services/cardApi/SanteApiManager.js";
import { toSvCall } from "../../services/cardApi/svFunctions.js";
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

  /** The securing has checked the dates of the acts already. */
  override SSV_FormaterFactures(inputs: FormaterFacturesInputs, callback: FormaterFacturesCallback): void {
    const { zDonneesEntree } = inputs;
    const groups = buildBase64(zDonneesEntree);
    const call = toSvCall("SSV_FormaterFactures", formattingArguments(inputs));
    const complete: SvReplyCallback = (reply) => this.SSV_FormmaterFacturesCallback(groups, callback, reply);
    this._executeQuery(call, complete, zDonneesEntree);
  }
}
