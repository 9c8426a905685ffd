/*
 * Holds one answer of the rights service as a record whose source is ADRiQuery and whose parts are
 * built from the ADRi classes. The query's dates start as null and have to be set before a support
 * is built, because they are read at that moment. The chosen beneficiary, when there is one, then
 * supplies the support's rights period and its ALD.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { AmoSupportFromVitaleADRi } from "../../amo/support/AmoSupportFromVitaleADRi.js";
import { VitaleBeneficiaryADRi } from "../beneficiary/VitaleBeneficiaryADRi.js";
import type { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleWorkAccident } from "../workAccidents/VitaleWorkAccident.js";
import { VitaleWorkAccidentADRi } from "../workAccidents/VitaleWorkAccidentADRi.js";
import type { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";
import { VitaleFamilyAmoServiceADRi } from "./VitaleFamilyAmoServiceADRi.js";
import { VitaleGeneric } from "./VitaleGeneric.js";

/** The data of one answer of the rights service. The query's result gives it its dates. */
export class VitaleADRi extends VitaleGeneric {
  adriQueryDate: Date | null = null;
  adriQueryResponseDate: Date | null = null;
  /** The date at which the rights were asked. */
  adriQueryReferenceDate: Date | null = null;

  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }

  /** The support outlives the answer, so it keeps the periods that tell whether the answer suits an act. */
  _buildAmoSupport(): AmoSupport {
    const support = new AmoSupportFromVitaleADRi(this.adriQueryDate, this.adriQueryResponseDate);
    // The period is sought around today, while the coverage below is sought at the date of the
    // query. Without a chosen beneficiary or a period, both bounds stay null and the support is
    // still returned.
    const period = this.VitaleBeneficiary?.getNearestAmoRightsPeriod(dateNow());
    support.ADRiRightsPeriodBegin = period?.beginDate ?? null;
    support.ADRiRightsPeriodEnd = period?.endDate ?? null;
    this.VitaleBeneficiary?.getVitaleCoverage(this._getCoverageDate())?.applyAldTo(support);
    support.ADRiRightsSupportCode = this.ADRiRightsSupportCode ?? null;
    return support;
  }

  _getCoverageDate(): Date {
    // An answer asked for 31 March and used on 15 June gives the coverage of 31 March. Today only
    // stands in for a null or empty reference date.
    return Dates.isNullOrEmpty(this.adriQueryReferenceDate) ? dateNow() : this.adriQueryReferenceDate;
  }

  protected _getVitaleBeneficiaryClass(): Constructor<VitaleBeneficiaryGeneric> {
    return VitaleBeneficiaryADRi;
  }

  protected _getVitaleWorkAccidentClass(): Constructor<VitaleWorkAccident> {
    return VitaleWorkAccidentADRi;
  }

  protected _getVitaleFamilyAmoServiceClass(): Constructor<VitaleFamilyAmoService> {
    return VitaleFamilyAmoServiceADRi;
  }
}
