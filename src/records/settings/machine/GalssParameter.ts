import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { engine } from "../../../shared.js";
import type { LoadCallback } from "../ParameterBase.js";
import { NeedMachineNameParameter } from "./NeedMachineNameParameter.js";
import type { PssReader, SSVResourcesInputs } from "./PssReader.js";
import { SystemManager } from "./SystemManager.js";

/** Older services refuse the function, and quote its name in one of two ways. */
const isUnknownFunction = (message: string) => /\\"SYS_ReaderConfig("\\|\\")/.test(message);

const trueFirst = (first: boolean, second: boolean) => Number(second) - Number(first);

/** The card readers of a workstation, which the GALSS declares. */
export class GalssParameter extends NeedMachineNameParameter {
  UseSsvLireConfig?: boolean;
  // Only there once the workstation has told them, so that merging a saved record leaves them alone.
  ports?: PssReader[] | null;
  autoConfigAvailable?: boolean;
  kelmServerVersion?: string | null;

  static override show(): void {
    const builder = engine.KelmParameterHelper.getGalssBuilder();
    GalssParameter._loadAndShow(builder, "Parameter/GalssParameter", "Parameter/SaveGalssParameter");
  }

  getParameterType(): ParameterType {
    return ParameterType.GalssParameter;
  }

  override init(callback: LoadCallback): void {
    super.init((failure) => (failure ? callback(failure) : this.loadReaderConfig(callback)));
  }

  /** Services that can't list their ports are no failure: they choose the reader themselves. */
  loadReaderConfig(callback: LoadCallback): void {
    new SystemManager().readerConfig(this.serverJavaVersion, (version, ports, failure) => {
      if (failure) return callback(isUnknownFunction(failure.message) ? null : failure);
      this.autoConfigAvailable = true;
      this.ports = ports;
      this.kelmServerVersion = version;
      callback(null);
    });
  }

  /** The likeliest reader comes first. */
  getOrderedReaders(): PssReader[] {
    return [...(this.ports ?? [])].sort(
      (a, b) =>
        trueFirst(a.isCpsCardPresent(), b.isCpsCardPresent()) ||
        trueFirst(a.isAnyResources(), b.isAnyResources()) ||
        (a.getDeviceId() ?? 0) - (b.getDeviceId() ?? 0),
    );
  }

  getAvailablePorts(): PssReader[] {
    return this.getOrderedReaders()
      .filter((port) => port.isAnyResources())
      .sort((a, b) => trueFirst(a.IsFavorite, b.IsFavorite));
  }

  /** The resources to try, in their order. Without a list of ports there is one, without names. */
  getAvailableRessources(): SSVResourcesInputs[] {
    if (!this.ports) return [{ readerResourceName: "", cpsResourceName: "" }];
    return this.getAvailablePorts().map((port) => port.toSSVResourcesInputs());
  }
}
