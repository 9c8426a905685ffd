/**
 * Filter on the progress of a transmission, where zero means no restriction.
 */
export enum eFseDreTransmissionState {
  All = 0,
  NotReadyToTransmit = 1,
  ToTransmit = 2,
  Transmited = 3,
}
