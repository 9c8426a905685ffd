import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import type { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { ADRiQueryDatasDateStamp } from "../../amc/rights/ADRiQueryDatasDateStamp.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { getFsvFieldValueString, toFsvDate } from "../../groups/formats/fsvFields.js";
import type { Group104 } from "../../groups/vitale/Group104.js";
import { Amo } from "../Amo.js";
import { BeneficiaryAmoServiceInfos } from "../BeneficiaryAmoServiceInfos.js";
import * as adriRights from "./adriRights.js";
import * as copies from "./copies.js";
import * as coverage from "./coverage.js";
import * as descriptions from "./descriptions.js";

/** A person's mandatory insurance as it applies to care. A patient, a prescription and an invoice each hold one. */
export abstract class AmoSupportBase extends WithOperations(
  ADRiQueryDatasDateStamp,
  adriRights,
  copies,
  coverage,
  descriptions,
) {
  Amo: Amo | null = null;
  AmoId: string | null = null;
  /** `None` until the user has chosen. */
  AmoRightsDocumentType: AmoRightsDocumentType | null = AmoRightsDocumentType.None;
  /** A text of the coverage table, chosen by the user or set from Vitale data. */
  AmoCoverageText: string | null = "";
  AmoCoverageEnd: Date | null = null;
  AmoManagementCode = "";
  AldBeneficiary: boolean | null = false;
  AldBeneficiaryBegin: Date | null = null;
  AldBeneficiaryEnd: Date | null = null;
  /** The attestation shows an AMO service. That of Vitale data stands on the AMC support. */
  BeneficiaryAmoService = false;
  BeneficiaryAmoServiceCode = BeneficiaryAmoServiceCode.None;
  BeneficiaryAmoServiceBegin: Date | null = null;
  BeneficiaryAmoServiceEnd: Date | null = null;
  /** The birth took place on another date than planned, which moves the end of the maternity exemption. */
  ChildBirthAtOtherDate = false;
  ChildBirthRealDate: Date | null = null;
  MaternityRiskEndDate: Date | null = null;
  /** The plan of Alsace-Moselle. */
  LocalPlan: boolean | null = false;
  /** Free medical care applies, up to the amount. */
  SmgSupport = false;
  SmgAmount: number | null = 0;
  WarPensioner = false;
  override ADRiQueryDate: Date | null = null;
  ADRiQueryResponseDate: Date | null = null;
  ADRiRightsPeriodBegin: Date | null = null;
  ADRiRightsPeriodEnd: Date | null = null;
  /** An invoice names it as its proof of rights. */
  ADRiRightsSupportCode: string | null = null;
  ADRiBeneficiaryAmoRightsSupportCode: string | null = null;
  smgAmountZeroConfirmed = false;
  smgSupportEditionInvoiceStep: InvoiceStep | null = null;

  /** Travels with the support, whose fund mostly doesn't. */
  get RegimeCode(): string | undefined {
    return this.getRegimeCode() ?? undefined;
  }

  /** The Vitale data that the support was built from. */
  abstract getVitaleDataSource(): eVitaleDataSource | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Amo: new CtorMappingInfoObject(Amo) };
  }

  /** A fund that the server knows travels by its identifier alone. */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (name === "Amo" && !this.Amo?.isNew()) return false;
    return super._isPropertySerializable(name, bag);
  }

  getAmoCode(): string {
    return this.Amo?.getAmoCode() ?? "";
  }

  getRegimeCode(): string | null {
    return this.Amo?.RegimeCode ?? null;
  }

  /** Finds the complementary's convention in single management. Agricultural funds ending in 5 use that of their "1". */
  getSecondaryEndPoint(): string {
    if (!this.Amo) return "";
    const { RegimeCode: regime, CaisseCode: caisse, CentreCode: centre } = this.Amo;
    const isRedirected = regime === RegimeCode.Agricole && caisse?.[2] === "5";
    return [regime, isRedirected ? `${caisse.slice(0, 2)}1` : caisse, centre].join("");
  }

  isBeneficiaryAmoService(): boolean {
    const code = this.BeneficiaryAmoServiceCode;
    return Boolean(this.BeneficiaryAmoService) && code != null && code !== BeneficiaryAmoServiceCode.None;
  }

  toBeneficiaryAmoServiceInfos(): BeneficiaryAmoServiceInfos {
    return new BeneficiaryAmoServiceInfos(this);
  }

  isAcsSocialAmoRightsOpened(refDate?: Date | null): boolean {
    if (!this.BeneficiaryAmoService || this.BeneficiaryAmoServiceCode !== BeneficiaryAmoServiceCode.AcsSocialAmo)
      return false;
    return Dates.isBetween(refDate ?? dateNow(), this.BeneficiaryAmoServiceBegin, this.BeneficiaryAmoServiceEnd);
  }

  updateGroup104WithBeneficiaryAmoService(group: Group104): void {
    if (!this.BeneficiaryAmoService) return;
    group.P15 = getFsvFieldValueString(this.BeneficiaryAmoServiceCode, 2);
    group.P16 = toFsvDate(this.BeneficiaryAmoServiceBegin, true);
    group.P17 = toFsvDate(this.BeneficiaryAmoServiceEnd, true);
  }
}
