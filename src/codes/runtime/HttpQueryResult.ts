/** Whether a request reached the SESAM-Vitale services and came back. What the function itself answered is an `ApiResult`. */
export enum HttpQueryResult {
  Success = 0,
  /** The services failed while they carried out the request. */
  ServerError = 1,
  /** The services already carry out another action. */
  ServerBusy = 2,
  /** Also where no services are installed. */
  Timeout = 3,
  /** Any other failure of the request, or the engine refused to send it. */
  ClientError = 4,
  /** The installed SESAM-Vitale components (STR) aren't those that the request names. */
  STRIncompatibility = 5,
  ServerUpdating = 6,
}
