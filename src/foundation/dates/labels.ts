const days = ["Dimanche", "Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi", "Dimanche"];
const abbreviatedDays = ["Dim.", "Lun.", "Mar.", "Mer.", "Jeu.", "Ven.", "Sam.", "Dim."];
const months = [
  "Janvier",
  "Février",
  "Mars",
  "Avril",
  "Mai",
  "Juin",
  "Juillet",
  "Août",
  "Septembre",
  "Octobre",
  "Novembre",
  "Décembre",
];

/** A lookup by a date or by an index, where an unknown index has no label. */
interface Label {
  (date: Date): string;
  (index: number): string | null;
}

const labelOf = (labels: readonly string[], indexOf: (date: Date) => number) =>
  ((day: Date | number) => labels[typeof day === "number" ? day : indexOf(day)] ?? null) as Label;

/** The French name of a day of the week; both 0 and 7 are Sunday. */
export const getDayLabel = labelOf(days, (date) => date.getDay());
export const getAbbreviatedDayLabel = labelOf(abbreviatedDays, (date) => date.getDay());
/** The French name of a month; 0 is January. */
export const getMonthLabel = labelOf(months, (date) => date.getMonth());
