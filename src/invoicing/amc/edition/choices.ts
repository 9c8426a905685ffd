/*
 * Keeps the page's choices (kind, AME, ACS or CMU type, CMU issuer) and the support's two codes,
 * CmuOrAmeType and ManagementType, in step. initUiProperties derives the choices from the codes;
 * afterwards listenChange routes each changed choice to its handler, which clears the competing
 * choices and writes the codes. Those writes raise changes in turn, which redraw the dependent
 * members. Handlers ignore null and None, so clearing a choice doesn't start another round. The
 * kind has to be set first, then the type, then the issuer, because each handler clears what comes
 * after it.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { addChangeListener } from "../../../platform/changes.js";
import { globals } from "../../../shared.js";
import { AcsType, AcsTypeHelper } from "../kinds/AcsType.js";
import { AmeType, AmeTypeHelper } from "../kinds/AmeType.js";
import { CmuIssuer, CmuIssuerHelper } from "../kinds/CmuIssuer.js";
import { CmuType, CmuTypeHelper } from "../kinds/CmuType.js";
import { ComplementaryType, ComplementaryTypeHelper } from "../kinds/ComplementaryType.js";
import type { EditAmcSupportModelBase as Model } from "./EditAmcSupportModelBase.js";

/** Derives the choices from the support's codes, silently. */
export function initUiProperties(this: Model): void {
  // The constructor calls this before listenChange, so no handler is attached yet that could reset
  // the codes being read.
  const { CmuOrAmeType: scheme, ManagementType } = this.amcSupport;
  const kind = ComplementaryTypeHelper.determine(scheme);
  this.uiComplementaryType = kind;
  // Choices that belong to another kind become null, which the handlers treat like None.
  this.uiAcsType = kind === ComplementaryType.ACS ? AcsTypeHelper.determine(scheme) : null;
  this.uiAmeType = kind === ComplementaryType.AME ? AmeTypeHelper.determine(scheme) : null;
  this.uiCmuType = kind === ComplementaryType.CMU ? CmuTypeHelper.determine(scheme) : null;
  const issuer = CmuIssuerHelper.determine(ManagementType);
  // The issuer is read from ManagementType alone, whatever the kind; None is stored as null.
  this.uiCmuIssuer = issuer === CmuIssuer.None ? null : issuer;
}

/** The computed members that a page draws again after a change, by the member that changed. */
const dependentMembers: Readonly<Record<string, readonly (keyof Model)[]>> = {
  CmuOrAmeType: ["uiDreAddressVisible", "uiEffectiveGuarantiVisible", "uiIsCOVisible", "uiIsMTVisible"],
  ManagementType: [
    "uiIsGSVisible",
    "uiIsGUVisible",
    "uiDreAddressVisible",
    "uiEffectiveGuarantiVisible",
    "uiIsCOVisible",
  ],
  uiComplementaryType: [
    "uiIsAmeComplementary",
    "uiIsAmeTypeVisible",
    "uiIsAcsComplementary",
    "uiIsCmuComplementary",
    "uiIsCOVisible",
  ],
};

const handlers: Readonly<Record<string, (this: Model) => void>> = {
  uiComplementaryType: onComplementaryTypeChanged,
  uiAmeType: onAmeTypeChange,
  uiAcsType: onAcsTypeChange,
  uiCmuType: onCmuTypeChange,
  uiCmuIssuer: onCmuIssuerChange,
};

/** A phone's host writes the codes themselves, which a handler would reset. */
export function listenChange(this: Model): void {
  if (globals.KelmConfig.isInHtml) {
    addChangeListener(this.amcSupport, ({ field }) => {
      const { ManagementType, CmuOrAmeType: scheme } = this.amcSupport;
      // A switch to separate management leaves the scheme alone, so setScheme doesn't run and the
      // number has to be checked here.
      if (field === "ManagementType" && ManagementType === AmcManagementType.Separate) dropOtherNumber(this, scheme);
      redraw(this, field);
    });
    // Fields without a handler are ignored.
    addChangeListener(this, ({ field }) => handlers[field]?.call(this));
  }
  // Attached on a phone too, unlike the two listeners above. The prefix turns a change inside the
  // guaranties into one of this model.
  addChangeListener(this.effectiveGuarantiesModel, ({ field }) =>
    this.notifyChange(`effectiveGuarantiesModel.${field}`),
  );
}

