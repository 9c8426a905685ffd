import { eClientOs } from "../../codes/runtime/eClientOs.js";
import { DreType } from "../../codes/transmission/DreType.js";
import { FseDreContentType } from "../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { emptyDate } from "../../foundation/dates/arithmetic.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import { buildBase64 } from "../../foundation/objects/Json.js";
import { dateTimeNow } from "../../foundation/objects/Values.js";
import { decodeBase64 } from "../../platform/base64.js";
import { engine } from "../../shared.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { Ged } from "../documents/Ged.js";
import { STSAssistanceContent } from "../groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../invoices/invoice/Invoice.js";
import type { FseDreLot } from "./FseDreLot.js";
import * as flowGroups from "./flowGroups.js";

type Text = string | null | undefined;

/** What a formatting gives. */
interface Formatted {
  state: FseDreState;
  os: eClientOs | null | undefined;
  crl: Text;
  b2: Text;
}

interface FlowValues extends Formatted {
  invoiceId: Text;
  content: FseDreContentType;
  dreType?: DreType | null;
}

/** The electronic care sheet (FSE) or complementary claim (DRE) of an invoice, on its way to the insurer. */
export class FseDre extends WithOperations(MedicalObject, flowGroups) {
  Status?: FseDreState;
  StatusDate?: Date;
  /** Of the workstation that secured the record. */
  CreatingOS?: eClientOs | null;
  /** The criterion by which records are put into one lot. */
  Crl?: string | null;
  /** The secured record (B2) or, while the securing is deferred, the invoice's groups as Base64. */
  BinaryDatas?: string | null;
  /** The groups that a DRE was formatted from, as Base64: its cancellation is made of them. */
  InputData?: string | null;
  InvoiceId?: string | null;
  ContentType?: FseDreContentType;
  DreType?: DreType;
  EnhancedFse?: boolean;
  Fse131?: boolean;

  // The insurer's answer.
  PayementDate: Date | null = emptyDate();
  PayementValue?: number | null;
  RejectionDate: Date | null = emptyDate();
  RejectionCode?: string | null;

  // The portable reader that the record went through.
  TlaId?: string | null;
  TlaLoadedDate?: Date | null;
  TlaLoadedStamping?: string | null;
  TlaCrl?: string | null;

  Lot?: FseDreLot | null;
  Invoice?: Invoice | null;
  DreChilds?: FseDre[] | null;
  /** What a cancellation DRE cancels. */
  DreInitial?: FseDre | null;
  Documents?: Ged[];

  static buildBaseFseOrDre(values: FlowValues): FseDre {
    const flow = new FseDre();
    flow.updateFseOrDre(values);
    return flow;
  }

  static buildFormatedFseOrDre(values: FlowValues): FseDre {
    return FseDre.buildBaseFseOrDre(values);
  }

  static buildFormatedCancelationDre(formatted: Formatted, initial: FseDre): FseDre {
    const cancellation = FseDre.buildBaseFseOrDre({
      ...formatted,
      invoiceId: initial.InvoiceId,
      content: FseDreContentType.DRE,
      dreType: DreType.Cancellation,
    });
    cancellation.DreInitial = initial;
    return cancellation;
  }

  static buildToFinalizeDegradedFseOrDre(
    b2: Text,
    invoiceId: Text,
    content: FseDreContentType,
    dreType?: DreType | null,
  ): FseDre {
    return FseDre.buildBaseFseOrDre({ ...deferred(b2), invoiceId, content, dreType });
  }

  static buildToFinalizeDegradedFseOrInitialDre(content: FseDreContentType, b2: Text, invoiceId: Text): FseDre {
    return FseDre.buildToFinalizeDegradedFseOrDre(b2, invoiceId, content, DreType.Initial);
  }

  static buildToFinalizeDegradedCancelationDre(b2: Text, initial: FseDre): FseDre {
    return FseDre.buildFormatedCancelationDre(deferred(b2), initial);
  }

  static serializeFsvGroups(groups: object): string {
    return buildBase64(groups);
  }

  /** Reads `InputData`. The `BinaryDatas` of a deferred record wraps its groups, and is no input for it. */
  static deserializeFsvGroups(text: string): STSAssistanceContent {
    return buildWithProperties(JSON.parse(decodeBase64(text)), STSAssistanceContent, false);
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Lot: new CtorMappingInfoObject(engine.FseDreLot),
      Invoice: new CtorMappingInfoObject(engine.Invoice),
      DreChilds: new CtorMappingInfoArray(FseDre),
      DreInitial: new CtorMappingInfoObject(FseDre),
      Documents: new CtorMappingInfoArray(Ged),
    };
  }

  isFse(): boolean {
    return this.ContentType === FseDreContentType.FSE;
  }

  isDre(): boolean {
    return this.ContentType === FseDreContentType.DRE;
  }

  updateFseOrDre({ state, os, crl, b2, invoiceId, content, dreType }: FlowValues): void {
    this.Status = state;
    this.StatusDate = dateTimeNow();
    this.CreatingOS = os;
    this.Crl = crl;
    this.BinaryDatas = b2;
    this.InvoiceId = invoiceId;
    this.ContentType = content;
    // An FSE has one too.
    this.DreType = dreType ?? DreType.Initial;
    this.EnhancedFse = false;
    this.Fse131 = false;
  }
}

/** The system and the criterion are only known once the record is secured. */
const deferred = (b2: Text): Formatted => ({
  state: FseDreState.ToFinalizeDegraded,
  os: eClientOs.Unknown,
  crl: null,
  b2,
});
