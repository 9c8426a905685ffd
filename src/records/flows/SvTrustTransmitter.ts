/*
 * Maps a received transmitter and prepares two display values. The text is computed while mapping
 * is finalized, from the summaries that came with the object. The list of professionals stays
 * undefined until a caller passes candidates to buildHps, which picks them through the mapped
 * links.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import type { Hp } from "../people/professionals/Hp.js";
import { SvTrustTransmitterBase } from "./SvTrustTransmitterBase.js";
import { SvTrustTransmitterHp } from "./SvTrustTransmitterHp.js";

interface HpInfo {
  LastName: string | null;
  FirstName: string | null;
  InvoicingNumber: string | null;
}

const describe = ({ LastName, FirstName, InvoicingNumber }: HpInfo) =>
  `${LastName ?? ""} ${toProperCase(FirstName)} (${Strings.formattedInvoicingNumber(InvoicingNumber ?? "")})`;

/** A trusted transmitter with the professionals of the practice that it serves. */
export class SvTrustTransmitter extends SvTrustTransmitterBase {
  SvTrustTransmitterHps?: SvTrustTransmitterHp[];
  HpInfos?: HpInfo[] | null;

  // For the screens.
  uiAdmin = false;
  hpDescription?: string;
  hps?: ObservableArray<Hp>;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), SvTrustTransmitterHps: new CtorMappingInfoArray(SvTrustTransmitterHp) };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // An empty array joins to an empty text, which gives "Aucun". With null or no array, the
    // description stays undefined.
    if (Array.isArray(this.HpInfos)) this.hpDescription = this.HpInfos.map(describe).join(", ") || "Aucun";
  }

  /** Keeps the linked professionals among those given. */
  buildHps(hps: readonly Hp[]): void {
    // Without links the set is empty, and so is the resulting list.
    const linkedIds = new Set(this.SvTrustTransmitterHps?.map(({ HpId }) => HpId));
    this.hps = new ObservableArray(hps.filter(({ Id }) => linkedIds.has(Id)));
  }
}
