/** Why a login with a professional's card failed. */
export enum CpxLoginFailedReason {
  /** The browser must be closed before the next attempt. */
  CloseBrowserRequired = 0,
  /** The web server rejected the card's certificate. */
  IIS403_13 = 1,
}
