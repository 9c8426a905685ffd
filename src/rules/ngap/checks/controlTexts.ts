/**
 * Holds French texts that the NGAP checks display: the titles are plain text, while the messages
 * contain markup.
 */
export const tlsWithoutCareMessageTitle = "Acte TLS sans autre soin";

export const associationMessageTitle = "Association d'une analgésie et d'un pansement lourd";

export const controlUseOfIpaMessage =
  "Un passage ne peut contenir qu'<strong>un seul acte</strong> d'infirmier en pratique avancée (<strong>IPA</strong>).";

export const checkIfiMultiPatientsMessage =
  "L'<strong>IFI multi-patients</strong> (coefficient 0,01) ne peut pas être facturée pour un passage antérieur au <strong>01/01/2021</strong>.";
