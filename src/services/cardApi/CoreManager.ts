import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { postJson } from "../../platform/postJson.js";
import { globals } from "../../shared.js";

/** The call of one function of the SESAM-Vitale services. */
export interface SvCall {
  /** Cards, invoices and readers; pricing of the complementary part; the services' own machine. */
  library: "SSV" | "STS" | "SYS";
  /** The function's name. */
  action: string;
  /** The function's arguments in their order, groups as Base64. Null for a function without arguments. */
  data: readonly unknown[] | null;
  /** In milliseconds. On a phone the host decides how long to wait. */
  timeout: number;
}

export type SvEnvelope = Pick<SvCall, "library" | "action" | "data">;

/** Receives the reply as it came: the members of an `HttpResult`. A failed request has such a reply too. */
export type SvReplyCallback = (reply: object | null) => void;

const isSimulated = chooseBy("kelm.enums.TsRuntimeMode", {
  [TsRuntimeMode.FullHtml]: false,
  [TsRuntimeMode.NativeBridge]: false,
  [TsRuntimeMode.NativeSimulationBridge]: false,
  [TsRuntimeMode.HtmlSimulationBridge]: true,
  [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: false,
});

/** Carries a call to the services of the workstation, or to their simulation. */
export class CoreManager {
  _executeQuery(call: SvCall, callback: SvReplyCallback): void {
    if (isSimulated(globals.KelmConfig.tsRuntimeMode)) this.executeQuery_By_JavaServerMocker(call, callback);
    else this.executeQuery_By_JavaServer(call, callback);
  }

  /** Shows the wait popup meanwhile, unless the caller already does. */
  executeQuery_By_JavaServer(call: SvCall, callback: SvReplyCallback): void {
    if (globals.TheWaitPopupManager.isOpen()) {
      this.post(call, callback);
      return;
    }
    globals.TheWaitPopupManager.openPopup("Traitement en cours...", () =>
      this.post(call, (reply) => globals.TheWaitPopupManager.closePopup(() => callback(reply))),
    );
  }

  executeQuery_By_JavaServerMocker(call: SvCall, callback: SvReplyCallback): void {
    globals.WebViewBridge.callHandler("JavaServer", this._onBuildPostData(call), callback);
  }

  _onBuildPostData({ library, action, data }: SvCall): SvEnvelope {
    return { library, action, data };
  }

  private post(call: SvCall, callback: SvReplyCallback): void {
    const { url } = globals.KelmConfig.fsvServer;
    const timeout = globals.isDebugging ? Math.max(call.timeout, 120_000) : call.timeout;
    postJson(url, JSON.stringify(this._onBuildPostData(call)), timeout, (outcome) => {
      if ("failure" in outcome) {
        const { Timeout, ClientError } = HttpQueryResult;
        callback({ Result: outcome.failure === "timeout" ? Timeout : ClientError, Error: outcome.failure });
        return;
      }
      const reply = outcome.data as { Version?: string } | null;
      callback(reply);
      noteVersion(reply?.Version);
    });
  }
}

/** The statistics belong to the web page: without them, or when they fail, the call has succeeded all the same. */
function noteVersion(version: string | undefined): void {
  const Updater = globals.Kelm?.Stats?.JavaVersionUpdater;
  if (!Updater) return;
  try {
    new Updater().updateJavaVersion(version);
  } catch (error) {
    globals.tracer.error(`La version du serveur n'a pas été enregistrée : ${error}`);
  }
}
