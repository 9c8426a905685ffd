/** Which app last wrote a prescription that was begun on a phone. */
export enum ePrescriptionState {
  NewFromSketApplication = 0,
  EditedFromTarvoOlva = 1,
}
