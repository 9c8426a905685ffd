/** What the rules of the nomenclature (NGAP) run for. */
export enum eNgapEngineMode {
  /** The only mode that orders the acts by price and refuses an act outside the nomenclature without a fee. */
  InvoiceCalculation = 1,
  StatisticalCalculation = 2,
}
