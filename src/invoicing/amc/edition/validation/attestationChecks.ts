/*
 * Checks what the user copied from the insurer's attestation, one subject per function:
 * management, scheme, identifiers, STS code, processing indicator, convention type and guaranties.
 * Each returns null when it has no objection, or a triple of the property at fault, the message
 * and its title. They change neither the support nor the model, so the caller decides their order
 * and how a problem is shown. Several let a case pass that another check here covers.
 */
import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { AmcProcessingIndicator } from "../../../../codes/amc/AmcProcessingIndicator.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { MutualProcessingIndicator } from "../../../../codes/amc/MutualProcessingIndicator.js";
import { StsSwitchCode } from "../../../../codes/amcPhase/StsSwitchCode.js";
import { InvalidEnumException } from "../../../../foundation/exceptions/InvalidEnumException.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { singleManagementConventionType } from "../../../../records/amc/normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { InputProblem } from "../../../../records/core/InputProblem.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";
import { attestationTitles } from "./attestationTitles.js";

/** These checks read the management as it was entered: the support computes its own only after them. */

const { None, Single, Separate } = AmcManagementType;
const isBlank = Strings.isNullOrWhiteSpace;
/**
 * Needs at least one zero: "000" is true, while "" and null are false and are left to isBlank.
 */
const isZeros = (number: string | null) => /^0+$/.test(number ?? "");

/**
 * Begins with a blank line because it is appended to the message of a check.
 */
const removeOrCorrect =
  "\n\nSi cette information n'est pas indiquée sur l'attestation, veuillez enlever la valeur saisie.\nSinon, saisissez la valeur indiquée sur l'attestation.";

/**
 * Passes Single with any scheme, and Separate with any scheme but an AME. With Separate and an
 * AME, the problem is attached to the scheme and not to the management.
 */
export function managementProblem({ ManagementType, CmuOrAmeType: scheme }: AmcSupportBase): InputProblem | null {
  if (ManagementType === None) {
    const message = "Vous devez indiquer le type de gestion (Gestion unique ou séparée).";
    return ["ManagementType", message, "Type de gestion non sélectionné"];
  }
  if (ManagementType === Single) return null;
  // Values other than None, Single and Separate can't be corrected by the user here, so they raise
  // an exception instead of a message.
  if (ManagementType !== Separate) throw new InvalidEnumException("svEnums.AmcManagementType", ManagementType);
  if (!CmuOrAmeTypeHelper.isAme(scheme)) return null;
  const message = "La gestion séparée n'est pas compatible avec l'AME.\n\nVeuillez corriger.";
  return ["CmuOrAmeType", message, attestationTitles.incompatibleManagementTypeWithAmeMessageTitle];
}

/** A number of the CMU passes here, since the check of the reserved numbers then offers its scheme. */
export function missingSchemeProblem(model: Model): InputProblem | null {
  const mutnum = model.amcSupport.getOriginalMutnum();
  const isCmuNumber = Mutnum.isCmuC(mutnum) || Mutnum.isCmuOutgoing(mutnum);
  // Only Unknown counts as missing. None is an answer in its own right and passes.
  if (model.amcSupport.CmuOrAmeType !== CmuOrAmeType.Unknown || isCmuNumber) return null;
  // Decides the wording alone: the scheme is missing either way, and both problems point to
  // Mutnum.
  if (model.uiIsAmeComplementary()) {
    return [
      "Mutnum",
      "Vous devez indiquer si le patient bénéficie d'une AME ou d'une AME complémentaire.",
      "Type d'AME",
    ];
  }
  return [
    "Mutnum",
    "Vous devez indiquer si le patient bénéficie d'une CMU complémentaire ou s'il est sortant d'une CMU complémentaire.",
    "Type de CMU",
  ];
}

