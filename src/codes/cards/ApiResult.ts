import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The result codes of the SESAM-Vitale API. CPS is the professional's card, TLA the portable reader. */
export enum ApiResult {
  Success = 0x0000,
  PortNotPresent = 0x800c,
  NoCpsInserted = 0xf001,
  CpsBloqued = 0xf002,
  WrongCpsCode = 0xf003,
  CpsInvalid = 0xf004,
  CpsRemoved = 0xf005,
  FormattingNotAllowedByCps = 0xf006,
  CpsUnreachable = 0xf007,
  NoVitaleInserted = 0xf011,
  /** The date of an exemption from the co-payment is abnormal. */
  AbnormalAssuredTicketModerator = 0xf017,
  AbnormalBeneficiaryTicketModerator = 0xf018,
  /** The card holds another invoicing number for this situation. */
  InvoicingIdNotPresentInCps = 0xf024,
  /** The card doesn't hold this situation. */
  ContextNotPresentInCps = 0xf025,
  /** One card is a test card. */
  IncompatibleCpsAndVitale = 0xf026,
  TimeOutCpsCode = 0xf031,
  LotFormattingTotalsCapacity = 0xfb02,
  LotFormattingProcessBroken = 0xfb05,
  /** The securing certificates are wrong and must be installed again. */
  NeedReinstallFSV = 0xff26,
  TlaNotMatched = 0x0200,
  /** The reader's serial port is no longer linked; the same code as `PortNotPresent`. */
  TlaLinkedNotFindForCom = 0x800c,
  /** Warnings about the securing certificates, from here... */
  FormattingCertificatStart = 0xfe01,
  /** ...to here. */
  FormattingCertificatEnd = 0xfeff,
  /** The reader takes no new FSE while it still holds some. */
  TlaFsePresentInMemory = 0xf050,
  /** Raised by the engine itself. */
  TlaUnloadBeneficiaryMalFormatedData = 0x7fffff01,
  InsufficientMemory = 0xf040,
  InternalError = 0xffff,
}

export const ApiResultHelper = {
  /** Whether a Vitale card that was read with this result still tells who the patient is. */
  isShowOrSaveAdministrativeVitaleDataPossible: isOneOf(
    ApiResult.NoCpsInserted,
    ApiResult.CpsBloqued,
    ApiResult.WrongCpsCode,
    ApiResult.CpsInvalid,
    ApiResult.CpsRemoved,
    ApiResult.CpsUnreachable,
    ApiResult.AbnormalAssuredTicketModerator,
    ApiResult.AbnormalBeneficiaryTicketModerator,
    ApiResult.IncompatibleCpsAndVitale,
    ApiResult.TimeOutCpsCode,
  ),

  isCertificatWarningResult: (result: number): boolean =>
    result >= ApiResult.FormattingCertificatStart && result <= ApiResult.FormattingCertificatEnd,
};
