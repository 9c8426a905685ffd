/** Category of a health professional: the third digit of the invoicing number. */
export enum CategoryCode {
  /** The invoicing number is missing or doesn't begin with three digits. */
  None = -1,
  /** Establishment; here, a health centre. */
  Etablissement = 0,
  Medecin = 1,
  Pharmacie = 2,
  Laboratoire = 3,
  Dentiste = 4,
  SageFemme = 5,
  Infirmier = 6,
  MasseurKine = 7,
  Pedicure = 8,
  Orthophoniste_Orthoptiste = 9,
}
