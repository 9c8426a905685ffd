import { MedicalObject } from "../core/MedicalObject.js";

/** One year of an asset's depreciation table. */
export class AssetDepreciation extends MedicalObject {
  DepreciationYear: number | null = null;
  DepreciationAmount = 0;
  /** The net book value. */
  CarryingAmount = 0;
  /** The part of the year's depreciation that goes to private use. */
  PrivateDepreciationAmount: number | null = null;
  TotalDepreciationAmount = 0;
  /** Set once the year's depreciation is written into the books. */
  DepreciationAccountancyWritingId: string | null = null;

  /** The year's depreciation without its private part. */
  professionalDepreciationAmount?: number;
  isMenuVisible = false;
}
