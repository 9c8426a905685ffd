/*
 * Sends queries to the SYS library of the workstation and turns the replies into a machine name or
 * a list of ports. Both methods go through query, which sets the timeout, reads the reply and
 * checks the kind of data, so their callbacks only have to convert the result.
 */
import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { engine } from "../../../shared.js";
import { HttpResult } from "../../groups/results/HttpResult.js";
import type { MachineInfos } from "../ParameterBase.js";
import { PssReader } from "./PssReader.js";

/** Asks the workstation's SESAM-Vitale services about their machine. */
export class SystemManager {
  getMachineName(callback: (machine: MachineInfos, failure: MessageBoxInfo | null) => void): void {
    query("SYS_MachineName", isName, (result) =>
      callback({ machineName: result.Data, version: result.Version || null }, result.toMessageBoxInfo()),
    );
  }

  /** The version is that of the services, where an earlier call told it. */
  readerConfig(
    version: string | null | undefined,
    callback: (version: string | null, ports: PssReader[] | null, failure: MessageBoxInfo | null) => void,
  ): void {
    // An empty list passes the check and remains a success, whereas a failure gives null ports.
    query("SYS_ReaderConfig", Array.isArray, (result) => {
      const ports = result.isSuccess() ? rebuildDatas(result.Data, [PssReader]) : null;
      // An empty version in the reply gives way to the caller's, and undefined becomes null.
      callback(result.Version || (version ?? null), ports, result.toMessageBoxInfo());
    });
  }
}

const isName = (data: unknown): data is string => typeof data === "string" && data !== "";

/** A success without the expected data is a failure. */
function query<D>(
  action: string,
  isExpected: (data: unknown) => data is D,
  callback: (result: HttpResult<D>) => void,
): void {
  const timeout = new engine.SystemServer().SYS_MachineNameTimeout;
  const client = engine.SanteApiManagerFactory.getSanteApiManagerInstance();
  client._executeQuery({ library: "SYS", action, data: null, timeout }, (reply) => {
    const result = engine.SvReplies.readResult(reply, HttpResult<D>);
    // A successful reply with the name "" is replaced here by a ServerError result, so the caller
    // receives a failure to show instead of an empty machine name.
    callback(result.isSuccess() && !isExpected(result.Data) ? new HttpResult<D>(HttpQueryResult.ServerError) : result);
  });
}
