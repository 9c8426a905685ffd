/** Which server sends the practice's mail. Other modes are passed on as they are. */
export enum eSmtpMode {
  /** The hosting provider's server. */
  HostProvider = 0,
}

export const eSmtpModeHelper = {
  parse: (mode: eSmtpMode | null | undefined): eSmtpMode => mode ?? eSmtpMode.HostProvider,
};
