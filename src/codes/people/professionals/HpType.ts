/** How a professional practises. */
export enum HpType {
  HealthCenter = 0,
  LiberalNurse = 1,
}
