/*
 * Makes the nurse's record from the reference data, without reading a card. The default one is
 * built at the first request and kept in a static field, so changing it changes it for later
 * callers too.
 */
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { Hp } from "../../records/people/professionals/Hp.js";
import { paperNurse, titularFields } from "../referenceData/nurse/professionals.js";
import { fixedId } from "../referenceData/storedRows.js";

/** Its default nurse is the first one of the stored reference data. */
export class HpBuilder {
  static readonly defaultHpId = fixedId(eMedicalType.Hp, paperNurse.number);
  static readonly defaultHpInvoicingNumber = paperNurse.InvoicingNumber;
  private static builtDefaultTitularHp?: Hp;

  buildTitularHpWithoutCps(id: string, invoicingNumber: string): Hp {
    // The spread copies `paperNurse`, so the other invoicing number does not reach the reference
    // data.
    return Object.assign(new Hp(), { Id: id }, titularFields({ ...paperNurse, InvoicingNumber: invoicingNumber }));
  }

  getDefaultTitularHpWithoutCps(): Hp {
    HpBuilder.builtDefaultTitularHp ??= this.buildTitularHpWithoutCps(
      HpBuilder.defaultHpId,
      HpBuilder.defaultHpInvoicingNumber,
    );
    return HpBuilder.builtDefaultTitularHp;
  }
}
