/*
 * Turns the three work-accident blocks of Vitale data into the entries a user can choose from, and
 * into the group and blocks used to pass them on. Subclasses supply the data source, and the flat
 * fields hold the blocks; getWorkAccidentData bundles them, and getBlocs and toVitaleAts build on
 * that bundle. Entries are made anew on each call, so the century of an accident date follows the
 * current date at that moment.
 */
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { eVitaleDataSourceHelper } from "../../../codes/cards/eVitaleDataSource.js";
import { SelectVitalWorkAccident } from "../../../codes/cards/SelectVitalWorkAccident.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { isInteger, toInteger } from "../../../foundation/texts/conversions.js";
import { Group103 } from "../../groups/vitale/Group103.js";
import { Group103AtBloc } from "../../groups/vitale/Group103AtBloc.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";
import type { VitaleGeneric } from "../insured/VitaleGeneric.js";
import { VitaleAt } from "./VitaleAt.js";
import { WorkAccidentData } from "./WorkAccidentData.js";

/**
 * Identifiers are padded to this length with leading zeros, so that the six digits of the date can
 * be cut out at fixed positions.
 */
export const workAccidentIdentifierLength = 9;

/** The organisation that manages the insured's work accidents by default, and up to two declared accidents (1, 2). */
export abstract class VitaleWorkAccident extends VitaleItemBase {
  AmoCode: string | null = null;
  BgdhCode: string | null = null;
  Identifier: string | null = null;
  AmoCode1: string | null = null;
  BgdhCode1: string | null = null;
  Identifier1: string | null = null;
  AmoCode2: string | null = null;
  BgdhCode2: string | null = null;
  Identifier2: string | null = null;
  // Only the rights service gives these, and the server doesn't store them.
  ADRiRightsSupportCode?: string | null;
  ADRiRightsSupportCode1?: string | null;
  ADRiRightsSupportCode2?: string | null;

  /**
   * The support codes are left out of the comparison: records that differ in nothing else count as
   * the same.
   */
  isSameVitaleDatas(other: VitaleWorkAccident): boolean {
    return hasSameFields(this, other, [
      "AmoCode",
      "BgdhCode",
      "Identifier",
      "AmoCode1",
      "BgdhCode1",
      "Identifier1",
      "AmoCode2",
      "BgdhCode2",
      "Identifier2",
    ]);
  }

  /**
   * Callers take the blocks by position, so the order manager, accident 1, accident 2 must stay. A
   * support code that is undefined becomes null here.
   */
  getWorkAccidentData(): [manager: WorkAccidentData, at1: WorkAccidentData, at2: WorkAccidentData] {
    return [
      new WorkAccidentData(this.AmoCode, this.BgdhCode, this.Identifier, this.ADRiRightsSupportCode),
      new WorkAccidentData(this.AmoCode1, this.BgdhCode1, this.Identifier1, this.ADRiRightsSupportCode1),
      new WorkAccidentData(this.AmoCode2, this.BgdhCode2, this.Identifier2, this.ADRiRightsSupportCode2),
    ];
  }

  getBlocs(): Group103AtBloc[] {
    return this.getWorkAccidentData().map(
      (data) => new Group103AtBloc(data.AmoCode, data.BgdhCode, data.Identifier, data.ADRiRightsSupportCode),
    );
  }

  /** The most precise first, since the first entry that matches an entered accident is taken. */
  toVitaleAts(vitale?: Pick<VitaleGeneric, "getAmoCode" | "ADRiRightsSupportCode"> | null): VitaleAt[] {
    const { At1, At2, OrgGst, OrgAff } = SelectVitalWorkAccident;
    const [manager, at1, at2] = this.getWorkAccidentData();
    const label = `AT ${eVitaleDataSourceHelper.toVitaleDataSourceFromText(this.getVitaleDataSource())}`;
    // A managing organisation has no date or number and matches any accident of its fund, so it
    // must follow the two accidents. The insured's own fund comes last, and is left out when no
    // insured is passed.
    const entries = [
      toAccidentEntry(At1, label, at1),
      toAccidentEntry(At2, label, at2),
      toEntry(OrgGst, "Organisme (caisse) gestionnaire de l'AT", manager),
      vitale &&
        new VitaleAt(OrgAff, "Organisme (caisse) d'affiliation", vitale.getAmoCode(), vitale.ADRiRightsSupportCode),
    ];
    return entries.filter((entry) => entry != null);
  }

  /**
   * The support codes aren't written to the group, so they don't survive a round trip through it.
   */
  toGroup103(): Group103 {
    const group = new Group103();
    group.P01 = this.AmoCode;
    group.P02 = this.BgdhCode;
    group.P03 = this.Identifier;
    group.P04 = this.AmoCode1;
    group.P05 = this.BgdhCode1;
    group.P06 = this.Identifier1;
    group.P07 = this.AmoCode2;
    group.P08 = this.BgdhCode2;
    group.P09 = this.Identifier2;
    return group;
  }
}

/** Cards fill an unused block with zeros or blanks. */
function toEntry(id: SelectVitalWorkAccident, label: string, data: WorkAccidentData): VitaleAt | null {
  const { AmoCode, ADRiRightsSupportCode } = data;
  return AmoCode && toInteger(AmoCode) !== 0 ? new VitaleAt(id, label, AmoCode, ADRiRightsSupportCode) : null;
}

/** The general regime numbers its accidents, the date first; the others end the identifier with the date. */
function toAccidentEntry(id: SelectVitalWorkAccident, label: string, data: WorkAccidentData): VitaleAt | null {
  const entry = toEntry(id, label, data);
  if (!entry) return null;
  // "90315123" becomes "090315123", which reads as 2009-03-15. A missing identifier becomes nine
  // zeros, which give no date.
  const identifier = (data.Identifier ?? "").padStart(workAccidentIdentifierLength, "0");
  const isGeneralRegime = entry.AmoCode.startsWith(RegimeCode.General);
  entry.Date = readAccidentDate(isGeneralRegime ? identifier.slice(0, 6) : identifier.slice(3, 9));
  // In the general regime a missing identifier still yields the number "000000000" rather than
  // null, so such an entry matches only an accident entered with that number.
  entry.Number = isGeneralRegime ? identifier : null;
  return entry;
}

/** Reads "yyMMdd". No accident lies in the future, which tells its century. */
function readAccidentDate(digits: string): Date | null {
  // Letters or zeros in place of a date give null, and an entry without a date accepts any entered
  // one.
  if (!isInteger(digits) || toInteger(digits) === 0) return null;
  const read = (start: number) => toInteger(digits.slice(start, start + 2));
  const dateIn = (century: number) => new Date(century + read(0), read(2) - 1, read(4));
  // Today itself stays in the 2000s, since only a later date moves back a century.
  return dateIn(2000) > dateNow() ? dateIn(1900) : dateIn(2000);
}
