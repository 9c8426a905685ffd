/** Whether a DRE asks for a payment or cancels an earlier request. */
export enum DreType {
  Initial = 0,
  Cancellation = 1,
}
