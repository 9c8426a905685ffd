export enum AmcNormedTableGroupedType {
  /** A convention that the AMC signed itself. */
  NotGrouped = 0,
  /** A convention reached through the groupings of its signatory. */
  Grouped = 1,
}
