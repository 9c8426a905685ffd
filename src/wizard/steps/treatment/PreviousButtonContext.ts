/** What going back from a list would lose. */
export class PreviousButtonContext {
  /** The move back, which the list's step fills in. */
  popPreviousCallback: (() => void) | null = null;

  constructor(
    /** The user must confirm first. */
    public hasItems = false,
    public title = "",
    public message = "",
  ) {}
}
