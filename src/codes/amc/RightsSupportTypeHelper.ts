/*
 * Describes where the rights of a complementary come from: its labels, the action that selects
 * such a complementary and the record class that holds it. Each is a table keyed by the source.
 * The one method with real logic, getAmcRightsSupportTypeShortText, decides which source counts
 * for a given support before it asks the label table. Settings and record classes are read from
 * the shared objects at the time of the call, not while the module loads.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import type { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import { engine, globals } from "../../shared.js";
import { AmoRightsDocumentTypeHelper } from "../amo/AmoRightsDocumentType.js";
import { AmcSupportAction } from "./AmcSupportAction.js";
import { RightsSupportType } from "./RightsSupportType.js";

const { None, OrganizationCertificate, SocialSecurityCard, VitaleCard } = RightsSupportType;
const { PatientFile, AmcSupportedReference, VitaleADRi } = RightsSupportType;
const enumName = "svEnums.RightsSupportType";

/**
 * No fallback is given, so a source without an entry raises an error instead of showing a blank
 * label. A new member of the enumeration needs its pair here.
 */
const labelsOf = chooseBy<RightsSupportType, readonly [text: string, shortText: string]>(enumName, {
  [None]: ["Aucun", "Aucun"],
  [OrganizationCertificate]: ["Fiche de paie ou attestation de droit", "Attestation"],
  [SocialSecurityCard]: ["Carte d'assuré sociale ou consultation télématique", "Carte d'assuré sociale"],
  [VitaleCard]: ["Carte Vitale", "Carte Vitale"],
  [PatientFile]: ["Fiche Patient", "Fiche Patient"],
  [AmcSupportedReference]: ["Prise en charge AMC", "Prise en charge AMC"],
  // A function, because the name of the service comes from the settings and has to be read when
  // the label is asked for. The long and the short text are the same.
  [VitaleADRi]: () => {
    const service = firstCharUp(globals.KelmConfig.adriServiceName);
    return [service, service];
  },
});

const toText = (type: RightsSupportType | null | undefined): string => labelsOf(type)[0];
const toShortText = (type: RightsSupportType | null | undefined): string => labelsOf(type)[1];
/**
 * The wording for missing rights is borrowed from the mandatory part, so both parts read alike.
 */
const getNoAmcRightsSupportTypeShortText = AmoRightsDocumentTypeHelper.getNoAmoRightsDocumentTypeShortText;

export const RightsSupportTypeHelper = {
  toText,
  toShortText,
  getNoAmcRightsSupportTypeShortText,

  /** Where the rights of a complementary come from. An invoice also says whether it has a complementary part. */
  getAmcRightsSupportTypeShortText(
    support: AmcSupportBase | null | undefined,
    ...isAmcFlow: [] | [boolean | null | undefined]
  ): string {
    // The rest tuple tells an omitted argument from one passed as undefined. Without the argument
    // the flow is taken as present; with undefined, null or false it is absent. An optional
    // parameter with a default value would confuse the two.
    const hasAmcFlow = isAmcFlow.length === 0 || isAmcFlow[0] === true;
    if (!hasAmcFlow || !support) return getNoAmcRightsSupportTypeShortText();
    // The support's own complementary takes precedence over the service of the mandatory insurer.
    if (support.isMutualOrAmc()) return toShortText(support.RightsSupportType);
    // Without a complementary of its own, the support may still have one through the insurer's
    // service, and then the source of that service is shown.
    const service = support.getBeneficiaryAmoServiceInfos();
    return service.isMutualInBeneficiaryAmoService()
      ? toShortText(service.rightsSupportType)
      : getNoAmcRightsSupportTypeShortText();
  },

  // Leaves out the patient file and the AMC agreement. The number of the source leads the text, as
  // in "4 - Carte Vitale".
  toTextValuePairArray: () =>
    toChoices(
      [None, OrganizationCertificate, SocialSecurityCard, VitaleCard, VitaleADRi],
      (type) => `${type} - ${toText(type)}`,
    ),

  toAmcSupportAction: chooseBy<RightsSupportType, AmcSupportAction>(enumName, {
    [None]: AmcSupportAction.IgnoreAmcSupport,
    [OrganizationCertificate]: AmcSupportAction.EditPrescriptionAmcSupport,
    [VitaleCard]: AmcSupportAction.SelectVitaleCardAmc,
    [PatientFile]: AmcSupportAction.SelectPatientFileAmc,
    [VitaleADRi]: AmcSupportAction.SelectVitaleADRiAmc,
  }),

  /** The record of a complementary with this source, or null. */
  toAmcSupportClass: chooseBy<RightsSupportType, Constructor<AmcSupportBase> | null>(
    enumName,
    {
      // The classes are fetched from engine on demand, and AmcSupportBase is imported as a type
      // only, so this module loads without the record classes. Sources without an entry, such as
      // the social security card, give null.
      [OrganizationCertificate]: () => engine.PrescriptionAmcSupport,
      [VitaleCard]: () => engine.AmcSupportFromVitaleCard,
      [PatientFile]: () => engine.PatientAmcSupport,
      [VitaleADRi]: () => engine.AmcSupportFromVitaleADRi,
    },
    null,
  ),

  isVitaleCardAmcSupport: isOneOf(VitaleCard),
  isVitaleADRiAmcSupport: isOneOf(VitaleADRi),
  isVitaleSourceAmcSupport: isOneOf(VitaleCard, VitaleADRi),
  isPatientAmcSupport: isOneOf(PatientFile),
  isPrescriptionAmcSupport: isOneOf(OrganizationCertificate),
};
