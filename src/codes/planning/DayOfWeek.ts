/** Numbered as the platform numbers the days of a date. */
export enum DayOfWeek {
  Dimanche = 0,
  Lundi = 1,
  Mardi = 2,
  Mercredi = 3,
  Jeudi = 4,
  Vendredi = 5,
  Samedi = 6,
}
