import { KindType } from "../../../codes/people/patients/KindType.js";
import type { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import type { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import type { eSubstituteInvoiceMode } from "../../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import type { eCodeRegion } from "../../../codes/transmission/eCodeRegion.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { BalSvHp } from "../accounts/BalSvHp.js";
import { Password } from "../accounts/Password.js";
import { WithInvoicingNumber } from "../WithInvoicingNumber.js";
import { HpExecute } from "./HpExecute.js";
import { HpSmartcard } from "./HpSmartcard.js";
import * as hpGroups from "./hpGroups.js";
import * as hpInvoicing from "./hpInvoicing.js";
import * as hpKinds from "./hpKinds.js";
import * as hpNames from "./hpNames.js";

/** A health professional of the practice: a titular or a health centre that invoices, a substitute, or a fictional one. */
export class Hp extends WithOperations(WithInvoicingNumber, hpNames, hpKinds, hpInvoicing, hpGroups) {
  static readonly HpSmartcardsPropertyName = "HpSmartcards";

  FirstName: string | null = "";
  /** Or the name of the health centre. */
  LastName: string | null = "";
  Address1: string | null = "";
  Address2: string | null = "";
  PhoneNumber: string | null = "";
  FaxNumber: string | null = "";
  CellNumber: string | null = "";
  Email: string | null = "";
  /** Ten characters and a key. */
  RppsNumber: string | null = "";
  // Only the server heeds these three.
  InvoicingDisabled = true;
  TeletransmissionDisabled = true;
  SecureInvoicingDisabled = true;
  SmartcardRead: boolean | null = false;
  /** Where scanned prescriptions go (SCOR); 0 until a region is chosen. */
  CodeRegion: eCodeRegion | 0 = 0;
  IsInactive = false;
  /** Member of an approved management association. */
  AgaMember = false;
  radioButtonBinding: { practiceMode: PracticeMode | string | null } = { practiceMode: null };
  BalSvHps: BalSvHp[] = [];
  // The pairs in which the professional is the holder, and those in which they execute. Null inside a rebuilt pair.
  HpExecuteHolders: HpExecute[] | null = [];
  HpExecutePhysicals: HpExecute[] | null = [];
  Passwords: Password[] = [];
  KindType: KindType = KindType.None;
  PracticeMode: PracticeMode | null = PracticeMode.None;
  ExecutePracticeMode: eExecutePracticeMode = eExecutePracticeMode.None;
  /** The card that was read, with the chosen practice situation. */
  HpSmartcard: HpSmartcard | null = null;

  Initials?: string | null;
  AgendaColor?: string | null;
  SpecialityCode?: SpecialityCode | null;
  ConventionalCode?: ConventionalCode | null;
  ZidCode?: number | null;
  ZikCode?: number | null;
  CabinetCode?: number | null;
  StructureIdentifier?: string | null;
  NationalIdentificationType?: NationalIdentificationType | null;
  NationalIdentificationNumber?: string | null;
  /** How the holder's invoices are secured when a substitute executed an act. */
  SubstituteInvoiceMode?: eSubstituteInvoiceMode | null;
  Signature?: unknown;
  // Of a health centre only.
  CsCategory?: string | null;
  CsLegalStatus?: string | null;
  CsMethodFixingPrices?: string | null;
  /** For the user account of a new substitute with a card. It must reach no log. */
  SubstituteWithCpsUserPassword?: string | null;
  dontHaveCps?: boolean;

  /** The server keeps the card in a list, and expects none where there is no card. */
  get HpSmartcards(): HpSmartcard[] | undefined {
    return this.HpSmartcard ? [this.HpSmartcard] : undefined;
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return name !== "HpSmartcard" && super._isPropertySerializable(name, bag);
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      [Hp.HpSmartcardsPropertyName]: new CtorMappingInfoObject(HpSmartcard, "HpSmartcard"),
      HpExecuteHolders: new CtorMappingInfoArray(HpExecute),
      HpExecutePhysicals: new CtorMappingInfoArray(HpExecute),
      BalSvHps: new CtorMappingInfoArray(BalSvHp),
      Passwords: new CtorMappingInfoArray(Password),
    };
  }
}
