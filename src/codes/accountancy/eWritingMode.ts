/*
 * Lists the means of payment and builds their French texts and choice lists. One table holds three
 * forms of each text, and the lists all start from the same six modes in the same order, except
 * the deposit list, which has four modes with amounts.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { toCurrencyFormat } from "../../foundation/texts/amounts.js";

/** The means of a payment. */
export enum eWritingMode {
  Cash = 0,
  BankCheck = 1,
  CreditCard = 2,
  Transfer = 3,
  /** Reported by an insurer's NOEMIE return. */
  Noemie = 4,
  /** Written off. */
  Lost = 5,
}

const { Cash, BankCheck, CreditCard, Transfer, Noemie, Lost } = eWritingMode;

/**
 * Null is allowed because the filters below offer a choice without a mode.
 */
type Mode = eWritingMode | null | undefined;
type Choice = ValueTextTuple<eWritingMode | null>;

const textsOf = chooseBy<eWritingMode, readonly [text: string, plural: string, long: string]>(
  "KelmEnums.eWritingMode",
  {
    [Cash]: ["Espèces", "espèces", "en espèces"],
    [BankCheck]: ["Chèque", "chèques", "par chèque"],
    [CreditCard]: ["CB", "CB", "par CB"],
    [Transfer]: ["Virement", "virements", "par virement"],
    [Noemie]: ["Retour NOEMIE", "retours NOEMIE", "par retour NOEMIE"],
    [Lost]: ["Perte", "pertes", ""],
  },
  ["", "", ""],
);

/**
 * The plural form is in lower case, for use within a sentence: BankCheck gives "Chèque", or
 * "chèques" with plural set.
 */
const toText = (mode: Mode, plural = false): string => textsOf(mode)[plural ? 1 : 0];

/**
 * The arrow function passes the mode alone, so that no further argument of toChoices can be taken
 * for plural.
 */
const dataSource = () => toChoices([Cash, BankCheck, CreditCard, Transfer, Noemie, Lost], (mode) => toText(mode));

/**
 * The null choice comes first and stands for no particular mode.
 */
const withEmptyChoice = (text: string): Choice[] => [
  new ValueTextTuple<eWritingMode | null>(null, text),
  ...dataSource(),
];

const withAmount = (mode: eWritingMode, amount: number): ValueTextTuple<eWritingMode> =>
  new ValueTextTuple(mode, `${toText(mode)} (${toCurrencyFormat(amount)})`);

export const eWritingModeHelper = {
  toText,
  toLongText: (mode: Mode): string => textsOf(mode)[2],

  dataSource,
  // The result keeps the order of the full list, not that of modes; an empty modes gives an empty
  // list.
  filteredDataSource: (modes: readonly eWritingMode[]) => dataSource().filter(({ value }) => modes.includes(value)),
  unpaidFilterDataSource: () => withEmptyChoice("Mode de paiement"),
  depositFilteredDatasource: () => withEmptyChoice("Tous"),

  /** The modes of a bank deposit, each with its amount. */
  depositDataSource: (cash: number, checks: number, cards: number, transfers: number) => [
    withAmount(Cash, cash),
    withAmount(BankCheck, checks),
    withAmount(CreditCard, cards),
    withAmount(Transfer, transfers),
  ],
};
