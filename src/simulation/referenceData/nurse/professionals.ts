import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import { dayText, fixedId, storedFields } from "../storedRows.js";

interface Nurse {
  /** Gives her records their identifiers. */
  readonly number: number;
  readonly LastName: string;
  readonly FirstName: string;
  /** With its key. It is her ADELI number too. */
  readonly InvoicingNumber: string;
}

/** No card was ever read for her, so she only invoices on paper. */
export const paperNurse: Nurse = { number: 1, LastName: "LAMBERT", FirstName: "Claire", InvoicingNumber: "346100019" };

/** She holds the CPS card that the simulated reader gives, and can invoice electronically. */
export const cardNurse: Nurse = { number: 2, LastName: "ROUSSEL", FirstName: "Sophie", InvoicingNumber: "346200025" };

export const hpExecuteIdOf = (nurse: Nurse): string => fixedId(eMedicalType.HpExecute, nurse.number);

/** A titular in private practice, under the convention. */
export const titularFields = ({ LastName, FirstName, InvoicingNumber }: Nurse) => ({
  LastName,
  FirstName,
  Initials: `${FirstName.charAt(0)}.${LastName.slice(0, 2)}`,
  ExecutePracticeMode: eExecutePracticeMode.Titulaire,
  CabinetCode: 0,
  ConventionalCode: ConventionalCode.Contracted,
  InvoicingNumber,
  SpecialityCode: SpecialityCode.Infirmier,
  NationalIdentificationType: NationalIdentificationType.ADELI,
  NationalIdentificationNumber: InvoicingNumber,
  PracticeMode: PracticeMode.Liberal,
  SmartcardRead: false,
});

const zones = { ZidCode: 20, ZikCode: 2 };

/** The stored read of the card of `cardNurse`. The simulated reader must give these very values. */
export const getStoredCps = () => ({
  ...storedFields(eMedicalType.HpSmartcard, cardNurse.number),
  HpId: fixedId(eMedicalType.Hp, cardNurse.number),
  ReadDate: dayText(2020),
  SmartcardType: 0,
  NationalIdentifierType: NationalIdentificationType.ADELI,
  NationalIdentifier: cardNurse.InvoicingNumber,
  NationalIdentifierKey: 0,
  CivilityCode: 31,
  LastName: cardNurse.LastName,
  FirstName: cardNurse.FirstName,
  HpSmartcardContext: {
    // A situation is stored under the identity of its card.
    ...storedFields(eMedicalType.HpSmartcard, cardNurse.number),
    MedicalType: eMedicalType.HpSmartcardContext,
    LogicalContextNumber: 1,
    PracticeMode: PracticeMode.Liberal,
    PracticeStatus: 1,
    PracticeSector: 31,
    StructureIdentifierType: 0,
    StructureIdentifier: `${cardNurse.InvoicingNumber}00`,
    StructureIdentifierKey: 0,
    StructureName: "CABINET DES TILLEULS",
    InvoicingNumber: cardNurse.InvoicingNumber.slice(0, 8),
    InvoicingNumberKey: Number(cardNurse.InvoicingNumber.slice(8)),
    ConventionalCode: ConventionalCode.Contracted,
    SpecialityCode: SpecialityCode.Infirmier,
    ...zones,
    InvoiceSignatureAllowed: true,
    LotSignatureAllowed: true,
  },
});

const toServerHp = (nurse: Nurse) => ({
  ...storedFields(eMedicalType.Hp, nurse.number),
  ...titularFields(nurse),
  ...(nurse === cardNurse && { ...zones, SmartcardRead: true, HpSmartcards: [getStoredCps()] }),
});

/** The nurse is written at both places: JSON would hold a shared object at the first only. */
export function toServerHpExecute(nurse: Nurse) {
  const { Id, Initials, SmartcardRead } = toServerHp(nurse);
  return {
    ...storedFields(eMedicalType.HpExecute, nurse.number),
    Name: Initials,
    IsCpsReaded: SmartcardRead,
    HolderHpId: Id,
    HolderHp: toServerHp(nurse),
    HolderHpFullName: fullName(nurse),
    PhysicalHpId: Id,
    PhysicalHp: toServerHp(nurse),
    PhysicalHpFullName: fullName(nurse),
  };
}

const fullName = (nurse: Nurse) => `${nurse.LastName} ${nurse.FirstName}`;

const nurses = [paperNurse, cardNurse];

export const getProfessionalTables = () => ({
  executingHps: nurses.map((nurse) => ({ HpExecuteId: hpExecuteIdOf(nurse), FullName: fullName(nurse) })),
  hpExecutes: nurses.map(toServerHpExecute),
});
