/*
 * Writes the French texts that name a support, state its rights and explain why an attestation is
 * needed. The scheme found by `getAmcSpecificityInfos` takes precedence over the support's own
 * insurer, both for the name and for the coverage message. `describe` builds the HTML name shared
 * by the description and the coverage sentence. An empty string means that there is nothing to
 * say, and callers filter it out before joining. Management must have been computed through
 * `setAmoSupport` first, since the tests on it throw otherwise.
 */
import { AmcDataTypeHelper } from "../../../../codes/amc/AmcDataType.js";
import {
  BeneficiaryAmoServiceCode,
  BeneficiaryAmoServiceCodeHelper,
} from "../../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { dateNow } from "../../../../foundation/objects/Values.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { twoDigits } from "../../../../foundation/texts/padding.js";
import { RightsPeriod } from "../../rights/RightsPeriod.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

export interface ComplementaryMessageOptions {
  /**
   * The scheme, the period and the opening of rights in the message are all judged on this day.
   */
  readonly refDate: Date;
  /** Lines of a list in place of a sentence. */
  readonly shortDescription?: boolean;
  /**
   * Joins the paragraphs with one line break, where two would leave an empty line between them.
   */
  readonly noSeparateEmptyLine?: boolean;
  /**
   * Leaves out the reason for the attestation even when the management type requires one.
   */
  readonly withoutAttestationRequirementMessage?: boolean;
}

/** The name under which lists and summaries show the support, as plain text. */
export function getComputedAmcName(this: AmcSupportBase): string {
  // Judged today and not on an invoice's date, so the name can change when the scheme's rights do.
  const infos = this.getAmcSpecificityInfos(dateNow());
  if (infos.isAnySpecificity()) {
    const line = Mutnum.toBeneficiaryMessageInfos(infos.mutnum, infos.rightsSupportType, infos.cmuOrAmeType, true);
    // The line comes formatted for a list. Each `replace` with a string removes the first match
    // and leaves later ones.
    return line.replace("- ", "").replace("<br/>", "");
  }
  // The original number decides whether there is one to show, but the displayable form is what the
  // user reads.
  if (this.getOriginalMutnum()) return `MUTNUM : ${this.getDisplayableMutnum()}`;
  return this.AmcCode ? `N° AMC : ${this.AmcCode}` : "";
}

/** The name in bold and the details by which the user tells two supports apart; empty when nothing is known. */
export function getComplementaryDescriptionHtml(this: AmcSupportBase, refDate: Date): string {
  // The period goes in as the last detail, which the coverage message leaves out because its
  // rights text deals with the period.
  return describe(this, refDate, this.getNearestRightsPeriodText(refDate));
}

/** The complementary and its rights, then why an attestation is needed; empty when there is nothing to say. */
export function getComplementaryBeneficiaryMessageInfos(
  this: AmcSupportBase,
  options: ComplementaryMessageOptions,
): string {
  const paragraphs = [coverageMessage(this, options.refDate, options.shortDescription ?? false)];
  // This test has to come before the call, because `getAttestationRequiredMessageInfos` throws
  // when no case fits.
  if (!options.withoutAttestationRequirementMessage && this.isManagementTypeAttestationRequired()) {
    paragraphs.push(this.getAttestationRequiredMessageInfos());
  }
  return paragraphs.filter(Boolean).join(options.noSeparateEmptyLine ? "\n" : "\n\n");
}

