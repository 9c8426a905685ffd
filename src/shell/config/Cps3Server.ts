/** The service that reads a professional's card of the third generation; time-out in milliseconds. */
export class Cps3Server {
  CPS3_GetSlot = 20_000;
}
