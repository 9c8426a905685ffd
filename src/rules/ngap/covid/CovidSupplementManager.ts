import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { type Cases, chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { removeAny } from "../removals/choices.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import type { ApplyCovidSupplementContext } from "./ApplyCovidSupplementContext.js";
import { buildSupplementLine } from "./buildSupplementLine.js";

const { AIS, AMI, AMX } = AllowanceCode;

/** Each comes to about the same amount at the price of its code. AMX has that of AMI. */
interface Coefficients {
  AMI: number;
  AIS: number;
}

/** A flat amount for a passage. One act adds it to its coefficient; a BSx or an IFI can't, and brings an AMX line. */
export abstract class CovidSupplementManager {
  protected abstract readonly askingField: "IsEhpadSupplementAsked" | "IsCovidPositiveTestSupplementApplicable";
  protected abstract readonly coefficientField: "EhpadSupplementCoefficient" | "CovidPositiveTestSupplementCoefficient";
  protected abstract readonly coefficients: Cases<AllowancePriceLocation, Coefficients>;

  constructor(
    private readonly context: ApplyCovidSupplementContext,
    private readonly session: NgapCareSession,
  ) {}

  static buildCovidSupplementAllowanceCodeIncompatibilityMessageBoxInfo(
    supplementName: string,
    cotationName: string,
    allowanceCode: string,
  ): MessageBoxInfo {
    const reason = `il ne s'applique pas à la prestation <strong>${escapeText(allowanceCode)}</strong>`;
    return warn(`${describeRefusal(supplementName, cotationName)} : ${reason}.`, refusalTitle);
  }

  static buildCovidSupplementNgapIncompatibilityMessageBoxInfo(
    supplementName: string,
    cotationName: string,
  ): MessageBoxInfo {
    return warn(`${describeRefusal(supplementName, cotationName)}.`, refusalTitle);
  }

  static buildCovidSupplementQuantityIncompatibilityMessageBoxInfo(
    supplementName: string,
    cotationName: string,
    quantity: number,
  ): MessageBoxInfo {
    return warn(
      `L'acte <strong>${escapeText(cotationName)}</strong> a une quantité de <strong>${quantity}</strong>.` +
        `<br/>S'il porte le <strong>${supplementName}</strong>, celui-ci sera multiplié par cette quantité alors qu'il n'est dû qu'une fois par passage.`,
      "Quantité incompatible avec le complément de cotation",
    );
  }

  /** However often it runs, it leaves the passage one supplement. */
  applySupplement(): void {
    const added = this.session.careSessionItems.filter((act) => !act.isAlreadyInvoiced());
    for (const { invoiceItem } of added) invoiceItem[this.coefficientField] = 0;
    const asking = added.filter(({ invoiceItem }) => invoiceItem[this.askingField]);
    const ownLines = asking.filter(({ invoiceItem }) => invoiceItem.isBsxIfiCovidSupplement());
    const isInvoiced = this.session.careSessionItems.some((act) => this.isInvoicedWithSupplement(act));
    removeAny(this.session, isInvoiced ? ownLines : ownLines.slice(1));
    if (isInvoiced || ownLines.length || !asking.length) return;

    const others = added.filter((act) => this.mayCarryUnasked(act));
    const [carrier] = [asking, others].flatMap((acts) => orderBy(acts.filter(mayCarry), unfitness, compareKeys));
    const coefficients = this.getCoefficients();
    if (!carrier) {
      const included = asking.find(isIncludedInInvoicedPackage);
      if (included) this.addLine(included, coefficients.AMI);
    } else if (!takesCoefficient(carrier.allowanceCode)) this.addLine(carrier, coefficients.AMI);
    else carrier.invoiceItem[this.coefficientField] = coefficients[carrier.allowanceCode === AIS ? AIS : AMI];
  }

  /** That an invoiced act asks isn't enough: the invoice that held the supplement may have been deleted. */
  private isInvoicedWithSupplement(act: NgapCareSessionItem): boolean {
    const line = act.invoiceItem;
    const isOwnLine = line[this.askingField] && line.isBsxIfiCovidSupplement();
    return act.isAlreadyInvoiced() && !act.isFree() && (isOwnLine || line[this.coefficientField] > 0);
  }

  /** Whether a new act may carry what only a free act of the passage asks for. */
  protected mayCarryUnasked(_act: NgapCareSessionItem): boolean {
    return false;
  }

  private getCoefficients(): Coefficients {
    return chooseBy("KelmEnums.AllowancePriceLocation", this.coefficients)(this.context.allowancePriceLocation);
  }

  private addLine(carrier: NgapCareSessionItem, coefficient: number): void {
    const { session } = this;
    const amx = session.findApplicableAllowance(AMX);
    if (!amx) return;
    const details = session.allowanceDiverseByCodes.get(AMX);
    const line = buildSupplementLine(carrier, amx, coefficient);
    // It tells which of the two supplements the line is, and is stored with it.
    line[this.askingField] = true;
    carrier.invoice.InvoiceItems.push(line);
    session.careSessionItems.push(new NgapCareSessionItem(carrier.invoice, line, amx, details, null, carrier));
  }
}

const takesCoefficient = isOneOf<string>(AMI, AMX, AIS);

/** A package that is "Ne pas facturer" was paid at another passage of the day, and this one still earns its supplement. */
function mayCarry(act: NgapCareSessionItem): boolean {
  if (act.allowance.isBsx()) return !act.isFree() || act.savedRatio === Ratio.Free;
  return !act.isFree() && (takesCoefficient(act.allowanceCode) || act.isIfi());
}

/** The package would have carried the supplement, had both been invoiced together. An IFI that an act brings wouldn't. */
const isIncludedInInvoicedPackage = (act: NgapCareSessionItem) =>
  act
    .getPackageIncludedFreeMakerCareSessionItems()
    .some((packageAct) => packageAct.isAlreadyInvoiced() && !packageAct.isIfi());

/** Best is an act that needs no further line, and whose quantity doesn't multiply the supplement. */
const unfitness = (act: NgapCareSessionItem) => [
  takesCoefficient(act.allowanceCode) ? act.invoiceItem.calculateInvoicedQuantity() : 1,
  !takesCoefficient(act.allowanceCode),
  act.groupOrder,
  act.rankInGroup,
];

const refusalTitle = "Acte incompatible avec le complément de cotation";

const describeRefusal = (supplementName: string, cotationName: string) =>
  `Le <strong>${supplementName}</strong> ne peut pas être facturé avec l'acte <strong>${escapeText(cotationName)}</strong>`;

const warn = (message: string, title: string) =>
  new MessageBoxInfo(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Warning);
