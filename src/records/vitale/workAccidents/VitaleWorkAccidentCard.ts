/*
 * Fills the work-accident fields from a card's group 103 and names the card as their source, which
 * the labels of the accident entries show.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Group103 } from "../../groups/vitale/Group103.js";
import { VitaleWorkAccident, workAccidentIdentifierLength } from "./VitaleWorkAccident.js";

export class VitaleWorkAccidentCard extends VitaleWorkAccident {
  /**
   * The group is not read for support codes, so on a card they start as null instead of undefined.
   */
  override ADRiRightsSupportCode: string | null = null;
  override ADRiRightsSupportCode1: string | null = null;
  override ADRiRightsSupportCode2: string | null = null;

  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group103): void {
    this.AmoCode = group.P01 ?? null;
    this.BgdhCode = group.P02 ?? null;
    // An empty identifier stays empty instead of turning into zeros, so toGroup103 writes it back
    // as read.
    this.Identifier = readIdentifier(group.P03);
    this.AmoCode1 = group.P04 ?? null;
    this.BgdhCode1 = group.P05 ?? null;
    this.Identifier1 = readIdentifier(group.P06);
    this.AmoCode2 = group.P07 ?? null;
    this.BgdhCode2 = group.P08 ?? null;
    this.Identifier2 = readIdentifier(group.P09);
  }
}

/** Readers drop the leading zeros of an identifier. */
const readIdentifier = (field: string | null | undefined): string | null =>
  field ? field.padStart(workAccidentIdentifierLength, "0") : (field ?? null);
