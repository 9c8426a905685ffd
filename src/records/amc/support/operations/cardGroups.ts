/*
 * Converts one support into the texts of a single card group and attaches it to the beneficiary
 * passed in. The flow, with the support's data type and numbers, first yields a zone or none; the
 * matching builder then copies the fields, turning null into an empty text. The two builders
 * differ most on rights periods: the mutual group lists them all in a subgroup, while the AMC
 * group has room for one and refuses more.
 */
import { AmcDataTypeHelper } from "../../../../codes/amc/AmcDataType.js";
import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { orderBy } from "../../../../foundation/lists/ordering.js";
import { lTrim } from "../../../../foundation/texts/characters.js";
import { toFsvDate } from "../../../groups/formats/fsvFields.js";
import type { Group104 } from "../../../groups/vitale/Group104.js";
import { Group107 } from "../../../groups/vitale/Group107.js";
import { Group108 } from "../../../groups/vitale/Group108.js";
import { Group109 } from "../../../groups/vitale/Group109.js";
import type { RightsPeriod } from "../../rights/RightsPeriod.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

const { isMutualAtLeast, isAmcAtLeast } = AmcDataTypeHelper;

/**
 * Writes the support into the beneficiary's group as the card's mutual zone (107) or AMC zone (109). The invoice's
 * flow chooses, not the support's management, and the switch code is the one validated with the invoice's convention.
 */
export function addGroup107_Or_109(
  this: AmcSupportBase,
  beneficiary: Group104,
  stsSwitchCode: string | null,
  flow: AmcFlowType,
): void {
  // A null zone is a normal outcome: the beneficiary is then left as it was.
  const zone = zoneFor(flow, this);
  if (zone === "mutual") beneficiary.G107 = toGroup107(this, stsSwitchCode);
  if (zone === "amc") beneficiary.G109 = toGroup109(this, stsSwitchCode);
}

/**
 * Either number is enough, and an empty text counts as none.
 */
const hasNumber = (support: AmcSupportBase) => Boolean(support.getOriginalMutnum() || support.AmcCode);

/**
 * An entry is either a fixed zone or a function of the support. InDre is fixed, so even a support
 * without any number gets group 109.
 */
const zoneFor = chooseBy<AmcFlowType, "mutual" | "amc" | null, [support: AmcSupportBase]>("svEnums.AmcFlowType", {
  [AmcFlowType.InDre]: "amc",
  // An entered support goes into the mutual zone even under separate management, but a card's AMC
  // zone yields nothing here.
  [AmcFlowType.InFse]: (support) =>
    hasNumber(support) && (isMutualAtLeast(support.DataType) || support.isEnteredAmcSupport()) ? "mutual" : null,
  [AmcFlowType.InFseByCoordinatedManagement]: (support) => {
    if (!hasNumber(support)) return null;
    // The mutual test comes first, so a support that passes both tests is written as a mutual.
    if (isMutualAtLeast(support.DataType)) return "mutual";
    return isAmcAtLeast(support.DataType) ? "amc" : null;
  },
  [AmcFlowType.InDrp]: null,
  [AmcFlowType.NoAmcFlow]: null,
  [AmcFlowType.None]: null,
});

function toGroup107(support: AmcSupportBase, stsSwitchCode: string | null): Group107 {
  const group = new Group107();
  group.P01 = support.getDisplayableMutnum();
  group.P02 = support.EffectiveGuaranties ?? "";
  group.P03 = support.ProcessingIndicator ?? "";
  group.P04 = support.AssociatedServicesType ?? "";
  // On a card this field starts with the insurer's number.
  group.P05 = support.AmcCode ?? "";
  group.P06 = stsSwitchCode ?? "";
  // Sorted by first day, with an open beginning ahead of the dated ones.
  const periods = orderBy(support.getComplementaryRightsPeriods() ?? [], (period) => period.getFirstDay());
  if (periods.length > 0) group.G108 = periods.map(toGroup108);
  return group;
}

function toGroup108(period: RightsPeriod): Group108 {
  const group = new Group108();
  [group.P01, group.P02] = boundsOf(period);
  return group;
}

function toGroup109(support: AmcSupportBase, stsSwitchCode: string | null): Group109 {
  const [period, ...others] = support.getComplementaryRightsPeriods() ?? [];
  // The check runs before the group is built, so on failure the beneficiary receives nothing. An
  // empty or null list passes, and both bounds are then written empty.
  if (others.length > 0) {
    throw new InvalidOperationException(
      "Il n'est pas possible d'avoir plusieurs périodes de droits en gestion séparée.",
    );
  }
  const group = new Group109();
  // The STS answers a number with leading zeros by its diagnosis 380316.
  group.P01 = lTrim(support.AmcCode ?? "", "0");
  group.P02 = ediNumberOf(support);
  group.P03 = support.MembershipNumber ?? "";
  group.P04 = support.ProcessingIndicator ?? "";
  [group.P05, group.P06] = boundsOf(period);
  group.P07 = support.RoutingCode ?? "";
  group.P08 = support.HostIdentifier ?? "";
  group.P09 = support.DomainName ?? "";
  group.P10 = stsSwitchCode ?? "";
  group.P11 = support.AssociatedServicesType ?? "";
  group.P12 = support.AssociatedServicesContract ?? "";
  return group;
}

/**
 * A card's number is copied as read. For other sources it is composed: "MU" and "123" give "MU
 * 123". A null type joins as an empty text, and the trim then removes the leading blanks, leaving
 * "123".
 */
const ediNumberOf = (support: AmcSupportBase): string =>
  support.isVitaleCardAmcSupport()
    ? (support.VitaleEdi ?? "")
    : [support.ConventionType, support.SecondaryEndPoint].join("  ").trim();

/** An open bound is an empty text. */
const boundsOf = (period: RightsPeriod | undefined): [begin: string, end: string] => [
  toFsvDate(period?.getFirstDay(), true),
  toFsvDate(period?.getLastDay(), true),
];
