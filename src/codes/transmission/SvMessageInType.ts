import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kinds of messages that come back from the teletransmission. */
export enum SvMessageInType {
  None = 0,
  Service = 10,
  Virus = 11,
  /** Provisional acknowledgement. */
  Arp = 12,
  ServiceSmtpRejection = 13,
  ServiceFileRejection = 14,
  EncryptionRejection = 15,
  EncryptionService = 16,
  /** Notice of non-delivery. */
  Anr = 20,
  /** Logical acknowledgement. */
  Arl = 30,
  /** The insurer's return: payment, rejection or deferral. */
  Rsp = 40,
  StandardizedFile = 50,
  /** From a technical concentrator. */
  Art = 60,
  /** Scanned prescriptions; no longer used. */
  Scor = 70,
  /** From outside SESAM-Vitale. */
  Unknown = 90,
}

export const SvMessageInTypeHelper = {
  toText: chooseBy("SvMessageInType", {
    [SvMessageInType.None]: "",
    [SvMessageInType.Service]: "Service",
    [SvMessageInType.Virus]: "Service Virus",
    [SvMessageInType.Arp]: "Service ARP",
    [SvMessageInType.ServiceSmtpRejection]: "Service SMTP",
    [SvMessageInType.ServiceFileRejection]: "Service fichier",
    [SvMessageInType.EncryptionRejection]: "Service rejet chiffrement",
    [SvMessageInType.EncryptionService]: "Service chiffrement",
    [SvMessageInType.Anr]: "ANR",
    [SvMessageInType.Arl]: "ARL",
    [SvMessageInType.Rsp]: "RSP",
    [SvMessageInType.StandardizedFile]: "Fichier normé",
    [SvMessageInType.Art]: "ART",
    [SvMessageInType.Scor]: "SCOR",
    [SvMessageInType.Unknown]: "Non SV",
  }),
};
