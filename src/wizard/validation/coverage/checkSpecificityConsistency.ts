/*
 * Works out the open scheme twice and compares the results: once from the AMO support alone, once
 * from the mutual's data with the beneficiary's AMO service blanked out. Two different schemes
 * give a failure whose message says where each one came from and, if the user can act on it, what
 * to check. The two evaluations run on objects built for the purpose, because openScheme changes
 * the support that it is given.
 */
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { AmoRightsDocumentType, AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmcSpecificityInfos } from "../../../records/amc/rights/AmcSpecificityInfos.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { AnyVitale } from "../../../records/vitale/insured/VitaleCardAndADRi.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { failure, success } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";

/**
 * A public scheme (CMU-C, AME, ACS) shows in the beneficiary's AMO service and in the mutual's number. Where both
 * name one whose rights are open, it must be the same.
 */
export function checkSpecificityConsistency(
  support: AmcSupportBase,
  refDate: Date,
  vitale: AnyVitale | null,
): InputsValidationResult {
  const amoSupport = support.getAmoSupport();
  if (!amoSupport) return success();
  // A new instance of the same class carries none of the support's own data, so a scheme found
  // here comes from the AMO support.
  const byService = openScheme(new (getInstanceOf(support))(), amoSupport, refDate);
  // Evaluated only if the service names an open scheme. The support's own data are kept this time
  // and the service is removed, which leaves the mutual's side to speak for itself.
  const byNumber = byService && openScheme(copyOf(support), withoutService(amoSupport), refDate);
  // A null on either side means no scheme or closed rights, which leaves nothing to contradict.
  if (!byService || !byNumber || byService.isSameSpecificity(byNumber)) return success();

  const source = sourceOfService(amoSupport, vitale);
  // The message contains markup, so the number is escaped; without a number the whole parenthesis
  // disappears.
  const number = byNumber.mutnum ? ` (n° mutuelle ${escapeText(byNumber.mutnum)})` : "";
  const message =
    `Le code du service AMO bénéficiaire ${serviceSourceText(source)} indique que le patient est bénéficiaire du dispositif ${nameScheme(byService)} (code ${byService.beneficiaryAmoServiceCode}).` +
    `\nAlors que la mutuelle ${mutualSourceText(support.RightsSupportType)} indique un dispositif ${nameScheme(byNumber)}${number}.` +
    advise(source, support);
  return failure("", message, "Données de la complémentaire incohérentes");
}

/**
 * Null stands both for "no scheme" and for "rights not open at refDate", so the caller needn't
 * tell them apart. The support passed in receives the AMO support: pass an object that may be
 * changed, not the record under validation.
 */
function openScheme(support: AmcSupportBase, amoSupport: AmoSupport, refDate: Date): AmcSpecificityInfos | null {
  support.setAmoSupport(amoSupport);
  const infos = support.getAmcSpecificityInfos(refDate);
  return infos.isAnySpecificity() && infos.isRightsOpened(refDate, false) ? infos : null;
}

/**
 * The class is taken from the record itself, so a copy of a subclass of AmcSupportBase keeps its
 * own getAmcSpecificityInfos.
 */
const copyOf = <T extends object>(record: T): T => buildWithProperties(record, getInstanceOf(record));

/**
 * The flag and the code are cleared together, so that neither still points to a scheme. The
 * changes go to the copy, because sourceOfService reads the code of the original afterwards.
 */
const withoutService = (amoSupport: AmoSupport): AmoSupport =>
  Object.assign(copyOf(amoSupport), {
    BeneficiaryAmoService: false,
    BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode.None,
  });

/** A code that the Vitale data don't hold was entered by hand, whatever the other AMO data come from. */
function sourceOfService(amoSupport: AmoSupport, vitale: AnyVitale | null): AmoRightsDocumentType | null {
  const beneficiary = vitale?.VitaleBeneficiary;
  // The code must also be equal: if the Vitale data hold one code and the AMO support another, the
  // source is RightsAttestation. Without Vitale data the expression is undefined, with the same
  // outcome.
  const isInVitale =
    beneficiary?.isBeneficiaryAmoServiceInVitale() &&
    beneficiary.BeneficiaryAmoServiceCode === amoSupport.BeneficiaryAmoServiceCode;
  return isInVitale ? amoSupport.AmoRightsDocumentType : AmoRightsDocumentType.RightsAttestation;
}

const nameScheme = (infos: AmcSpecificityInfos): string =>
  `<strong>${CmuOrAmeTypeHelper.toLabel(infos.cmuOrAmeType)}</strong>`;

/**
 * A function, as are the two table entries that call it, so that the configuration is read when a
 * message is built and not while this module loads.
 */
const byRightsService = (): string => `par <strong>${globals.KelmConfig.adriServiceNameWithArticle}</strong>`;

/**
 * RightsAttestation, which sourceOfService returns for a code entered by hand, has no entry here
 * and takes the last text.
 */
const serviceSourceText = chooseBy<AmoRightsDocumentType, string>(
  "svEnums.AmoRightsDocumentType",
  {
    [AmoRightsDocumentType.VitaleCard]: "présent <strong>en carte Vitale</strong>",
    [AmoRightsDocumentType.VitaleADRi]: () => `retourné ${byRightsService()}`,
  },
  "saisi dans l'<strong>onglet AMO de la prescription</strong>",
);

const mutualSourceText = chooseBy<RightsSupportType, string>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: "présente <strong>en carte Vitale</strong>",
    [RightsSupportType.VitaleADRi]: () => `retournée ${byRightsService()}`,
    [RightsSupportType.PatientFile]: "indiquée <strong>dans la complémentaire en fiche Patient</strong>",
  },
  "saisie dans l'<strong>onglet AMC de la prescription</strong>",
);

/** Only what the user entered can be corrected. */
function advise(serviceSource: AmoRightsDocumentType | null, support: AmcSupportBase): string {
  // With the service from a Vitale source, advice depends on the mutual: none if that comes from
  // Vitale too, a short reminder if it was entered. A service entered by hand gets the long advice
  // below, whatever the mutual's source.
  if (AmoRightsDocumentTypeHelper.isVitaleSourceAmoSupport(serviceSource)) {
    return support.isVitaleSourceAmcSupport() ? "" : "\n\nVérifiez votre saisie.";
  }
  return (
    "\n\nVous avez peut-être fait une <strong>erreur en sélectionnant le code du service AMO bénéficiaire</strong> dans l'onglet AMO de la prescription." +
    "\nVérifiez-le. Sinon, essayez d'<strong>ignorer la complémentaire ou d'en sélectionner une autre</strong> dans l'onglet AMC de la prescription."
  );
}
