/*
 * Makes the sample people that the tests start from. Each is a real instance with default values,
 * over which the caller's values are laid last, so an explicit null also replaces a default. The
 * nurse isn't filled in by hand: a simulated card read goes through the card's own conversions, so
 * a change to the read shows in the professional.
 */
import { BeneficiaryType } from "../../codes/people/patients/BeneficiaryType.js";
import { PracticeMode } from "../../codes/people/professionals/PracticeMode.js";
import { eExecutePracticeMode } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { Group1 } from "../groups/cps/Group1.js";
import { Group2 } from "../groups/cps/Group2.js";
import { Patient } from "./patients/Patient.js";
import { Prescriber } from "./prescribers/Prescriber.js";
import type { Hp } from "./professionals/Hp.js";

/** Marie Dupont, an insured person born in 1955, without a card or any cover. */
export const aPatient = (values: Partial<Patient> = {}): Patient =>
  Object.assign(
    new Patient(),
    {
      LastName: "Dupont",
      FirstName: "Marie",
      SocialSecurityNumber: "255059912345669",
      Birthday: "05/05/1955",
      BirthRank: 1,
      BeneficiaryType: BeneficiaryType.Assure,
    },
    values,
  );

/** A doctor in private practice. */
export const aPrescriber = (values: Partial<Prescriber> = {}): Prescriber =>
  Object.assign(
    new Prescriber(),
    {
      LastName: "Martin",
      FirstName: "PAUL",
      InvoicingNumber: "751123456",
      RppsNumber: "10001234565",
      PracticeMode: PracticeMode.Liberal,
    },
    values,
  );

/** The read of the card of a nurse in private practice, with one situation. */
export function aCpsRead(situation: Partial<Group2> = {}): { holder: Group1; situation: Group2 } {
  // Fields of the holder's group as a card gives them; the nurse's names come from P06 and P07.
  const holder = { P01: "00", P02: "8", P03: "10001234565", P04: "3", P05: "22", P06: "DURAND", P07: "ANNE" };
  const structure = {
    P01: 1,
    P02: "00",
    P03: "001",
    P04: "07",
    P05: "4",
    P06: "12345678901234",
    P07: "5",
    P08: "CABINET",
  };
  // P09 and P10 together make the invoicing number: "75612345" and "1" give 756123451. P14 is
  // where the speciality 24 comes from.
  const numbers = { P09: "75612345", P10: "1", P11: "", P12: "0", P13: "1", P14: "24", P15: "10", P16: "01" };
  const rights = { P17: "2", P18: "3", P19: "6", P20: "1", P21: "0" };
  return {
    holder: Object.assign(new Group1(), holder),
    situation: Object.assign(new Group2(), structure, numbers, rights, situation),
  };
}

/** Anne Durand, the titular who was made from that read. */
export function aNurse(values: Partial<Hp> = {}, situation: Partial<Group2> = {}): Hp {
  const read = aCpsRead(situation);
  const card = read.holder.toHpSmartcard();
  // Set before the situation is converted, because that conversion takes the card and the
  // situation ends up with the same Id.
  card.Id = "card-1";
  card.HpSmartcardContext = read.situation.toHpSmartcardContext(card);
  const titular = {
    Id: "hp-1",
    ExecutePracticeMode: eExecutePracticeMode.Titulaire,
    PracticeMode: PracticeMode.Liberal,
  };
  // The values come after the conversion, so they change the professional and not the card:
  // aNurse({ SmartcardRead: false }) still holds one. To alter what the card says, pass a
  // situation.
  return Object.assign(card.toHp(), titular, values);
}
