/** The service that knows the machine; time-out in milliseconds. */
export class SystemServer {
  SYS_MachineNameTimeout = 30_000;
}
