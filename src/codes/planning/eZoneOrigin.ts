import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { ZoneOriginInfo } from "./ZoneOriginInfo.js";

/** A zone's identifier or name. */
type Zone = string | null | undefined;

/** Which record gives an appointment its zone, the care tour. */
export enum eZoneOrigin {
  None = 0,
  Locality = 1,
  Patient = 2,
  Treatment = 3,
  Rdv = 4,
}

/** The most specific record that names a zone gives it. */
function getZoneOriginInfo(...zones: [locality: Zone, patient: Zone, treatment: Zone, rdv: Zone]): ZoneOriginInfo {
  const [locality, patient, treatment, rdv] = zones;
  if (rdv) return new ZoneOriginInfo(eZoneOrigin.Rdv, rdv);
  if (treatment) return new ZoneOriginInfo(eZoneOrigin.Treatment, treatment);
  if (patient) return new ZoneOriginInfo(eZoneOrigin.Patient, patient);
  if (locality) return new ZoneOriginInfo(eZoneOrigin.Locality, locality);
  return new ZoneOriginInfo(eZoneOrigin.None, "");
}

export const eZoneOriginHelper = {
  getZoneOriginInfo,

  getZoneOrigin: (...zones: Parameters<typeof getZoneOriginInfo>) => getZoneOriginInfo(...zones).zoneOrigin,

  toText: chooseBy("KelmEnums.eZoneOrigin", {
    [eZoneOrigin.None]: "",
    [eZoneOrigin.Locality]: "localité",
    [eZoneOrigin.Patient]: "patient",
    [eZoneOrigin.Treatment]: "traitement",
    [eZoneOrigin.Rdv]: "rdv",
  }),
};
