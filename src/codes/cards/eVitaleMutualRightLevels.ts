/** How a rights period of a Vitale card's mutual stands against a date. The highest level prevails. */
export enum eVitaleMutualRightLevels {
  None = 0,
  /** The period ended before the date. */
  Before = 1,
  /** The period begins after the date. */
  After = 2,
  /** The period encloses the date. */
  Between = 3,
}
