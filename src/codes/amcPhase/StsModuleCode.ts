/** The modules of the STS. Users see their names, as in "STS-FNMF". */
export const StsModuleCode = {
  None: "",
  FFSA: "4",
  CTIP: "8",
  FNMF: "M",
  A8: "R",
  CMU: "U",
  Interface: "I",
} as const;

export type StsModuleCode = (typeof StsModuleCode)[keyof typeof StsModuleCode];
