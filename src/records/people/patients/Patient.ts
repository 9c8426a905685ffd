import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { KindType } from "../../../codes/people/patients/KindType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { globals } from "../../../shared.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import { VitaleAmcSupport } from "../../amc/support/VitaleAmcSupport.js";
import { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { WithZoneAndLocality } from "../../places/WithZoneAndLocality.js";
import { RdvShortInfo } from "../../planning/RdvShortInfo.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import type { VitaleCardAndADRi } from "../../vitale/insured/VitaleCardAndADRi.js";
import { PathologyHistory } from "../medicalFile/PathologyHistory.js";
import { Absence } from "./Absence.js";
import * as birth from "./birth.js";
import * as cardGroups from "./cardGroups.js";
import { defaultAvatarPath } from "./defaultAvatarPath.js";
import { isMan } from "./gender.js";
import * as identityTexts from "./identityTexts.js";
import * as insuranceTexts from "./insuranceTexts.js";
import { PatientPeriod } from "./PatientPeriod.js";
import * as periods from "./periods.js";
import * as vitaleData from "./vitaleData.js";

/** Short names that some received records carry beside the real ones; they must not go back outdated. */
const aliases = new Map<string, keyof Patient>([
  ["FN", "FirstName"],
  ["ADDR1", "Address1"],
  ["SSN", "SocialSecurityNumber"],
]);

const isOnPhone = (): boolean => !globals.KelmConfig.isInHtml;

export class Patient extends WithOperations(
  WithZoneAndLocality,
  vitaleData,
  birth,
  periods,
  identityTexts,
  insuranceTexts,
  cardGroups,
) {
  /** The certified NIR has another name on the bridge. */
  static readonly properties = {
    CertifiedNir: "CertifiedNir",
    BridgeCertifiedNir: "SocialSecurityCertifiedNumber",
  } as const;

  static readonly isMan = isMan;
  static readonly getAvatarPathHelper = defaultAvatarPath;

  override $$buildNewOnClient = true;

  Gender: Gender = Gender.Unknown;
  KindType: KindType = KindType.None;
  FirstName: string | null = "";
  LastName: string | null = "";
  Address1: string | null = "";
  Address2: string | null = "";
  PhoneNumber: string | null = "";
  CellNumber: string | null = "";
  /** The insured person's NIR: 13 characters and a key of 2 digits. */
  SocialSecurityNumber: string | null = "";
  /** "dd/MM/yyyy". A text, because a card may hold a day or a month that no calendar has. */
  Birthday: string | null = "";
  /** Tells twins apart. */
  BirthRank: number | null = 0;
  Comment: string | null = "";
  Notes: string | null = "";
  Situation: ePatientSituation = ePatientSituation.Active;
  VitaleRead = false;
  BirthPlace: string | null = "";
  Mail: string | null = "";
  UsualLastName: string | null = "";
  PatronymicName: string | null = "";
  PrescriberName: string | null = "";
  /** Of the shared medical record. */
  StatusDMP = 0;
  Address: unknown = null;
  BeneficiaryType: BeneficiaryType | null = BeneficiaryType.None;

  /** The patient's own NIR, with its key. */
  CertifiedNir?: string | null;
  DeathDate?: Date | null;
  VitaleReadDate?: Date | null;
  AmoSupport?: AmoSupport | null;
  AmoSupportId?: string | null;
  /** The complementary that was entered on the patient's file. */
  AttestationAmcSupport?: PatientAmcSupport | null;
  AttestationAmcSupportId?: string | null;
  VitaleAmcSupport?: VitaleAmcSupport | null;
  VitaleAmcSupportId?: string | null;
  Beneficiaries?: Patient[] | null;
  CurrentAbsence?: Absence | null;
  Absences?: Absence[] | null;
  PatientPeriods?: PatientPeriod[] | null;
  CurrentPathologyHistory?: PathologyHistory | null;
  ModifiedPathologyHistory?: PathologyHistory[] | null;
  NextRdvs?: RdvShortInfo[] | null;
  Timeline?: unknown[] | null;
  /** The stored card as the server takes it; only there during a save. */
  Vitales?: VitaleCard[] | null;

  /** A patient who was unloaded from a portable reader takes no locality from the card. */
  doNotSetLocality = false;
  // Read and write these three through their operations, which keep the merge true. The host knows the first by name.
  __vitale: VitaleCard | null = null;
  __adriQueryResult: ADRiQueryResult | null = null;
  __vitaleCardAndADRi: VitaleCardAndADRi | null = null;
  /** The card of `Vitales`, until the rebuild ends. */
  private _serverCard?: VitaleCard | null;

  static isValidDeathDate(date: Date | null | undefined): boolean {
    return !Dates.isNullOrEmpty(date);
  }

  static getDeathDateText(date: Date | null | undefined): string {
    return Dates.getDefaultDateText(date);
  }

  /** A request writes an object only at its first place, and the server reads the card in `Vitales`. */
  override _getPropertyNames(): string[] {
    return [...super._getPropertyNames().filter((name) => name !== "__vitale"), "__vitale"];
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (name === "__vitale") return isOnPhone();
    const field = aliases.get(name);
    if (field) bag.value = this[field];
    if (name === Patient.properties.CertifiedNir && isOnPhone())
      bag.propertyName = Patient.properties.BridgeCertifiedNir;
    return name !== "Vitale" && super._isPropertySerializable(name, bag);
  }

  override ctorMappings(received: object): CtorMappings {
    const { CertifiedNir, BridgeCertifiedNir } = Patient.properties;
    return {
      ...super.ctorMappings(received),
      ...(isOnPhone() && { [BridgeCertifiedNir]: new CtorMappingInfoObject(String, CertifiedNir) }),
      Comment: new CtorMappingInfoObject(String),
      Notes: new CtorMappingInfoObject(String),
      AmoSupport: new CtorMappingInfoObject(AmoSupport),
      AttestationAmcSupport: new CtorMappingInfoObject(PatientAmcSupport),
      VitaleAmcSupport: new CtorMappingInfoObject(VitaleAmcSupport),
      Beneficiaries: new CtorMappingInfoArray(Patient),
      Vitales: new CtorMappingInfoObject(VitaleCard, "_serverCard"),
      __vitale: new CtorMappingInfoObject(VitaleCard),
      CurrentAbsence: new CtorMappingInfoObject(Absence),
      Absences: new CtorMappingInfoArray(Absence),
      PatientPeriods: new CtorMappingInfoArray(PatientPeriod),
      CurrentPathologyHistory: new CtorMappingInfoObject(PathologyHistory),
      ModifiedPathologyHistory: new CtorMappingInfoArray(PathologyHistory),
      NextRdvs: new CtorMappingInfoArray(RdvShortInfo),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // The server's card wins over the one that the host hands back.
    this.setVitale(this._serverCard ?? this.__vitale);
    delete this._serverCard;
    this.AttestationAmcSupport?.setAmoSupport(this.AmoSupport ?? null);
    this.VitaleAmcSupport?.setAmoSupport(this.AmoSupport ?? null);
    this.VitaleAmcSupport?.takeCardPeriods(this.getVitale()?.VitaleBeneficiary);
  }
}
