/** The nomenclature that an act belongs to. */
export enum NomenclatureType {
  None = 0,
  NGAP = 1,
}
