import { singleOrDefault } from "../../foundation/lists/elements.js";
import { globals } from "../../shared.js";
import { MedicalObject } from "./MedicalObject.js";

/** A record that saves itself again until the server holds what it holds. */
export abstract class SyncObject extends MedicalObject {
  /** A save is on its way. */
  __isSync = false;

  /** Controller and action of the save. */
  protected abstract _getSyncUrl(): string;

  /** 0 when the server's copy is up to date. The copy is plain data, or null once the server no longer has it. */
  protected abstract _compareTo(echo: Partial<this> | null): number;

  /** What changes during a save leaves with the next one, which the server's outdated answer starts. */
  sync(): void {
    if (this.__isSync) return;
    this.__isSync = true;
    const request = { url: this._getSyncUrl(), params: { _toSaves: [this] } };
    globals.KelmTools.Ajax.saveItem(request, (result) => {
      this.__isSync = false;
      globals.tracer.log("Planning saved");
      // Replies hold a single record where the list is meant.
      const echoes = [result.Item].flat() as (Partial<this> | null)[];
      if (result.isSuccess() && !echoes.every((echo) => echo?.TimeStampDatas)) result.refuse();
      if (!result.isSuccess()) result.showMessage();
      else if (!this.takeEcho(singleOrDefault(echoes, null))) this.sync();
    });
  }

  /** Takes the identity that the server gave, and tells whether its copy was up to date. */
  private takeEcho(echo: Partial<this> | null): boolean {
    const isUpToDate = this._compareTo(echo) === 0;
    this.Id = echo?.Id ?? null;
    this.TimeStampDatas = echo?.TimeStampDatas ?? null;
    return isUpToDate;
  }
}
