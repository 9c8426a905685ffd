/*
 * Turns one invoice line into its 16X0 group and attaches the complement groups to it. The class
 * of the group follows the kind of allowance, then the group is loaded from the line, and only
 * afterwards are the complements built, because several of them are given the group itself. The
 * identity of the person who gave the care takes the most work: it is written only when it differs
 * from what the invoice already says, and its terms may be borrowed from the holder.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { PracticeMode, PracticeModeHelper } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { ZidCode } from "../../../codes/people/professionals/ZidCode.js";
import { splitInvoicingNumber } from "../../../foundation/identifiers/splitInvoicingNumber.js";
import { splitRppsNumber } from "../../../foundation/identifiers/splitRppsNumber.js";
import { required } from "../../../foundation/objects/required.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import type { Group16X0 } from "../../groups/items/Group16X0.js";
import { Group1610 } from "../../groups/items/Group1610.js";
import { Group1620 } from "../../groups/items/Group1620.js";
import { Group1630 } from "../../groups/items/Group1630.js";
import { Group1820 } from "../../groups/items/Group1820.js";
import { Group1870 } from "../../groups/items/Group1870.js";
import { Group2020 } from "../../groups/items/Group2020.js";
import type { Hp } from "../../people/professionals/Hp.js";
import type { Invoice } from "../invoice/Invoice.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import { filled, loaded, putGroup } from "./assembling.js";
import { toGroup1840, toGroup2000, toGroup2010, toGroup2030 } from "./complements.js";

/** The line's group with its complements. For the STS, an AMC amount of 0 is left empty. */
export function toGroup16X0(this: InvoiceItem, invoice: Invoice, forStsCall: boolean): Group16X0 {
  const group = newGroupFor(this);
  group.loadFromDB(this, invoice, forStsCall);
  // G1820 goes with the disease risk alone; for another risk null is put in its place.
  putGroup(group, "G1820", invoice.RiskType === RiskType.Disease ? loaded(Group1820, this) : null);
  putGroup(group, "G1870", this.toGroup1870(invoice, group));
  putGroup(group, "G2000", toGroup2000(this, group));
  putGroup(group, "G2010", toGroup2010(this, group));
  group.G2020 = loaded(Group2020, this);
  putGroup(group, "G3710", this.amcFormula?.toGroup3710(this.LineNumber));
  // The travel groups 1620 and 1630 skip these two complements, which are built for acts in a 1610
  // group only.
  if (group instanceof Group1610) {
    putGroup(group, "G1840", toGroup1840(this, group));
    putGroup(group, "G2030", toGroup2030(this, group));
  }
  return group;
}

function newGroupFor(line: InvoiceItem): Group16X0 {
  // The flat allowance is tested first, so a line that answered yes to both questions would become
  // a 1620.
  if (line.isFlatTravelAllowance()) return new Group1620();
  return line.isKilometerAllowance() ? new Group1630() : new Group1610();
}

/** Who gave the care, where it is neither the holder nor a substitute who signs with their own card. */
export function toGroup1870(this: InvoiceItem, invoice: Invoice, { P01 }: Group16X0): Group1870 | null {
  const hp = this.HpExecute?.PhysicalHp;
  // The holder is compared by Id, not by object, so a second copy of the same record still yields
  // no group. These exits come before `required(invoice, "Hp")`, so a missing holder matters only
  // when a group must be written.
  if (!hp?.InvoicingNumber || hp.isSubstituteWithCPS() || hp.Id === invoice.HpId) return null;
  const situation = situationOf(hp, required(invoice, "Hp"));
  const [number, key] = splitInvoicingNumber(hp.InvoicingNumber);
  const [rpps, rppsKey] = splitRppsNumber(hp.RppsNumber ?? "", "last");
  return filled(Group1870, {
    P01,
    P02: number,
    P03: key,
    P04: getFsvFieldValueString(situation.speciality, 2),
    P05: getFsvFieldValueString(situation.zone, 2),
    P06: PracticeModeHelper.toPracticeCondition(situation.practiceMode ?? PracticeMode.None),
    P07: getFsvFieldValueString(situation.convention),
    P08: rpps,
    P09: rppsKey,
    P10: hp.StructureIdentifier ?? "",
  });
}

/** A substitute works under the holder's terms; anyone else only borrows those that their record lacks. */
function situationOf(hp: Hp, holder: Hp) {
  const choose = <Name extends keyof Hp>(name: Name, ...unknown: Hp[Name][]): Hp[Name] => {
    // Each term is chosen by itself. A colleague with a zone of their own but
    // `SpecialityCode.None` keeps the zone and takes the holder's speciality. A substitute takes
    // all four terms from the holder, even those that their own record fills in.
    const isBorrowed = hp.PracticeMode === PracticeMode.Substitute || hp[name] == null || unknown.includes(hp[name]);
    return (isBorrowed ? holder : hp)[name];
  };
  return {
    speciality: choose("SpecialityCode", SpecialityCode.None, SpecialityCode.Undefined),
    zone: choose("ZidCode", ZidCode.None, ZidCode.Undefined),
    practiceMode: choose("PracticeMode", PracticeMode.None),
    convention: choose("ConventionalCode", ConventionalCode.Undefined),
  };
}
