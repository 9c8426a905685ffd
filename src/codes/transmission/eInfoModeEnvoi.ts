/** How SCOR documents are sent. */
export enum eInfoModeEnvoi {
  Papier = 0,
}