/** Only for a support whose management type requires an attestation. */
export function getAttestationRequiredMessageInfos(this: AmcSupportBase): string {
  const { serviceCode } = this.getBeneficiaryAmoServiceInfos();
  const source = this.RightsSupportType;
  // The cases go from the service code to the reserved number, then to the scheme type, and the
  // first match gives the sentence. A service code outside the list falls through to the tests on
  // the mutual.
  if (this.isBeneficiaryAmoService() && isAttestedService(serviceCode)) {
    const sentence = BeneficiaryAmoServiceCodeHelper.toBeneficiaryMessageInfos(serviceCode, source);
    return `${sentence} (code Service AMO bénéficiaire : ${twoDigits(serviceCode)}).`;
  }
  const isMutual = AmcDataTypeHelper.isMutualAtLeast(this.DataType);
  const mutnum = this.getDisplayableMutnum();
  if (isMutual && isAttestedMutnum(mutnum)) {
    return `${Mutnum.toBeneficiaryMessageInfos(mutnum, source, this.CmuOrAmeType)} (MUTNUM : ${mutnum}).`;
  }
  if (isMutual && isAttestedScheme(this.CmuOrAmeType)) {
    return `${CmuOrAmeTypeHelper.toBeneficiaryMessageInfos(this.CmuOrAmeType, source)}.`;
  }
  // Reached when the management type asks for an attestation but neither the service, the number
  // nor the scheme is in the lists below. A new code that requires an attestation must be added to
  // its list, or it ends here.
  throw new InvalidOperationException("Cas inattendu : Impossible de retourner le message adéquat.");
}

const isAttestedService = isOneOf(
  BeneficiaryAmoServiceCode.CmuOperatedByAmc,
  BeneficiaryAmoServiceCode.CmuOutgoing,
  BeneficiaryAmoServiceCode.AcsSocialAmo,
  BeneficiaryAmoServiceCode.AcsTpiA,
  BeneficiaryAmoServiceCode.AcsTpiB,
  BeneficiaryAmoServiceCode.AcsTpiC,
);

const isAttestedMutnum = isOneOf<string>(
  Mutnum.CmuOperatedByAmc,
  Mutnum.CmuOutgoing,
  Mutnum.AcsTpiA,
  Mutnum.AcsTpiB,
  Mutnum.AcsTpiC,
);

const isAttestedScheme = isOneOf(
  CmuOrAmeType.CmuC,
  CmuOrAmeType.CmuOutgoing,
  CmuOrAmeType.AcsTpiA,
  CmuOrAmeType.AcsTpiB,
  CmuOrAmeType.AcsTpiC,
);

function describe(support: AmcSupportBase, refDate: Date, periodText = ""): string {
  const infos = support.getAmcSpecificityInfos(refDate);
  const title = infos.isAnySpecificity() ? infos.getDescription() : support.Amc?.Name;
  // Empty parts go before the split, so the first part that is known becomes the name. Without a
  // title, a number "M1" and a code "A1" in separate management give "M1" in bold, then "(A1 -
  // Gestion séparée (DRE))". Each part is escaped before the markup is put around it.
  const [name, ...details] = [
    title,
    support.getDisplayableMutnum(),
    support.AmcCode,
    managementText(support),
    periodText,
  ]
    .filter(Boolean)
    .map(escapeText);
  if (!name) return "";
  return `<strong>${name}</strong>${details.length > 0 ? ` (${details.join(" - ")})` : ""}`;
}

/**
 * Empty when the management is neither of the two, for instance while an attestation is awaited;
 * `describe` then drops it.
 */
function managementText(support: AmcSupportBase): string {
  if (support.isSingleManagement()) return "Gestion unique (FSE)";
  return support.isSeparateManagement() ? "Gestion séparée (DRE)" : "";
}

function coverageMessage(support: AmcSupportBase, refDate: Date, isShort: boolean): string {
  const infos = support.getAmcSpecificityInfos(refDate);
  const period = support.getNearestRightsPeriod(refDate);
  const areCompatible = support.isEffectiveGuarantiesCompatible();
  // Comes before the test for a complementary, so a recognised scheme gets its message in either
  // case.
  if (infos.isAnySpecificity()) {
    // A card's service that has ended still names the scheme, but no longer gives it a period.
    infos.rightsPeriod ??= period;
    return infos.getMessageInfos(refDate, areCompatible, isShort);
  }
  if (!support.isComplementary()) return "";
  const name = describe(support, refDate);
  const rights = RightsPeriod.toTextCompared(support.isRightsOpened(refDate), refDate, period, areCompatible, isShort);
  // The short form is a list item with the rights on a second line; the long one is a full
  // sentence. The rights text is trimmed to fit both.
  return isShort ? `- ${name}<br/>${rights.trim()}` : `Le patient a la complémentaire ${name} dont ${rights.trim()}.`;
}
