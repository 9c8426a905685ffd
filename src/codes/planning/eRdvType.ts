/**
 * Sorts appointments into health or personal ones; health is 0, hence falsy.
 */
export enum eRdvType {
  Sante = 0,
  Perso = 1,
}
