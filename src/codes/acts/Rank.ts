/** An act's place in its care session. Ranks beyond the last of these exist, and are free too. */
export enum Rank {
  UndefinedRatioRank = 0,
  FullRatioRank = 1,
  HalfRatioRank = 2,
  FreeRatioStartRank = 3,
}
