/*
 * Decides which number names the complementary organisation. The numbers entered on the support
 * are first checked against the chosen scheme, then a scheme with open rights may impose a number,
 * and failing that the support's own number is used if it isn't reserved. One number is refused at
 * the end, whichever way it was found. Refusals are thrown as exceptions, not returned.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { isInteger } from "../../../foundation/texts/conversions.js";
import type { AmcSpecificityInfos } from "../../amc/rights/AmcSpecificityInfos.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";

const { InFse, InFseByCoordinatedManagement, InDre } = AmcFlowType;

/** Stands for the mandatory insurer, where it pays the complementary part too. */
const paidByAmo = "M".padStart(10);

/** The number of the complementary organisation in group 1321. The scheme is given only if its rights are open. */
export function makeAmcCode(support: AmcSupportBase, scheme: AmcSpecificityInfos | null, flow: AmcFlowType): string {
  assertNumbersFitScheme(support);
  // `??` falls through on null alone: an empty code that CMU-C gives in a DRE is kept, not
  // replaced by the support's own number. The reservation check wraps only the own number, since a
  // scheme may rightly give a reserved one such as `Mutnum.Ame`.
  const number = schemeNumber(support, scheme, flow) ?? unreserved(ownNumber(flow, support));
  if (number !== Mutnum.CmuOutgoing) return number;
  throw new InvalidOperationException(
    `Le n° d'organisme complémentaire ${number} est interdit dans le groupe 1321. C'est le n° présent sur l'attestation qui doit être utilisé.`,
  );
}

function schemeNumber(support: AmcSupportBase, scheme: AmcSpecificityInfos | null, flow: AmcFlowType): string | null {
  if (scheme?.isCmuC()) return flow === InDre ? (support.AmcCode ?? "") : paidByAmo;
  if (scheme?.isAme()) return Mutnum.Ame;
  return scheme?.isAcsTpi() && flow === InFseByCoordinatedManagement ? paidByAmo : null;
}

/**
 * The flow by coordinated management has no entry here; `schemeNumber` answers for it when CMU-C,
 * AME or ACS TPI rights are open.
 */
const ownNumber = chooseBy<AmcFlowType, string, [AmcSupportBase]>("svEnums.AmcFlowType", {
  [InDre]: (support) => support.AmcCode ?? "",
  [InFse]: (support) => {
    const mutnum = support.getOriginalMutnum();
    if (!mutnum) return support.AmcCode ?? "";
    if (isInteger(mutnum)) return Mutnum.toStandardMutnum(mutnum);
    throw new InvalidOperationException(
      `Le n° de mutuelle « ${mutnum} » doit être composé exclusivement de chiffres.\nModifiez le numéro de mutuelle dans la complémentaire saisie.`,
    );
  },
});

function unreserved(number: string): string {
  if (Mutnum.checkReservation(number)) throw Mutnum.buildReservedMutnumException(number);
  return number;
}

/** A reserved number that was keyed in must be that of the scheme that was chosen with it. */
function assertNumbersFitScheme(support: AmcSupportBase): void {
  const { ManagementType, CmuOrAmeType: chosen } = support;
  const code = support.AmcCode ?? "";
  // In separate management a number reserved for CMU or AME is refused outright, whatever scheme
  // was chosen.
  if (ManagementType === AmcManagementType.Separate && Mutnum.isCmuOrAmeTypeMutnum(code)) {
    throw Mutnum.buildReservedMutnumException(code);
  }
  if (ManagementType !== AmcManagementType.Single || support.isVitaleSourceAmcSupport()) return;

  const mutnum = support.getDisplayableMutnum() ?? "";
  // The mutual number is looked at first, and the organisation code only when that number isn't a
  // reserved one. The code loses its leading zeros before its scheme is looked up, so "00123" is
  // read as "123".
  if (Mutnum.isCmuOrAmeTypeMutnum(mutnum)) {
    const named = Mutnum.toCmuOrAmeType(mutnum, false);
    // One mutual number serves both kinds of AME.
    const areBothAme = CmuOrAmeTypeHelper.isAme(named) && CmuOrAmeTypeHelper.isAme(chosen);
    if (named !== chosen && !areBothAme) throw Mutnum.buildInconsistentMutnumException(mutnum, chosen);
  } else if (Mutnum.isCmuOrAmeTypeMutnum(code) && Mutnum.toCmuOrAmeType(code.replace(/^0+/, ""), false) !== chosen) {
    throw Mutnum.buildInconsistentMutnumException(code, chosen);
  }
}
