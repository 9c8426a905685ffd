/*
 * Describes a stored document and shows it, from an address built on its identifier or from a
 * source that the caller supplies. The format decides the way: images go into an img element of a
 * modal window, and a Pdf goes through openHtmlWindow. Sources are handed to showModalWindow as
 * attribute values, so no markup is put together here.
 */
import { eDocFormat } from "../../codes/transmission/eDocFormat.js";
import { eSendState } from "../../codes/transmission/eSendState.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { eLogEventType } from "../../foundation/environment/eLogEventType.js";
import { openHtmlWindow } from "../../foundation/environment/openHtmlWindow.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { showModalWindow } from "../../platform/showModalWindow.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { Prescription } from "../prescriptions/prescription/Prescription.js";

/**
 * Formats that an img element is used for; one that is neither here nor Pdf makes showInPopup
 * throw.
 */
const isImage = isOneOf(eDocFormat.BNImage, eDocFormat.ColorImage, eDocFormat.Bmp, eDocFormat.Tiff);

const documentWindow = { title: "Document", width: 900, height: 500 };

/** A document in the server's store, such as a scanned prescription. */
export class Ged extends MedicalObject {
  static readonly URLBASE_GEDTODOWNLOAD = "Ged/DownloadFile";
  /**
   * The text spells a call to the method uiGalleryUrl below, so a rename has to change both.
   */
  static readonly properties = { UI_GALLERY_URL_FN: "uiGalleryUrl()" } as const;

  /** The server only takes the content of a new document. */
  IsNew = false;
  Prescription?: Prescription | null;
  SendState?: eSendState | null;

  /** The time keeps the browser from showing a former scan out of its cache. */
  static getUrlForPreview(id: string | null, isMiniature = false): string {
    // Two calls for the same document differ in _ts once the clock has moved on by a millisecond,
    // which makes them different addresses to the browser.
    return `${Ged.URLBASE_GEDTODOWNLOAD}?_gedId=${id}&_miniature=${isMiniature}&_ts=${Date.now()}`;
  }

  static showInPopup(id: string, format: eDocFormat): void {
    if (isImage(format)) Ged.showInPopupFromBase64(`${Ged.URLBASE_GEDTODOWNLOAD}?_gedId=${id}`);
    else if (format === eDocFormat.Pdf)
      openHtmlWindow(Ged.URLBASE_GEDTODOWNLOAD, { _gedId: id }, eLogEventType.ShowGed);
    else throw new InvalidEnumException("KelmEnums.eDocFormat", format);
  }

  /** The rotation is in degrees. */
  static showInPopupFromBase64(source: string, rotation?: number | null): void {
    // Number keeps other text out of the style: 90 gives "transform: rotate(90deg)", while 0, null
    // and undefined leave the style empty.
    const style = rotation ? `transform: rotate(${Number(rotation)}deg)` : "";
    showModalWindow(documentWindow, "img", { src: source, width: "868", style });
  }

  static showInPopupPdfFromBase64(source: string): void {
    showModalWindow(documentWindow, "embed", { src: source, type: "application/pdf", width: "100%", height: "100%" });
  }

  override ctorMappings(received: object): CtorMappings {
    // The inherited mappings are spread first, so this adds the one for Prescription and keeps the
    // others.
    return { ...super.ctorMappings(received), Prescription: new CtorMappingInfoObject(Prescription) };
  }

  uiGalleryUrl(isMiniature = false): string {
    return Ged.getUrlForPreview(this.Id, isMiniature);
  }

  /** Whether the health insurance has received it. */
  isAcquitted(): boolean {
    return this.SendState === eSendState.ReceivedAM;
  }
}
