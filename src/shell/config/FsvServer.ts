/** The local SESAM-Vitale server, with the time-out of each of its functions in milliseconds. */
export class FsvServer {
  url = "https://localhost:12127/";

  // Cards and reader.
  SSV_LireDroitsVitaleTimeout = 20_000;
  SSV_LireCartePSTimeout = 20_000;
  SSV_LireConfigTimeout = 20_000;
  SSV_LireDateLecteurTimeout = 20_000;
  SSV_MajDateLecteurTimeout = 20_000;
  SSV_ChargerAppliTimeout = 600_000;

  // Invoices.
  SSV_FormaterFacturesTimeout = 40_000;
  SSV_SecuriserFactureTimeout = 40_000;
  SSV_FormaterLotTimeout = 120_000;
  SSV_TraduireFSETimeout = 20_000;

  // Portable reader.
  SSV_IdentifierTLATimeout = 20_000;
  SSV_EffacerTLATimeout = 20_000;
  SSV_ChargerDonneesTLATimeout = 600_000;
  SSV_ChargerFacturesPdTTimeout = 600_000;
  SSV_DechargerBeneficiairesTimeout = 240_000;
  SSV_DechargerFSETLATimeout = 600_000;
  /** For `SSV_DechargerFacturesPdT`. */
  SSV_DechargerFSEPdTTimeout = 600_000;

  // Pricing of the complementary part.
  STS_LireVersionTimeout = 20_000;
  STS_AssistanceTimeout = 20_000;
  STS_TarificationTimeout = 20_000;
  STS_InitTraceTimeout = 20_000;
}
