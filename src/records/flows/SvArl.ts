import { MedicalObject } from "../core/MedicalObject.js";

/** The insurer's receipt of a lot (ARL). */
export class SvArl extends MedicalObject {
  SvFileInId?: string | null;
  LotId?: string | null;
  HpId?: string | null;
  /** A lot that was sent answers to it. */
  Matched?: boolean;
  NoemieStandardCode?: number;
  ArlReference?: string;
  ArlDate?: Date;
  TransmitterNumberType?: number;
  TransmitterNumber?: string;
  RecipientNumber?: string;
  LotNumber?: string;
  LotCreationDate?: Date;
  ProcessingCode?: string;
  ProcessingText?: string;

  // Plain data, as they were received.
  Hp?: object | null;
  SvFileIn?: object | null;
}