/** A page's choices follow a CMU that an answer has set. That of the kind clears both codes, which the others restore. */
export function followScheme(this: Model): void {
  // Both codes are copied before the first set, whose handler clears them. Take CmuC in separate
  // management: the kind resets them to Unknown and None, the type writes CmuC back, and the
  // issuer, coming last, restores Separate.
  const { CmuOrAmeType: scheme, ManagementType } = this.amcSupport;
  if (!globals.KelmConfig.isInHtml || ComplementaryTypeHelper.determine(scheme) !== ComplementaryType.CMU) return;
  const type = CmuTypeHelper.determine(scheme);
  // With the type already shown there is nothing to follow, and the codes keep their values.
  if (type === this.uiCmuType) return;
  this.set("uiComplementaryType", ComplementaryType.CMU);
  this.set("uiCmuType", type);
  this.set("uiCmuIssuer", CmuIssuerHelper.determine(ManagementType));
}

/** Clears the named choices; without arguments, all of them and both codes. */
export function resetUi(this: Model, ...flags: [] | [ame: boolean, acs: boolean, cmu: boolean, mt: boolean]): void {
  // The codes are cleared before the choices. The flags then fall back to their defaults, where mt
  // is false because the management has just been reset.
  if (!flags.length) {
    setScheme(this, CmuOrAmeType.Unknown);
    setManagement(this, AmcManagementType.None);
  }
  const [ame = true, acs = true, cmu = true, mt = false] = flags;
  if (ame) this.set("uiAmeType", AmeType.None);
  if (acs) this.set("uiAcsType", AcsType.None);
  if (cmu) {
    this.set("uiCmuType", CmuType.None);
    this.set("uiCmuIssuer", CmuIssuer.None);
  }
  if (mt) setManagement(this, AmcManagementType.None);
}

export function onComplementaryTypeChanged(this: Model): void {
  // Has to precede the writes below, as it would wipe them.
  this.resetUi();
  redraw(this, "uiComplementaryType");
  // A mutual has no further type to choose, so its scheme is final here. For ACS and CMU it stays
  // Unknown until a type is picked.
  if (this.uiComplementaryType === ComplementaryType.Mutual) setScheme(this, CmuOrAmeType.None);
  if (this.uiComplementaryType !== ComplementaryType.AME) return;
  // An AME always goes to the mandatory insurer, under its reserved number.
  setManagement(this, AmcManagementType.Single);
  setPropertyValue(this.amcSupport, "uiMutnum", Mutnum.Ame);
  // On a page this change runs onAmeTypeChange, which writes AmeB. The reserved number set above
  // survives, since it belongs to the same kind.
  this.set("uiAmeType", AmeType.BaseOrTotal);
}

export function onAmeTypeChange(this: Model): void {
  if (this.uiAmeType == null || this.uiAmeType === AmeType.None) return;
  // Keeps the AME choice itself and clears the ACS and CMU ones; the flags stand for ame, acs, cmu
  // and mt.
  this.resetUi(false, true, true, false);
  setManagement(this, AmcManagementType.Single);
  setScheme(this, schemeOfAme(this.uiAmeType));
}

export function onAcsTypeChange(this: Model): void {
  if (this.uiAcsType == null || this.uiAcsType === AcsType.None) return;
  // Also clears the management, so it has to be chosen again after each change of contract.
  this.resetUi(true, false, true, true);
  setScheme(this, schemeOfAcs(this.uiAcsType));
}

