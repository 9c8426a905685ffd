/** How a message is meant to reach the user. */
export enum eMessageType {
  /** In a message box. */
  Message = 0,
  Notification = 1,
}
