/*
 * Computes what a page shows of the form: which blocks are visible, the insurer's name and the
 * popup's title. The visibility methods store nothing and combine the support's two codes with
 * uiComplementaryType on each call. A page learns that they have changed through the table of
 * dependent members in choices.ts, so a method that starts to read another field needs an entry
 * there. The title follows from where the rights come from and, for Vitale data, from the kind of
 * data held.
 */
import { AmcDataTypeHelper } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType, AmcManagementTypeHelper } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { VitaleAmc } from "../../../records/vitale/complementary/VitaleAmc.js";
import { VitaleMutualGeneric } from "../../../records/vitale/complementary/VitaleMutualGeneric.js";
import { globals } from "../../../shared.js";
import { ComplementaryType } from "../kinds/ComplementaryType.js";
import type { EditAmcSupportModelBase as Model } from "./EditAmcSupportModelBase.js";

/** An AME has one management only, and that of a CMU follows from who manages it. */
export function uiIsMTVisible(this: Model): boolean {
  return !this.uiIsAmeComplementary() && !this.uiIsCmuComplementary() && isSchemeChosen(this);
}

/** Separate management, as entered: the support only computes its own again after the validation. */
export function uiIsGSVisible(this: Model): boolean {
  return AmcManagementTypeHelper.isSeparateManagement(this.amcSupport.ManagementType);
}

/** Single management, as entered. */
export function uiIsGUVisible(this: Model): boolean {
  return AmcManagementTypeHelper.isSingleManagement(this.amcSupport.ManagementType);
}

/** The block of the insurer's identifiers. An AME has no insurer. */
export function uiIsCOVisible(this: Model): boolean {
  const isManagementChosen = this.amcSupport.ManagementType !== AmcManagementType.None;
  // Both codes have to be chosen. For a CMU the block stays hidden after the type is picked,
  // because that clears the management, and appears once the issuer sets it.
  return isSchemeChosen(this) && isManagementChosen && !this.uiIsAmeComplementary();
}

export function uiDreAddressVisible(this: Model): boolean {
  // Separate management alone isn't enough: while the scheme is Unknown the address stays hidden.
  return isSchemeChosen(this) && this.uiIsGSVisible();
}

/** Only an ordinary mutual may leave kinds of expense out. */
export function uiEffectiveGuarantiVisible(this: Model): boolean {
  // None with Single shows the block; AmeB with Single hides it.
  return this.amcSupport.CmuOrAmeType === CmuOrAmeType.None && this.uiIsGUVisible();
}

export function uiIsAmeComplementary(this: Model): boolean {
  return this.uiComplementaryType === ComplementaryType.AME;
}

export function uiIsAmeTypeVisible(this: Model): boolean {
  return this.uiIsAmeComplementary();
}

export function uiIsAcsComplementary(this: Model): boolean {
  return this.uiComplementaryType === ComplementaryType.ACS;
}

export function uiIsCmuComplementary(this: Model): boolean {
  return this.uiComplementaryType === ComplementaryType.CMU;
}

export function uiGetAmcName(this: Model): string {
  // Empty while no insurer is attached or it has no name.
  return this.amcSupport.Amc?.Name ?? "";
}

export function uiGetPopupTitle(this: Model): string {
  return titleOf(this.amcSupport.RightsSupportType, this.amcSupport);
}

/**
 * Unknown means nothing is chosen yet, whereas None is a valid choice, the ordinary mutual.
 * Testing for None here would hide the blocks of every mutual.
 */
const isSchemeChosen = (model: Model) => model.amcSupport.CmuOrAmeType !== CmuOrAmeType.Unknown;

/**
 * The entries are functions, so dataKindOf runs only for the two Vitale sources, and its exception
 * can't affect the other titles. A mutual on the card gives "Mutuelle en carte Vitale".
 */
const titleOf = chooseBy<RightsSupportType, string, [support: AmcSupportBase]>("svEnums.RightsSupportType", {
  [RightsSupportType.VitaleCard]: (support) => `${dataKindOf(support)} en carte Vitale`,
  [RightsSupportType.VitaleADRi]: (support) =>
    `${dataKindOf(support)} ${globals.KelmConfig.adriServiceNameWithPreposition}`,
  [RightsSupportType.PatientFile]: "Complémentaire en fiche Patient",
  [RightsSupportType.OrganizationCertificate]: "Attestation",
  [RightsSupportType.SocialSecurityCard]: "Attestation",
});

function dataKindOf(support: AmcSupportBase): string {
  const { vitaleAmcData, DataType } = support;
  // The order decides the name: a support that passes both this test and the next is called a
  // mutual. Either the class of the data or DataType is enough.
  if (vitaleAmcData instanceof VitaleMutualGeneric || AmcDataTypeHelper.isMutualAtLeast(DataType)) return "Mutuelle";
  if (vitaleAmcData instanceof VitaleAmc || AmcDataTypeHelper.isAmcAtLeast(DataType)) return "AMC";
  // Judged at today's date, and only when neither a mutual nor an AMC was found.
  if (support.getAmcSpecificityInfos(dateNow()).isAnySpecificity()) return "Service AMO Bénéficiaire";
  // Reached when none of the three kinds fits; uiGetPopupTitle then throws instead of returning a
  // title.
  throw new InvalidOperationException(
    "Le support ne contient ni données de mutuelle, ni données AMC, ni service AMO bénéficiaire.",
  );
}
