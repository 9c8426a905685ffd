import type { FlowMessageType } from "../../codes/transmission/FlowMessageType.js";
import { emptyDate } from "../../foundation/dates/arithmetic.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { FseDre } from "./FseDre.js";

/** FSE, or DRE, that are transmitted together. */
export class FseDreLot extends MedicalObject {
  CreationDate: Date | null = emptyDate();
  StatusDate: Date | null = emptyDate();
  ReceiptDate: Date | null = emptyDate();
  ReceiptCode?: string | null;
  ReceiptMessage?: string | null;
  Number?: string | null;
  /** The approval number of the software that made the lot. */
  AgreementNumber?: string | null;
  /** The criterion by which lots are put into one file. */
  Crf?: string | null;
  TransmitterNumber?: string | null;
  RecipientOrganizationName?: string | null;
  FlowType?: FlowMessageType | null;
  SmtpSubjectHeader?: string | null;
  BinaryDatas?: string | null;
  FseDres?: FseDre[] | null;

  // Of a lot of FSE.
  Syntax?: string | null;
  LotTransmitterType?: number | null;
  RecipientNumber?: string | null;

  // Of a lot of DRE.
  AmcNumber?: string | null;
  AmcLeftEmailAdress?: string | null;
  AmcRightEmailAdress?: string | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), FseDres: new CtorMappingInfoArray(FseDre) };
  }

  /** A lot never mixes the two, so its first record tells. */
  isDreLot(): boolean {
    const first = this.FseDres?.[0];
    if (!first) throw new Exception("Il n'y a pas de factures dans le lot");
    return first.isDre();
  }
}
