/*
 * Indexes exclusion data by package name and guards each lookup by prescription type. For an IPA
 * prescription the test answers false and the getter throws, so a caller asks isExcludeData first
 * and fetches the data after a true answer.
 */
import { ePrescriptionType } from "../../../../codes/prescriptions/ePrescriptionType.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { toDictionary } from "../../../../foundation/lists/querying.js";
import type { Hash } from "../../../../foundation/objects/Hash.js";
import type { NgapPackageExcludeData } from "./NgapPackageExcludeData.js";

/** The packages of a speciality. Those of an advanced-practice (IPA) prescription include nothing. */
export class NgapPackageExcludeDatas {
  private readonly excludeDatasByPackageNgapNames: Hash<string, NgapPackageExcludeData>;

  constructor(packages: readonly NgapPackageExcludeData[] = []) {
    this.excludeDatasByPackageNgapNames = toDictionary(packages, ({ packageNgapName }) => packageNgapName);
  }

  /**
   * False for IPA even when the name is in the index, which keeps a caller that tests first away
   * from the getter's exception.
   */
  isExcludeData(packageNgapName: string, type: ePrescriptionType): boolean {
    return type !== ePrescriptionType.IPA && this.excludeDatasByPackageNgapNames.containsKey(packageNgapName);
  }

  getNgapPackageExcludeData(packageNgapName: string, type: ePrescriptionType): NgapPackageExcludeData {
    if (type === ePrescriptionType.IPA) {
      throw new InvalidOperationException("Les données d'exclusion ne sont pas applicables pour une prescription IPA");
    }
    return this.excludeDatasByPackageNgapNames.get(packageNgapName);
  }

  /**
   * Takes no prescription type, so it also lists names for which isExcludeData would answer false
   * under IPA.
   */
  getPackageNgapNames(): string[] {
    return this.excludeDatasByPackageNgapNames.getKeys();
  }
}
