/** What a save did to the server's database. */
export enum DbStatus {
  NotChanged = 0,
  Saved = 1,
  Updated = 2,
  Deleted = 3,
}
