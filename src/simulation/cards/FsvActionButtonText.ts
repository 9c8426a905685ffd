/** The card dialogs have no title and no message: the simulated user knows them by their buttons. */
export const FsvActionButtonText = {
  ReadCps: "Lire la CPS",
  ReadVitale: "Lire la carte Vitale",
  CallADRi: "Appeler ADRi",
  Cancel: "Annuler",
} as const;
