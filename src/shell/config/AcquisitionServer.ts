/** The scanner's service; time-out in milliseconds. */
export class AcquisitionServer {
  ScanTimeout = 90_000;
}
