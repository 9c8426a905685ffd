/*
 * Keeps the sending settings of SCOR documents in the configuration, creates them on first use,
 * and has ParameterBase edit and save them.
 */
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { eInfoModeEnvoi } from "../../codes/transmission/eInfoModeEnvoi.js";
import { globals } from "../../shared.js";
import { ParameterBase } from "./ParameterBase.js";

/** How the scanned documents that support invoices (SCOR) are sent. */
export class ScorParameter extends ParameterBase {
  MaxLotSize = 0;
  MaxPdfSize = 0;
  /**
   * Paper is the mode until a stored or edited value replaces it, so isPaperMode is true for a new
   * record.
   */
  SendingMode = eInfoModeEnvoi.Papier;

  static override show(): void {
    globals.KelmConfig.scorParams ??= new ScorParameter();
    const settings = globals.KelmConfig.scorParams;
    ParameterBase._showParamsPopup("Parameter/ScorParameter", "Parameter/SaveScorParameter", settings);
  }

  getParameterType(): ParameterType {
    return ParameterType.ScorParameter;
  }

  isPaperMode(): boolean {
    return this.SendingMode === eInfoModeEnvoi.Papier;
  }
}
