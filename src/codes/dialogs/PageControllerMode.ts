/** What a page model does with its item. */
export enum PageControllerMode {
  /** A new item, added at the end. */
  Unknown = 0,
  /** An existing item, replaced in place. */
  Editing = 1,
}
