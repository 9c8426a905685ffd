import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";

/** Checks acts that only one kind of professional may prescribe. */
export abstract class PrescriberNgapIncompatibilityCheckerBase {
  /** Completes "prescrit par". */
  protected abstract readonly requiredPrescriber: string;

  constructor(readonly applicableForNgapNames: readonly string[]) {}

  protected abstract isPrescriberSpecialityIncompatible(code: SpecialityCode): boolean;

  /** Neither a missing prescriber nor that of a HAD or SSIAD structure's invoice is refused. */
  isPrescriberIncompatible(
    ngapName: string,
    prescriber: Prescriber | null | undefined,
    hadSsiadSecureType: boolean,
  ): boolean {
    if (hadSsiadSecureType || !prescriber || !this.applicableForNgapNames.includes(ngapName)) return false;
    return this.isPrescriberSpecialityIncompatible(prescriber.computeSpecialitCode());
  }

  buildPrescriberIncompatibilityMessageBoxInfo(ngapName: string): MessageBoxInfo {
    return new MessageBoxInfo(
      `L'acte <strong>${ngapName}</strong> doit être prescrit <strong>par ${this.requiredPrescriber}</strong>.\n\n` +
        "Vérifiez la <strong>spécialité</strong> et le <strong>n° de facturation</strong> du <strong>prescripteur</strong>.",
      `Prescripteur incompatible avec l'acte ${ngapName}`,
    );
  }
}
