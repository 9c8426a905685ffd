import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";
import { buildBase64 } from "../../foundation/objects/Json.js";
import { decodeBase64 } from "../../platform/base64.js";
import { globals } from "../../shared.js";
import { MedicalObject } from "./MedicalObject.js";

/** Keeps any value on the server, which stores its Base64 text without reading it. */
export class Cache extends MedicalObject {
  override $$buildNewOnClient = true;

  constructor(public Value: unknown = null) {
    super();
  }

  /** The server keeps every kind of cache in one place. The callback receives the failure's message box. */
  static delete(cache: Cache, callback: (failure: MessageBoxInfo | null, success: boolean) => void): void {
    const request = { url: "Cache/DeleteItem", params: { id: cache.Id }, waitPopupMessage: "Suppression..." };
    globals.KelmTools.Ajax.deleteItem(request, (result) => {
      const success = result.isSuccess();
      callback(success ? null : result.toMessageBoxInfo(), success);
    });
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (name === "Value") bag.value = buildBase64(bag.value);
    return super._isPropertySerializable(name, bag);
  }

  /** Only what the server sent is encoded: the text of a cache that is copied is the value itself. */
  override finalizeCtorMappings(source?: object): void {
    super.finalizeCtorMappings();
    if (source instanceof Cache && typeof source.Value === "string") this.Value = source.Value;
    else if (typeof this.Value === "string") this.Value = this.Value ? JSON.parse(decodeBase64(this.Value)) : null;
  }
}
