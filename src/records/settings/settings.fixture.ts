/*
 * Sets up the surroundings for tests of the settings: doubles of the host and the server, a
 * configuration and a wait popup manager put in place as globals, and emptied builders. The code
 * under test sends its messages, and the test answers them through the returned helpers, which
 * take the latest message, so a reply must come after its request. A separate helper turns a
 * validation's outcome into one line of text.
 */
import { vi } from "vitest";
import { last } from "../../foundation/lists/elements.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { KelmConfigCls } from "../../shell/config/KelmConfigCls.js";
import { WaitPopupManager } from "../../shell/popups/WaitPopupManager.js";
import { getGalssBuilder, getScanBuilder } from "./KelmParameterHelper.js";
import { StsParameter } from "./StsParameter.js";

/** A host, a server and a configuration of the test's own, in which no setting is loaded yet. */
export function newPractice() {
  const host = HostDouble.install();
  const server = ServerDouble.install();
  const config = new KelmConfigCls(globals.KelmConfig);
  config.stsParams = new StsParameter();
  vi.stubGlobal("KelmConfig", config);
  vi.stubGlobal("TheWaitPopupManager", new WaitPopupManager());
  // The builders are not created here, so what an earlier test left in them must go.
  getGalssBuilder().reset();
  getScanBuilder().reset();

  const alerts = () => host.alerts();
  const cardCalls = () => host.sentTo("SV-Api").map(({ request }) => request as { action: string; data: unknown });
  const answerCardCall = (reply: object | null) => last(host.sentTo("SV-Api")).reply(reply);
  const request = () => last(server.sent);

  return {
    host,
    server,
    config,
    alerts,
    cardCalls,
    answerCardCall,
    request,
    alert: () => last(alerts()),
    /** Answers the three steps of a load of the reader settings. */
    answerGalssLoad(readerConfigReply: object) {
      // Nothing waits between the steps: each reply must make the code under test send the next
      // request before it returns.
      answerCardCall({ Data: "POSTE-1", Version: "5.0" });
      request().reply({ Data: { Id: "G", TimeStampDatas: "v1" } });
      answerCardCall(readerConfigReply);
    },
  };
}

export type Practice = ReturnType<typeof newPractice>;

/** The field at fault and the title, or "valid". */
export function verdict(record: { validateInputs(callback: (result: ModelInputsValidationResult) => void): void }) {
  // It remains when validateInputs returns without having called back.
  let text = "no answer";
  record.validateInputs(({ success, invalidModelProperty, invalidMsgBoxInfo }) => {
    text = success ? "valid" : `${invalidModelProperty}: ${invalidMsgBoxInfo?.title}`;
  });
  return text;
}
