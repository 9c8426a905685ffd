/*
 * Ties settings to the workstation: the machine's name comes from SystemManager, and the record is
 * loaded before its editor opens.
 */
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { engine } from "../../../shared.js";
import { type MachineInfos, ParameterBase } from "../ParameterBase.js";
import type { ParameterBuilder } from "./ParameterBuilder.js";
import { SystemManager } from "./SystemManager.js";

/** Settings of which each workstation has its own record. */
export abstract class NeedMachineNameParameter extends ParameterBase {
  protected static _loadAndShow(builder: ParameterBuilder<ParameterBase>, url: string, saveUrl: string): void {
    const onLoaded = (record: ParameterBase, failure: MessageBoxInfo | null) =>
      failure ? showAndCallback(failure) : ParameterBase._showParamsPopup(url, saveUrl, record);
    // The wait popup covers the load. The builder answers through close, which passes the record
    // or the failure on to onLoaded.
    engine.WaitPopupMessageStackManager.pushAndOpenWaitPopup(null, onLoaded, (close) => builder.load(close));
  }

  /**
   * Both init and the editing popup call this, so the name picks the record to load and marks the
   * one to save.
   */
  override loadMachineName(callback: (machine: MachineInfos, failure: MessageBoxInfo | null) => void): void {
    new SystemManager().getMachineName(callback);
  }
}
