/*
 * Brings the AMO service of a beneficiary into one shape, whichever kind of source carries it. The
 * constructor asks `findOrigin` who tells of the service, and copies the code and dates only if
 * there is an origin. The methods then work on the copied fields alone, apart from the CNDA mode,
 * and treat the code None as no service. The opening of rights and both period texts go through
 * `getRightsPeriod`, so they agree on what an absent service means.
 */
import {
  BeneficiaryAmoServiceCode,
  BeneficiaryAmoServiceCodeHelper,
} from "../../codes/amc/BeneficiaryAmoServiceCode.js";
import { RightsSupportType } from "../../codes/amc/RightsSupportType.js";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSourceHelper } from "../../codes/cards/eVitaleDataSource.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { twoDigits } from "../../foundation/texts/padding.js";
import { engine } from "../../shared.js";
import { RightsPeriod } from "../amc/rights/RightsPeriod.js";
import type { VitaleAmcSupportBase } from "../amc/support/VitaleAmcSupportBase.js";
import type { AnyVitaleBeneficiary } from "../vitale/beneficiary/VitaleBeneficiaryCardAndADRi.js";
import type { AmoSupportBase } from "./support/AmoSupportBase.js";

type ServiceSource = VitaleAmcSupportBase | AmoSupportBase | AnyVitaleBeneficiary;

const { None, CmuOutgoing, AcsSocialAmo } = BeneficiaryAmoServiceCode;

/** These grant third-party payment of the mandatory part only. */
const isWithoutInsurer = isOneOf(CmuOutgoing, AcsSocialAmo);

/** The service (CMU-C, leaving it, ACS) that the mandatory insurer grants a beneficiary, wherever it was read. */
export class BeneficiaryAmoServiceInfos {
  /**
   * The initial values together mean "no service", and they stay in place when the constructor
   * returns early.
   */
  rightsSupportType: RightsSupportType = RightsSupportType.None;
  serviceCode: BeneficiaryAmoServiceCode = None;
  serviceBeginDate: Date | null = null;
  serviceEndDate: Date | null = null;
  adriRightsSupportCode: string | null = null;

  constructor(source?: ServiceSource | null) {
    const origin = source && findOrigin(source);
    // A missing source and a source without a service end here alike, so dates left on such a
    // source are never copied.
    if (!origin) return;
    this.rightsSupportType = origin.type;
    this.serviceCode = source.BeneficiaryAmoServiceCode ?? None;
    this.serviceBeginDate = source.BeneficiaryAmoServiceBegin ?? null;
    this.serviceEndDate = source.BeneficiaryAmoServiceEnd ?? null;
    this.adriRightsSupportCode = origin.adriCode ?? null;
  }

  getCodeAndText(): string {
    const code = this.serviceCode;
    // The code is shown on two digits: the CMU-C run by an AMO gives "01 - CMU-C gérée par une
    // AMO".
    return code === None ? "/" : `${twoDigits(code)} - ${BeneficiaryAmoServiceCodeHelper.toText(code)}`;
  }

  isCmuC(): boolean {
    return BeneficiaryAmoServiceCodeHelper.isCmuC(this.serviceCode);
  }

  isCmuOutgoing(): boolean {
    return BeneficiaryAmoServiceCodeHelper.isCmuOutgoing(this.serviceCode);
  }

  isAcsTpi(): boolean {
    return BeneficiaryAmoServiceCodeHelper.isAcsTpi(this.serviceCode);
  }

  /** Whether the service names a complementary insurer. */
  isMutualInBeneficiaryAmoService(): boolean {
    // None has to be excluded by itself, because `isWithoutInsurer` is false for it too.
    return this.serviceCode !== None && !isWithoutInsurer(this.serviceCode);
  }

  /** The approval tests let the user choose the service even where it names no insurer. */
  isMutualInBeneficiaryAmoServiceWorkable(): boolean {
    // In CNDA mode this is true even for None, so it doesn't prove that there is a service.
    return this.isMutualInBeneficiaryAmoService() || isCndaMode();
  }

  /**
   * Not the negation of `isMutualInBeneficiaryAmoService`: for None both are false.
   */
  isAnythingElseInBeneficiaryAmoService(): boolean {
    return isWithoutInsurer(this.serviceCode);
  }

  getRightsPeriod(): RightsPeriod | null {
    // Null means no service, whereas a period whose two dates are null means a service without
    // limits. Callers must keep the two apart.
    return this.serviceCode === None ? null : new RightsPeriod(this.serviceBeginDate, this.serviceEndDate);
  }

  isRightsOpened(refDate: Date | null | undefined): boolean {
    // Without a service there is no period to test, and the rights count as closed.
    return this.getRightsPeriod()?.isInPeriod(refDate) ?? false;
  }

  getRightsPeriodText(): string {
    const period = this.getRightsPeriod();
    // Uses `||` and not `??`, because a period without limits gives an empty text, not null. The
    // "/" is kept for the absence of a service.
    return period ? period.toText() || "non limité dans le temps" : "/";
  }

  getMessageInfos(): string {
    const service = BeneficiaryAmoServiceCodeHelper.toBeneficiaryMessageInfos(this.serviceCode, this.rightsSupportType);
    const period = this.getRightsPeriod()?.toText();
    // An empty period text is left out together with its tags, so the sentence ends right after
    // the service.
    return period ? `${service} <strong>${period}</strong>.` : `${service}.`;
  }
}

/** Who tells of the service; null where the source holds none. */
function findOrigin(source: ServiceSource): { type: RightsSupportType; adriCode: string | null | undefined } | null {
  // The classes are taken from `engine` because the imports above bring in types only, which
  // `instanceof` can't use. This kind is tested first, since it is asked with
  // `isBeneficiaryAmoService` and the two others with `isBeneficiaryAmoServiceInVitale`.
  if (source instanceof engine.AmoSupportBase) {
    if (!source.isBeneficiaryAmoService()) return null;
    const isFromADRi = source.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
    // On an AMO support the code is always keyed in, from a certificate.
    const type = RightsSupportType.OrganizationCertificate;
    return { type, adriCode: isFromADRi ? source.ADRiBeneficiaryAmoRightsSupportCode : null };
  }
  if (!source.isBeneficiaryAmoServiceInVitale()) return null;
  if (source instanceof engine.VitaleAmcSupportBase) {
    // The support names its own type, but its ADRi code is kept only if the support itself came
    // from ADRi.
    const adriCode = source.isVitaleADRiAmcSupport() ? source.ADRiRightsSupportCode : null;
    return { type: source.RightsSupportType, adriCode };
  }
  // What remains is a beneficiary, read from the card or from ADRi. Its type follows from the data
  // source that has priority, and its ADRi code is passed on in both cases.
  const type = eVitaleDataSourceHelper.toRightsSupportType(source.getVitalePriorityLevelDataSource());
  return { type, adriCode: source.ADRiBeneficiaryAmoRightsSupportCode };
}
