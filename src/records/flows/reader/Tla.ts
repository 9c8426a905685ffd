import type { TlaFunctionalityType } from "../../../codes/cards/TlaFunctionalityType.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { lTrim } from "../../../foundation/texts/characters.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { SavableMedicalObject } from "../../core/SavableMedicalObject.js";
import type { SSVResourcesInputs } from "../../settings/machine/PssReader.js";
import * as comparison from "./comparison.js";
import * as fseHeader from "./fseHeader.js";
import * as presence from "./presence.js";
import * as professionals from "./professionals.js";

type Text = string | null | undefined;

/** Beyond it, loading ends with the SESAM-Vitale error F040. */
const loadableCount = 99;

/** A portable card reader (TLA), as the practice declared it. */
export class Tla extends WithOperations(SavableMedicalObject, comparison, presence, fseHeader, professionals) {
  static readonly emptySerialNumberErrorMessage =
    "Le numéro de série du Tla est manquant.\n\nVeuillez déconnecter le Tla et saisir son n° de série.";

  Name?: string | null;
  SerialNumber?: string | null;
  /** Starts the numbers of the FSE made on the reader, so no two readers of a practice share it. */
  FseHeader?: number | null;
  /** As last confirmed by the user. */
  SvCdcVersion?: string | null;
  FunctionalityType?: TlaFunctionalityType | null;
  /** Where the last presence check found the reader. */
  resource: SSVResourcesInputs | null = null;

  /** Readers pad their serial numbers with zeros and blanks. */
  static formatSerialNumber(serialNumber: Text): string | null {
    return serialNumber == null ? null : lTrim(serialNumber.trim(), "0");
  }

  static isSameSerialNumber(first: Text, second: Text): boolean {
    return first != null && Tla.formatSerialNumber(first) === Tla.formatSerialNumber(second);
  }

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), Name: text, SerialNumber: text };
  }

  override getFilterValue(): Text {
    return this.Name;
  }

  getLoadableFseCapacityCount(): number {
    return loadableCount;
  }

  getLoadableDreCapacityCount(): number {
    return loadableCount;
  }

  getFormattedFseHeader(): string {
    return String(this.FseHeader ?? 0).padStart(3, "0");
  }

  isSameSerialNumber(serialNumber: Text): boolean {
    return Tla.isSameSerialNumber(this.SerialNumber, serialNumber);
  }

  getFormattedSerialNumber(): string | null {
    return Tla.formatSerialNumber(this.SerialNumber);
  }

  uiGetFormattedSerialNumber(): string | null {
    return this.getFormattedSerialNumber();
  }

  buildMessageBoxInfo(message: string, title: string): MessageBoxInfo {
    return new MessageBoxInfo(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Information);
  }
}
