import type { eSvMessageOutState } from "../../codes/transmission/eSvMessageOutState.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An e-mail with files of lots, sent from one of the practice's SESAM-Vitale mailboxes. */
export class SvMessageOut extends MedicalObject {
  LastSvSessionId?: string | null;
  BalSvId?: string | null;
  LotFileCount?: number;
  FromEmail?: string;
  RecipientEmail?: string;
  Subject?: string;
  ContentDescription?: string;
  ContentType?: string;
  Status?: eSvMessageOutState;
  StatusDate?: Date;
  History?: string | null;

  // Where the recipient is a concentrator (OCT).
  OctRecipient?: boolean;
  OctFlowSeparation?: boolean;
  /** Enriched FSE. */
  OctExtendedMode?: boolean;
  OctUniqueFile?: boolean;

  // Plain data, as they were received.
  BalSv?: object | null;
  LotFile?: object[] | null;
  SvAnrs?: object[] | null;
  SvSession?: object | null;
  SvMessageService?: object[] | null;
}
