/** Which payments may be recorded against an unpaid invoice; from `None` to `PatientOnly`, any other gives a warning. */
export enum eUnpaidEditableLevel {
  /** The filter on unpaid periods is active. */
  Forbidden = 0,
  None = 1,
  AmoOnly = 2,
  AmoAndAmc = 3,
  AmcAndPatient = 4,
  PatientOnly = 5,
  All = 6,
}
