/** The diagnoses of the STS that the engine treats by itself: the last four digits of their code. */
export enum StsErrorCode {
  None = 0,
  NoHelp = 109,
  /** Off third-paying: no complementary amount is computed. */
  OffThirdPayingInvoice = 100,
  AmcAmountKept = 305,
  /** The amount supplied is kept; the diagnosis tells the computed one. */
  StsFormulaIgnored = 404,
  NoAmcThirdPaying = 413,
  /** The rights to an exemption can't be read on the card. */
  UnreadableRights = 505,
  /** The formula is applied instead of the amount supplied. */
  AmcAmountIgnored = 506,
  InconsistentPricingDatas = 525,
  MissingPricingDatas = 526,
  AmcAmountConsidered = 527,
  AmcAmountAndPecConsidered = 528,
  StsFormulaConsidered = 529,
}
