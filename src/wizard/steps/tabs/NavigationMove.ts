/** The move in the tabbed editor that asks for a validation. */
export enum NavigationMove {
  next,
  previous,
  /** On the way to a clicked tab that lies further on. */
  after,
  before,
}
