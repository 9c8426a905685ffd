/*
 * Groups up to four slots of one day, one for each part of it, and gives the grid their titles,
 * colours and day information. Slots are stored at the index of their type, and access by type
 * goes through `getSlot` and `setSlot`, which refuse an unsupported type. The constructor fills
 * the day from loaded plannings, and `updatePlanning` changes it afterwards. Holidays and locks
 * come from two managers set from outside; until then their texts are empty.
 */
import { ePlanningType, ePlanningTypeHelper } from "../../codes/planning/ePlanningType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import * as Strings from "../../foundation/texts/Strings.js";
import type { IncreaseManager } from "../../invoicing/referenceData/IncreaseManager.js";
import type { Planning } from "./Planning.js";
import type { PlanningLockManager } from "./PlanningLockManager.js";

const { Morning, Afternoon, Evening, Permanency } = ePlanningType;
/**
 * Unknown is left out, so `assertSlotType` refuses it like any value outside the enum.
 */
const slotTypes: readonly ePlanningType[] = [Morning, Afternoon, Evening, Permanency];

/** One day of the planning's grid. */
export class PlanningDay {
  id = "";
  date: Date | null;
  visible = true;
  /** By their type. */
  slots: (Planning | null)[] = [];
  // The screen sets these.
  increaseManager?: IncreaseManager;
  lockManager?: PlanningLockManager;

  constructor(plannings?: readonly Planning[] | null) {
    // Comes before the loop, so too many plannings are reported as such and not as a duplicate
    // type.
    if (plannings && plannings.length > slotTypes.length) {
      throw new ArgumentException("Un PlanningDay ne peut avoir que 4 Planning (Matin, AM, Soir, Permanence)");
    }
    for (const planning of plannings ?? []) {
      // Without this test, a second planning of the same type would silently replace the first.
      if (this.getSlot(planning.Type)) {
        const label = ePlanningTypeHelper.toText(planning.Type);
        throw new ArgumentException(`plannings contiens plusieurs Planning de type ${label}`);
      }
      this.setSlot(planning.Type, planning);
    }
    // The first planning sets the date, with its hour if it has one; the others aren't compared
    // with it.
    this.date = plannings?.[0]?.Date ?? null;
  }

  assertSlotType(type: ePlanningType): void {
    if (!slotTypes.includes(type)) {
      throw new Exception(`La valeur de l'énum n'est pas supportée : KelmEnums.ePlanningType (${type})`);
    }
  }

  getSlot(type: ePlanningType): Planning | null {
    this.assertSlotType(type);
    // A type never filled is a hole in the array and reads as undefined; callers get null in both
    // cases.
    return this.slots[type] ?? null;
  }

  setSlot(type: ePlanningType, slot: Planning | null): void {
    this.assertSlotType(type);
    this.slots[type] = slot;
  }

  /** Fills or empties a slot. The planning moves to this day. */
  updatePlanning(type: ePlanningType, planning: Planning | null): void {
    this.setSlot(type, planning);
    // Emptying a slot leaves the day's date in place.
    if (!planning) return;
    // The day's own date wins, and only a day without one takes the planning's. A day dated 10
    // March 8:00 becomes 10 March 0:00, whatever the new planning's date was.
    this.date = Dates.getDatePart(this.date ?? planning.Date);
    // The day and the planning now share one Date object, so changing it in place would alter
    // both.
    planning.Date = this.date;
  }

  getSlotTitle(type: ePlanningType): string {
    const slot = this.getSlot(type);
    const label = ePlanningTypeHelper.toText(type);
    // A filled slot keeps its dash even without initials; an empty one shows the label alone, such
    // as "Après-midi".
    return slot ? `${label} - ${slot.hpInitials ?? ""}${slot.isInactiveHp ? " -Inactif" : ""}` : label;
  }

  getCssClass(): string {
    // The leading space lets the class be appended directly to others.
    return this.visible ? "" : " planning-day-hidden";
  }

  getDayNum(): number | null {
    return this.date?.getDate() ?? null;
  }

  getInformationPublicHoliday(): string {
    return this.increaseManager?.informationPublicHoliday(this.date, true) ?? "";
  }

  getInformationLock(): string {
    // The lock needs both a date and the manager; without either, there is no icon.
    return this.date && this.lockManager ? this.lockManager.getLockIcon(this.date) : "";
  }

  getInformationsWithDayNumber(): string {
    // A cell without a date stays entirely empty, rather than showing spaces and "null".
    return this.date ? `${this.getInformationLock()} ${this.getInformationPublicHoliday()} ${this.getDayNum()}` : "";
  }

  getMorningStyle(forParent = false): string {
    return slotStyle(this.getSlot(Morning), forParent);
  }

  getAfternouneStyle(forParent = false): string {
    return slotStyle(this.getSlot(Afternoon), forParent);
  }

  getEveningStyle(forParent = false): string {
    return slotStyle(this.getSlot(Evening), forParent);
  }

  getPermStyle(forParent = false): string {
    return slotStyle(this.getSlot(Permanency), forParent);
  }
}

/** A slot has the colour of who works it, and its cell is underlined in that of the holder. */
function slotStyle(slot: Planning | null, forParent: boolean): string {
  // The slot itself always gets a background, transparent when it is empty or has no colour.
  if (!forParent) return `background-color: ${slot?.hpColor ?? "transparent"};`;
  const color = slot?.holderHpColor;
  // A blank colour would make the rule invalid CSS, so no style is given at all.
  return Strings.isNullOrWhiteSpace(color) ? "" : `border-bottom: solid 5px ${color};`;
}