export function onCmuTypeChange(this: Model): void {
  if (this.uiCmuType == null || this.uiCmuType === CmuType.None) return;
  // The CMU flag is false to spare the type just chosen. The issuer is therefore cleared
  // separately on the next line, in step with the management that mt resets.
  this.resetUi(true, true, false, true);
  this.set("uiCmuIssuer", CmuIssuer.None);
  setScheme(this, schemeOfCmu(this.uiCmuType));
}

export function onCmuIssuerChange(this: Model): void {
  if (this.uiCmuIssuer == null || this.uiCmuIssuer === CmuIssuer.None) return;
  // Leaves the CMU type and its scheme in place; only the management changes. AmoIssued gives
  // Single, ComplementaryIssued gives Separate.
  this.resetUi(true, true, false, false);
  setManagement(this, managementOf(this.uiCmuIssuer));
}

function redraw(model: Model, changed: string): void {
  // The members are methods, so they are announced with parentheses, as in "uiIsCOVisible()". A
  // field missing from the table redraws nothing.
  for (const member of dependentMembers[changed] ?? []) model.notifyChange(`${String(member)}()`);
}

function setScheme(model: Model, scheme: CmuOrAmeType): void {
  setPropertyValue(model.amcSupport, "CmuOrAmeType", scheme);
  // Each scheme written here is followed by this check, so a number reserved for the previous
  // scheme doesn't stay behind.
  dropOtherNumber(model, scheme);
}

function dropOtherNumber(model: Model, scheme: CmuOrAmeType): void {
  if (isNumberOfOtherScheme(model, scheme)) setPropertyValue(model.amcSupport, "uiMutnum", "");
}

/** Such a reserved number would be refused, also in separate management, whose form doesn't show it. */
function isNumberOfOtherScheme({ amcSupport, uiComplementaryType: kind }: Model, scheme: CmuOrAmeType): boolean {
  // A number that isn't reserved, or is reserved for exactly this scheme, is kept.
  const reservedFor = Mutnum.toCmuOrAmeType(amcSupport.getOriginalMutnum(), false);
  if (reservedFor === CmuOrAmeType.None || reservedFor === scheme) return false;
  // One number stands for both kinds of AME, and the scheme may still have to be chosen.
  const isOpen = scheme === CmuOrAmeType.Unknown || CmuOrAmeTypeHelper.isAme(scheme);
  // With a definite scheme other than an AME, a number reserved for another one goes. With an AME
  // or Unknown, only the kind counts: the AME number stays while the kind is AME, but goes when
  // the user switches to a mutual, because uiComplementaryType has already changed when resetUi
  // writes Unknown.
  return !isOpen || ComplementaryTypeHelper.determine(reservedFor) !== kind;
}

const setManagement = (model: Model, management: AmcManagementType) =>
  setPropertyValue(model.amcSupport, "ManagementType", management);

/**
 * None has no entry in this table or the three below; the handlers return before looking it up.
 */
const schemeOfAme = chooseBy<AmeType, CmuOrAmeType>("kelm.amc.AmeType", {
  [AmeType.BaseOrTotal]: CmuOrAmeType.AmeB,
  [AmeType.Complementary]: CmuOrAmeType.AmeC,
});

const schemeOfAcs = chooseBy<AcsType, CmuOrAmeType>("kelm.amc.AcsType", {
  [AcsType.ContractA]: CmuOrAmeType.AcsTpiA,
  [AcsType.ContractB]: CmuOrAmeType.AcsTpiB,
  [AcsType.ContractC]: CmuOrAmeType.AcsTpiC,
});

const schemeOfCmu = chooseBy<CmuType, CmuOrAmeType>("kelm.amc.CmuType", {
  [CmuType.CmuC]: CmuOrAmeType.CmuC,
  [CmuType.CmuOutgoing]: CmuOrAmeType.CmuOutgoing,
});

const managementOf = chooseBy<CmuIssuer, AmcManagementType>("kelm.amc.CmuIssuer", {
  [CmuIssuer.AmoIssued]: AmcManagementType.Single,
  [CmuIssuer.ComplementaryIssued]: AmcManagementType.Separate,
});
