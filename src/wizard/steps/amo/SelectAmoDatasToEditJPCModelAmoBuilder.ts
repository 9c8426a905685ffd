import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import * as IAmoCoverageDatasHelper from "../../../records/amo/support/IAmoCoverageDatasHelper.js";
import * as IBeneficiaryAmoServiceDatasHelper from "../../../records/amo/support/IBeneficiaryAmoServiceDatasHelper.js";
import * as IChildBirthDatasHelper from "../../../records/amo/support/IChildBirthDatasHelper.js";
import { globals } from "../../../shared.js";
import { clonePatientAmoSupport, separateAmoSupport } from "../../routing/amoSupportCloning.js";
import type { AmoSupportCallback } from "./AmoSupportBuilder.js";
import { AmoSupportBuilder } from "./AmoSupportBuilder.js";
import type { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";
import { isFromADRi, isOfFormerFund, sharesPatientSupport } from "./supportSources.js";

/** Builds a prescription's AMO support from what was entered on the AMO data screen. */
export class SelectAmoDatasToEditJPCModelAmoBuilder extends AmoSupportBuilder {
  constructor(readonly model: SelectAmoDatasToEditJPCModel) {
    super(model.prescription);
  }

  isSomethingEdited(): boolean {
    return this.model.isSomethingEdited();
  }

  isVitaleADRiDatasIgnored(): boolean {
    return this.model.isVitaleADRiDatasIgnored();
  }

  clearDatas(): void {
    if (!this.model.ChildBirthAtOtherDate) this.model.clearChildBirthRealDatas();
    if (!this.model.BeneficiaryAmoService) this.model.clearBeneficiaryAmoServiceDatas();
  }

  buildAmoSupportIfSomethingEdited(callback: AmoSupportCallback): void {
    const support = this.getEditableSupport();
    IChildBirthDatasHelper.apply(this.model, support);
    IBeneficiaryAmoServiceDatasHelper.apply(this.model, support);
    if (this.model.uiEditAmoCoverageDatas) this.applyCoverage(support);
    else this.removeExemptions(support);
    callback(true, support);
  }

  /** The local plan stays with the coverage text that names it. A web page also leaves what the patient's file holds. */
  private removeExemptions(support: AmoSupport): void {
    const kept = globals.KelmConfig.isInHtml ? this.prescription.Patient?.AmoSupport : null;
    for (const name of ["AldBeneficiary", "WarPensioner"] as const) {
      if (!kept?.[name]) setPropertyValue(support, name, false);
    }
  }

  /** Neither a record that others name nor the answer of the rights service takes a prescription's edits. */
  private getEditableSupport(): AmoSupport {
    const { prescription } = this;
    const own = prescription.AmoSupport;
    const isReplaced =
      sharesPatientSupport(prescription) ||
      isOfFormerFund(prescription, own) ||
      (isFromADRi(own) && prescription.Patient?.AmoSupport != null);
    if (own && !isReplaced) return separateAmoSupport(own);
    const support = clonePatientAmoSupport(prescription);
    // Free care is granted for the prescription itself.
    if (own?.SmgSupport) support.applySmgInfos(own);
    return support;
  }

  /** With a card, the fund and the coverage are the card's; only an exemption can be added. */
  private applyCoverage(support: AmoSupport): void {
    const edited = this.model.coverageModel.amoSupport;
    IAmoCoverageDatasHelper.applyMisc(edited, support);
    if (this.prescription.isVitaleSecureType()) return;
    IAmoCoverageDatasHelper.applyAmo(edited, support);
    // A stored fund travels by its identifier alone.
    support.AmoId = edited.Amo ? edited.Amo.Id : edited.AmoId;
  }
}
