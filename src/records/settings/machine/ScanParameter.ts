/*
 * Holds the scanner and scan size of a workstation, and opens their page by handing the shared
 * scan builder to the inherited _loadAndShow with the page's address and the save address.
 */
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { engine } from "../../../shared.js";
import { NeedMachineNameParameter } from "./NeedMachineNameParameter.js";

export const ScanParameterProperties = { USE_ADVANCED_SETTINGS: "useAdvancedSettings" } as const;

/** The scanner of a workstation. */
export class ScanParameter extends NeedMachineNameParameter {
  ScannerId?: string | null;
  Width?: number | null;
  Height?: number | null;
  /** Set by the page. */
  useAdvancedSettings?: boolean;

  constructor(scannerId?: string | null) {
    super();
    // Only an omitted id gives an empty record, which ParameterBuilder relies on when it calls the
    // constructor without arguments.
    if (scannerId === undefined) return;
    if (!scannerId?.trim()) throw new ArgumentNullException("_id");
    this.ScannerId = scannerId;
  }

  static override show(): void {
    const builder = engine.KelmParameterHelper.getScanBuilder();
    ScanParameter._loadAndShow(builder, "Parameter/ScanParameter", "Parameter/SaveScanParameter");
  }

  getParameterType(): ParameterType {
    return ParameterType.ScanParameter;
  }

  /**
   * Unset or null counts as 0, so both sizes must be positive: a width of 210 without a height
   * gives false.
   */
  isAdvancedSettingsAvailable(): boolean {
    return (this.Width ?? 0) > 0 && (this.Height ?? 0) > 0;
  }
}
