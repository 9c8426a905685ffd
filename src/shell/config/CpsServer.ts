/** The service that reads the professional's card; time-outs in milliseconds. */
export class CpsServer {
  CPS_LectureX509 = 20_000;
  CPS_InformationsCarte = 20_000;
  CPS_InformationsPorteur = 20_000;
  CPS_TestPresenceCarte = 20_000;
}
