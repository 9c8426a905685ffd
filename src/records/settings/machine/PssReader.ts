import type { SSVInputs } from "../../../services/cardApi/inputs.js";

/** The names by which the SESAM-Vitale functions reach a reader and its CPS card. */
export type SSVResourcesInputs = Omit<SSVInputs, "cp">;

/** A card-reader port of the workstation, as its SESAM-Vitale services report it. */
export class PssReader {
  // The names under which the GALSS declares the port.
  ReaderResource: string | null = null;
  CpsResource: string | null = null;
  Description: string | null = null;
  /** Of the CPS card in the reader. */
  HpNationalIdentification: string | null = null;
  IsCarrierCodeActive = false;
  IsFavorite = false;
  DeviceId: number | null = null;
  /** Where the port was found, such as the GALSS. */
  Source: unknown = null;

  isCpsCardPresent(): boolean {
    return Boolean(this.HpNationalIdentification);
  }

  isAnyResources(): boolean {
    return Boolean(this.ReaderResource || this.CpsResource);
  }

  getDeviceId(): number | null {
    return this.DeviceId;
  }

  toSSVResourcesInputs(): SSVResourcesInputs {
    return { readerResourceName: this.ReaderResource ?? "", cpsResourceName: this.CpsResource ?? "" };
  }
}
