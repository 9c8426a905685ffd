/*
 * Plays the part of the card reader and of the CPS that sits in it. `getReader` describes the
 * device, whose settings the dialogs send with each read. `readNurseCps` works backwards from the
 * stored nurse: it lays her fields out in the groups of a service reply, then builds the same
 * result class as a real read would. `cardReply` is the success envelope shared with the virtual
 * Vitale cards.
 */
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { twoDigits } from "../../foundation/texts/padding.js";
import { LireCartePSResult } from "../../records/groups/cps/LireCartePSResult.js";
import { PssReader } from "../../records/settings/machine/PssReader.js";
import { getStoredCps } from "../referenceData/nurse/professionals.js";
import { ComPortSourceType } from "./ComPortSourceType.js";

/** The reply of the services to a card read that succeeds. */
export const cardReply = (Data: object) => ({ OS: 1, Version: "5.0", Result: 0, ApiResult: 0, Data });

/** The nurse's CPS is always in it, which calls to the rights service need. */
export const getReader = (): PssReader =>
  Object.assign(new PssReader(), {
    ReaderResource: "log_SV",
    CpsResource: "CPS",
    Description: "MockPssReader",
    HpNationalIdentification: getStoredCps().NationalIdentifier,
    IsCarrierCodeActive: true,
    IsFavorite: true,
    DeviceId: 1,
    Source: ComPortSourceType.Galss,
  });

/** The card whose read is stored for the practice's second nurse, whatever PIN code is typed. */
export function readNurseCps(): LireCartePSResult {
  // Splits the stored card in two: the practice situation fills G2 and the remaining identity
  // fields fill G1. Numbers become text on the way, so a speciality of 24 is written as "24".
  const { HpSmartcardContext: situation, ...card } = getStoredCps();
  const G2 = {
    P01: situation.LogicalContextNumber,
    P02: String(situation.PracticeMode),
    P03: String(situation.PracticeStatus),
    P04: String(situation.PracticeSector),
    P05: String(situation.StructureIdentifierType),
    P06: situation.StructureIdentifier,
    P07: String(situation.StructureIdentifierKey),
    P08: situation.StructureName,
    P09: situation.InvoicingNumber,
    P10: String(situation.InvoicingNumberKey),
    P11: "",
    P12: "0",
    P13: String(situation.ConventionalCode),
    P14: String(situation.SpecialityCode),
    P15: String(situation.ZidCode),
    P16: twoDigits(situation.ZikCode),
    P17: "0",
    P18: "0",
    P19: "0",
    P20: "1",
    P21: "1",
  };
  // The situations are a list inside the identity group. There is one here, so
  // `toHpSmartcardContexts` gives one context.
  const G1 = {
    P01: String(card.SmartcardType),
    P02: String(card.NationalIdentifierType),
    P03: card.NationalIdentifier,
    P04: String(card.NationalIdentifierKey),
    P05: String(card.CivilityCode),
    P06: card.LastName,
    P07: card.FirstName,
    G2: [G2],
  };
  return buildWithProperties(cardReply({ G1 }), LireCartePSResult);
}
