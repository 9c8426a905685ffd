import { NgapState } from "../../../codes/acts/NgapState.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import type { NgapRule } from "../../../records/acts/ngap/NgapRule.js";
import { dayText, fixedId, storedFields } from "../storedRows.js";

/** The number gives the act its `Id` and its place in lists. */
type StoredAct = readonly [
  number: number,
  name: string,
  allowanceCode: string,
  coefficient: number,
  designation: string,
  rule?: Partial<NgapRule>,
];

const withMau = { AddMauAllowance: true };
const withMci = { AddMciAllowance: true };
/** Otherwise a travel act would bring an IFA with it. */
const ownTravel = { IfdCode: "IFI" };

const ifi: StoredAct = [14, "IFI", "IFI", 1, "Indemnité forfaitaire infirmier", ownTravel];

// Sample data of 2021, for simulations and tests. This is no nomenclature to invoice by.
export const standardActs: readonly StoredAct[] = [
  [1, "IM", "AMI", 1, "Injection intramusculaire", withMau],
  [2, "PSG", "AMI", 1.5, "Prélèvement par ponction veineuse directe", withMau],
  [3, "ISCI", "AMI", 1, "Injection sous-cutanée d'insuline"],
  [4, "OBSD", "AMI", 1, "Surveillance et observation d'un patient diabétique"],
  [5, "PSTD", "AMI", 4, "Pansement lourd et complexe d'un patient diabétique", withMci],
  [6, "PLU", "AMI", 4, "Pansement d'ulcère étendu", withMci],
  [7, "NUR1", "AIS", 3, "Séance de soins infirmiers"],
  [8, "SAP", "AIS", 3.1, "Séance d'aide personnalisée"],
  [9, "SSCP", "AIS", 4, "Séance de surveillance clinique et de prévention"],
  [10, "BSA", "BSA", 1, "Forfait journalier, prise en charge légère"],
  [11, "BSB", "BSB", 1, "Forfait journalier, prise en charge intermédiaire"],
  [12, "BSC", "BSC", 1, "Forfait journalier, prise en charge lourde"],
  [13, "BSI1", "DI", 2.5, "Bilan de soins infirmiers initial"],
  ifi,
  [15, "IFIMP", "IFI", 0.01, "Indemnité forfaitaire infirmier, plusieurs patients", ownTravel],
  [16, "HN", "HN", 1, "Acte hors nomenclature"],
];

export const remoteCareActs: readonly StoredAct[] = [
  [21, "TLS", "TLS", 1, "Accompagnement d'une téléconsultation lors d'un soin"],
  [22, "TLL", "TLL", 1, "Accompagnement d'une téléconsultation dans un lieu dédié"],
  [23, "TLD", "TLD", 1, "Accompagnement d'une téléconsultation à domicile"],
];

export const advancedPracticeActs: readonly StoredAct[] = [
  ifi,
  [31, "FPAE", "PAI", 1, "Forfait d'éligibilité en pratique avancée"],
  [32, "FPAI", "PAI", 1, "Forfait initial en pratique avancée"],
  [33, "FPAS", "PAI", 1, "Forfait de suivi en pratique avancée"],
];

/** An act with its one rule, as the server sends it. */
export function toServerAct([number, name, allowanceCode, coefficient, designation, rule]: StoredAct) {
  const act = storedFields(eMedicalType.Ngap, number);
  return {
    ...act,
    NgapName: name,
    SpecialityCode: SpecialityCode.Infirmier,
    NgapBaseOrder: String(number).padStart(3, "0"),
    NgapRules: [
      {
        Id: fixedId(eMedicalType.Ngap, 1000 + number),
        TimeStampDatas: act.TimeStampDatas,
        NgapId: act.Id,
        StartApplicationDate: dayText(1900),
        ActivationState: NgapState.Activated,
        Designation: designation,
        AllowanceCodeList: allowanceCode,
        Quantity: 1,
        Coefficient: coefficient,
        ...rule,
      },
    ],
  };
}
