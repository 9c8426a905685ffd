/*
 * Decides when an invoice needs an AMC convention, when a DRE is allowed, and which access
 * criteria the card's EDI number gives. The exported functions are written to run as methods of
 * the support, which they read without changing it. Scheme and rights come from
 * `getAmcSpecificityInfos` for a reference date, and an ACS TPI counts for coordinated payment
 * just while its rights are open on that date. The texts for the user are built from the same EDI
 * criteria, so a change to the parsing changes both.
 */
import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { AmcProcessingIndicator } from "../../../../codes/amc/AmcProcessingIndicator.js";
import { AmcThirdPayingService } from "../../../../codes/amc/AmcThirdPayingService.js";
import { type eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../../../../codes/amc/eAcsTpiFlowType.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { distinct } from "../../../../foundation/lists/querying.js";
import { dateNow } from "../../../../foundation/objects/Values.js";
import { AmcConventionAccessCriterion } from "../AmcConventionAccessCriterion.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

const { ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;
/**
 * Taken out of their class, these run without it as `this`, so they must not depend on `this`.
 */
const { isDreInThirdPayingAllowed, isDreInOffThirdPayingAllowed } = AmcProcessingIndicator;

type Forcing = boolean | null | undefined;
type Flow = AmcFlowType | null | undefined;

export function isAcsTpiFlowByCoordinatedPayment(
  this: AmcSupportBase,
  refDate: Date,
  amcRightsForcing: Forcing,
  flow: Flow,
): boolean {
  // The invoice's own flow decides here; a flow that is merely desired counts in
  // `isAmcConventionRequiredForInvoicing`.
  return flow === AmcFlowType.InFseByCoordinatedManagement && isOpenAcsTpi(this, refDate, amcRightsForcing);
}

/** No convention is needed where the mandatory insurer pays the complementary part by law. */
export function isAmcConventionRequiredForInvoicing(
  this: AmcSupportBase,
  refDate: Date,
  amcRightsForcing: Forcing,
  flow: Flow,
  desiredAcsTpiFlow: eAcsTpiFlowType | null | undefined,
): boolean {
  const infos = this.getAmcSpecificityInfos(refDate);
  // Both halves are needed: a CMU-C or AME that is not in single management goes on to the test of
  // coordinated payment.
  if (infos.isSingleManagement() && (infos.isCmuC() || infos.isAme())) return false;
  const isCoordinated =
    flow === AmcFlowType.InFseByCoordinatedManagement ||
    eAcsTpiFlowTypeHelper.isAcsTpiFlowByCoordinatedPaymentDesired(desiredAcsTpiFlow);
  // Asking for coordinated payment is not enough. If the support is no ACS TPI, or its rights are
  // closed on `refDate`, the convention stays required.
  return !(isCoordinated && isOpenAcsTpi(this, refDate, amcRightsForcing));
}

/** By the practice's setting, and whatever the rights. */
export function isAmcConventionRequiredForEditingAmcSupport(this: AmcSupportBase): boolean {
  // With the flow `None`, only the helper's answer for a null desired flow can make the payment
  // coordinated.
  return this.isAmcConventionRequiredForInvoicing(dateNow(), true, AmcFlowType.None, null);
}

/** A Boolean says whether the invoice is in third-paying. A support without an indicator refuses nothing. */
export function isDreAllowed(this: AmcSupportBase, service: AmcThirdPayingService | boolean): boolean {
  if (!this.ProcessingIndicator) return true;
  if (typeof service !== "boolean") return allowsDre(service, this.ProcessingIndicator);
  return allowsDre(service ? ThirdPaying : OffThirdPaying, this.ProcessingIndicator);
}

/** Otherwise the DRE takes its address from the convention. */
export function isFullDreAddressComponents(this: AmcSupportBase): boolean {
  // `isSeparateManagement` throws as long as `setAmoSupport` has not run. After that, one null or
  // empty component is enough to answer false.
  return this.isSeparateManagement() && [this.RoutingCode, this.HostIdentifier, this.DomainName].every(Boolean);
}

/** Every convention type of the card's EDI number with every secondary criterion; null without any. */
export function getVitaleEdiConventionAccessCriterions(this: AmcSupportBase): AmcConventionAccessCriterion[] | null {
  const edi = this.VitaleEdi ?? "";
  // A missing number becomes an empty string, whose first character matches no layout, so it ends
  // in null like an unknown first character.
  const layout = ediLayouts[edi.charAt(0)];
  if (!layout) return null;
  // Positions count from 0, with the layout character at 0. A number that is too short gives empty
  // pieces, not an error.
  const pieces = (starts: readonly number[], width: number) => starts.map((at) => edi.slice(at, at + width).trim());
  // "1AB123" gives the type "AB" and the end point "123", so one pair. A number starting with "2"
  // gives 2 types by 4 end points, so 8 pairs, some of them with blank pieces. A pair is dropped
  // when both its pieces are empty; a type without an end point stays.
  const criteria = pieces(layout.types, 2)
    .flatMap((type) => pieces(layout.endPoints, 3).map((endPoint) => new AmcConventionAccessCriterion(type, endPoint)))
    .filter((criterion) => criterion.conventionType || criterion.secondaryEndPoint);
  return criteria.length > 0 ? criteria : null;
}

export function getUiVitaleEdiConventionTypeString(this: AmcSupportBase): string {
  return ediValuesOf(this, "conventionType").join(" et ");
}

export function getUiVitaleEdiSecondaryEndPointString(this: AmcSupportBase): string {
  const endPoints = ediValuesOf(this, "secondaryEndPoint");
  // Two end points read "123 et 456", three read "123, 456, 789".
  return endPoints.join(endPoints.length > 2 ? ", " : " et ");
}

/**
 * Scheme and rights are judged on the same date; the forcing only bears on the rights.
 */
function isOpenAcsTpi(support: AmcSupportBase, refDate: Date, amcRightsForcing: Forcing): boolean {
  const infos = support.getAmcSpecificityInfos(refDate);
  return infos.isAcsTpi() && infos.isRightsOpened(refDate, amcRightsForcing);
}

const allowsDre = chooseBy<AmcThirdPayingService, boolean, [indicator: string]>("svEnums.AmcThirdPayingService", {
  [ThirdPaying]: isDreInThirdPayingAllowed,
  [OffThirdPaying]: isDreInOffThirdPayingAllowed,
  // A service that covers both modes needs the indicator to allow the DRE in each of them.
  [BothThirdPaying]: (indicator) => isDreInThirdPayingAllowed(indicator) && isDreInOffThirdPayingAllowed(indicator),
});

/** Where the pieces of an EDI number start, by its first character. */
const ediLayouts: Readonly<Record<string, { types: readonly number[]; endPoints: readonly number[] }>> = {
  "1": { types: [1], endPoints: [3] },
  "2": { types: [1, 3], endPoints: [5, 8, 11, 14] },
};

function ediValuesOf(support: AmcSupportBase, piece: keyof AmcConventionAccessCriterion): string[] {
  // The pairs repeat each type once per end point and each end point once per type, hence
  // `distinct`. Empty pieces are left out, so no separator stands alone in the text.
  const criteria = support.getVitaleEdiConventionAccessCriterions() ?? [];
  return distinct(criteria.map((criterion) => criterion[piece]).filter(Boolean));
}