/** A CMU-C and an ACS need no number in single management: the mandatory insurer then pays for both. */
export function identifierProblem(support: AmcSupportBase): InputProblem | null {
  const [mutnum, code] = [support.getOriginalMutnum(), support.AmcCode];
  const isSeparate = support.ManagementType === Separate;
  const mayBeCoordinated =
    support.CmuOrAmeType === CmuOrAmeType.CmuC || CmuOrAmeTypeHelper.isAcsTpi(support.CmuOrAmeType);
  // A number made of zeros is refused in either field, even when the other one holds a usable
  // number.
  const isInvalid = isZeros(mutnum) || isZeros(code);
  // In separate management the code is required, and a Mutnum doesn't replace it: a filled Mutnum
  // with a blank code is still missing. In single management either number will do, and for a
  // CMU-C or an ACS both may be blank.
  const isMissing = isBlank(code) && (isSeparate || (!mayBeCoordinated && isBlank(mutnum)));
  if (!isInvalid && !isMissing) return null;
  const [property, subject] = isSeparate
    ? ["AmcCode", "Le N° Télétrans, Siren, AMC..."]
    : ["Mutnum", "Le N° Mutuelle et/ou le N° Télétrans, Siren, AMC..."];
  const hint = mayBeCoordinated
    ? "\n\nSi cette information ne figure pas sur l'attestation, sélectionnez « Gestion Unique »."
    : "";
  // Invalid goes before missing, so a number of zeros beside a blank one is reported as not valid.
  return isInvalid
    ? [property, `${subject} n'est pas valide.${hint}`, "N° d'organisme invalide"]
    : [property, `${subject} doit être renseigné.${hint}`, "N° d'organisme requis"];
}

export function stsSwitchCodeProblem(support: AmcSupportBase): InputProblem | null {
  // A null code is tested as an empty string; isEditedStsSwitchCodeValid decides whether that is
  // acceptable.
  if (StsSwitchCode.isEditedStsSwitchCodeValid(support.StsSwitchCode ?? "", true)) return null;
  return [
    "StsSwitchCode",
    `Le code d'aiguillage STS indiqué est incorrect. \n\n${StsSwitchCode.getValidEditableStsSwitchCodeMessage()}${removeOrCorrect}`,
    "Code d'aiguillage STS incorrect",
  ];
}

export function processingIndicatorProblem({
  ManagementType,
  ProcessingIndicator,
}: AmcSupportBase): InputProblem | null {
  // Other managements have no list of indicators to compare with, and managementProblem already
  // deals with them.
  if (ManagementType !== Single && ManagementType !== Separate) return null;
  // Catches null and undefined. An empty string goes on to the check of the code below.
  if (ProcessingIndicator == null) {
    return ["ManagementType", "Veuillez saisir l'indicateur de traitement.", "Indicateur de traitement requis"];
  }
  // The two managements have separate lists of indicators, so an entry has to be judged again once
  // the management changes.
  const indicators = ManagementType === Separate ? AmcProcessingIndicator : MutualProcessingIndicator;
  if (indicators.isEditedCodeValid(ProcessingIndicator, true)) return null;
  const message = `L'indicateur de traitement saisi est incorrect.${removeOrCorrect}`;
  return ["ManagementType", message, "Indicateur de traitement incorrect"];
}

export function conventionTypeProblem({ ManagementType, ConventionType }: AmcSupportBase): InputProblem | null {
  // A blank convention type passes. The one value refused is the type kept for single management,
  // which the message calls RO.
  if (ManagementType !== Separate || ConventionType !== singleManagementConventionType) return null;
  return [
    "ConventionType",
    "Le type de convention ne peut pas être RO en gestion séparée, veuillez choisir gestion unique.",
    "Type de convention incorrect",
  ];
}

export function guarantiesProblem({ amcSupport, effectiveGuarantiesModel: guaranties }: Model): InputProblem | null {
  // Concerns the box ticked with nothing chosen under it. If the presence of guaranties is not
  // ticked, the list isn't consulted.
  const isEmptyList = guaranties.guarantiesPresence && !guaranties.isAnyEffectiveGuaranties();
  if (amcSupport.ManagementType !== Single || !isEmptyList) return null;
  return [
    "ManagementType",
    "Veuillez cocher les garanties effectives indiquées sur l'attestation ou décochez la présence de garanties effectives si elles ne sont pas présentent sur l'attestation.",
    "Garanties effectives non indiquées",
  ];
}
