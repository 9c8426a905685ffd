import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { buildMessageInformationCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import type { AnyVitale } from "../../../records/vitale/insured/VitaleCardAndADRi.js";
import * as actRate from "./actRate.js";
import type { CoverageInfos } from "./CoverageInfos.js";
import * as coverageAtDate from "./coverageAtDate.js";
import * as coverageRows from "./coverageRows.js";
import * as knownCoverage from "./knownCoverage.js";

/** Puts the question of an ALD that the coverage doesn't show, and acts on the answer. */
export type AskForAldForcing = (
  failure: CdcSvRuleException,
  buttons: IDialogResultTextButton[],
  ignoreADRiDatasAlreadyAccepted: boolean,
) => void;

/** What holds for all the acts of an invoice, or is assumed where there is no invoice. */
export interface RateCircumstances {
  readonly secureType: SecureType;
  readonly useVitaleCoverage?: boolean | null;
  readonly amoThirdPaying?: boolean;
  readonly amcThirdPaying?: boolean;
  readonly ignoreADRiDatasAlreadyAccepted?: boolean;
  readonly askForAldForcing?: AskForAldForcing | null;
  readonly invoice?: Invoice;
  readonly vitale?: AnyVitale | null;
}

/** All that the AMO rate of one act depends on, with the rules that find it in the coverage tables. */
export class InvoiceItemInfos extends WithOperations(Object, coverageAtDate, knownCoverage, coverageRows, actRate) {
  /** The day on which the AMO rights are judged. */
  refDate = emptyDate();
  invoiceItemDate = emptyDate();
  allowanceCode = "";
  cotationName = "";
  initialExemptionCode: string = ExemptionCode.NoExemption;
  initialQualifierCode: string = QualifierCode.None;
  aldRelated = false;
  /** The act follows an accident in private life (AVP). */
  avpRelated = false;

  hpSpecialityCode = SpecialityCode.None;
  prescriberSpecialityCode = SpecialityCode.None;
  prescriberSNCF = false;
  prescriberCertified = false;

  /** A rate below 100 % may give way to a better one on the day of the act. */
  allowCheckBestRate = false;
  allowCheckCoverageKnowed = false;
  isAldForcingAlreadyAccepted = false;
  isAldForcingAlreadyRefused = false;

  amoSupport: AmoSupport | null = null;
  /** The support that ADRi data replaced. */
  originalAmoSupport: AmoSupport | null = null;
  amoRegimeCode: string | null = null;
  vitaleRegimeCode: string | null = RegimeCode.None;

  /** What the rules go by; mostly one of the two below. */
  currentCoverageInfos: CoverageInfos | null = null;
  amoSupportCoverageInfos: CoverageInfos | null = null;
  originalAmoSupportCoverageInfos: CoverageInfos | null = null;

  constructor(
    readonly context: AmoRateGettingContext,
    readonly circumstances: RateCircumstances,
  ) {
    super();
  }

  static forInvoice(
    context: AmoRateGettingContext,
    invoice: Invoice,
    ignoreADRiDatasAccepted: boolean,
    askForAldForcing: AskForAldForcing | null,
  ): InvoiceItemInfos {
    const infos = new InvoiceItemInfos(context, {
      secureType: invoice.SecureType,
      useVitaleCoverage: invoice.useVitaleCoverage,
      amoThirdPaying: invoice.AmoPayingThird,
      amcThirdPaying: invoice.AmcPayingThird,
      ignoreADRiDatasAlreadyAccepted: invoice.ignoreADRiDatas || ignoreADRiDatasAccepted,
      askForAldForcing,
      invoice,
      vitale: invoice.getInvoiceUsableVitaleSupport(),
    });
    infos.originalAmoSupport = invoice.getOriginalAmoSupport();
    return infos;
  }

  /** For a look at another day or another code: the copy has a coverage of its own, and looks no further. */
  clone(): InvoiceItemInfos {
    const copy = Object.assign(new InvoiceItemInfos(this.context, this.circumstances), this);
    copy.currentCoverageInfos = this.currentCoverageInfos?.clone() ?? null;
    copy.allowCheckBestRate = false;
    return copy;
  }

  isAmoSupportFromADRi(): boolean {
    return this.amoSupport?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
  }

  /** Markup that names the act in a question. */
  getInvoiceItemTextInfos(): string {
    const date = this.invoiceItemDate;
    const { invoice } = this.circumstances;
    const parts = [`<strong>${escapeText(this.cotationName)}</strong>`];
    if (!Dates.isNullOrEmpty(date)) {
      parts.push(`<strong>du ${Dates.getDefaultShortDateText(date)}</strong> à ${formatDate(date, defaultHourFormat)}`);
    }
    if (invoice) parts.push(buildMessageInformationCircleToolTipHtml(invoice.getMessageBoxToolTipInfosTextHtml()));
    return parts.join(" ");
  }
}
