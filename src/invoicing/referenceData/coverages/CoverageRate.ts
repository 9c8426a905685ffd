import { AmoCoverageText } from "../../../codes/amo/AmoCoverageText.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoRateInfos } from "../../../rules/amo/rates/AmoRateInfos.js";
import { engine } from "../../../shared.js";
import type { AmoRateGettingContext } from "../AmoRateGettingContext.js";

const strong = (text: string) => `<strong>${text}</strong>`;
const fullRate = strong(`${AmoRate.Full} %`);
const ifSncf = `si médecin ${strong("SNCF")}`;
const ifAld = `si ${strong("ALD")}`;

const written = (html: string, allowHtml: boolean) => (allowHtml ? html : html.replace(/<\/?strong>/g, ""));

/** The rate and the exemption that a coverage text gives by itself, and how a user reads them. */
export class CoverageRate {
  readonly amoRate: number;
  readonly exemptionCode: string;
  readonly localPlan: boolean;
  /** Empty where the table doesn't know the text, which then has the base rate and no wording of its own. */
  private readonly text: string;

  private constructor(infos: AmoRateInfos, isLocalPlanPatient: boolean) {
    this.amoRate = infos.amoRate;
    this.exemptionCode = infos.exemptionCode;
    this.localPlan = infos.localPlan || isLocalPlanPatient;
    this.text = infos.coverageText;
  }

  static find(
    context: AmoRateGettingContext,
    coverageText: string,
    regimeCode: string | null | undefined,
    isLocalPlanPatient = false,
  ): CoverageRate | null {
    const speciality = context.getSpecialityCode();
    const infos = engine.SchemaST.getAmoRateInfosForCoverage(context, coverageText, speciality, regimeCode);
    return infos ? new CoverageRate(infos, isLocalPlanPatient) : null;
  }

  /** "100 % si ALD sinon 60 % Non exonéré". */
  getRateText(includeAld: boolean, allowHtml: boolean): string {
    const [rate, wording] = this.getRateAndWording();
    const accidents = this.text.toLowerCase().includes("accidents non") ? " (accidents non couverts)" : "";
    const text = `${strong(`${Math.trunc(rate)} %`)} ${wording}${accidents}`;
    const condition = this.getFullRateCondition(includeAld);
    if (!condition) return written(text, allowHtml);
    // The full rate of a maternity comes to an end, so it is still worth telling from that of the ALD.
    const isAlwaysFull = this.amoRate === AmoRate.Full && !AmoCoverage.isMaternity(this.text);
    return written(`${fullRate} ${condition.text} ${isAlwaysFull ? "ou pas" : `sinon ${text}`}`, allowHtml);
  }

  /** "4 si ALD sinon 0". */
  getExemptionText(includeAld: boolean, allowHtml: boolean): string {
    const condition = this.getFullRateCondition(includeAld);
    const code = strong(this.exemptionCode);
    return written(condition ? `${strong(condition.exemptionCode)} ${condition.text} sinon ${code}` : code, allowHtml);
  }

  private getRateAndWording(): [rate: number, wording: string] {
    const { amoRate } = this;
    const isFsv = this.exemptionCode === ExemptionCode.Fsv;
    if (amoRate === AmoRate.Full) {
      const isMaternity = AmoCoverage.isMaternity(this.text);
      return [amoRate, isMaternity ? "Jusqu'au 12ème jour après accouchement" : "Toutes prestations"];
    }
    if (amoRate <= 0) return [amoRate, AmoCoverageText.NotReimbursedCare];
    if (!this.localPlan) return [amoRate, isFsv ? AmoCoverageText.FsvRate : AmoCoverageText.NoExemption];
    return [Math.max(amoRate, AmoRate.LocalPlan), `${isFsv ? "FSV - " : ""}${AmoCoverageText.AlsaceMoselleRate}`];
  }

  /** When the coverage pays in full, whatever its own rate. */
  private getFullRateCondition(includeAld: boolean): { text: string; exemptionCode: ExemptionCode } | null {
    if (this.amoRate !== AmoRate.Full && AmoCoverage.isAskingForSncfPrescriber(this.text)) {
      return { text: ifSncf, exemptionCode: ExemptionCode.Specific };
    }
    const isAld = includeAld && AmoCoverage.isAldBeneficiary(this.text);
    return isAld ? { text: ifAld, exemptionCode: ExemptionCode.Ald } : null;
  }
}
