/*
 * Gives each COVID-19 act of the fast completion its code and the location that suits it. Both
 * answers come from one row of the same table, so a new act needs a single entry there.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { CareLocationType } from "./CareLocationType.js";

/** The acts against COVID-19 that the fast completion of a care offers. */
export enum FastCompletionCovidType {
  /**
   * Has no row in the table, so check for it before asking for a text or a location.
   */
  None = 0,
  Pv19 = 1,
  Pc19 = 2,
  Psc19 = 3,
  Psd19 = 4,
  Taid19 = 5,
  Taic19 = 6,
  Tac19 = 7,
  Inj19 = 8,
  Pinj19 = 9,
  Pinji19 = 10,
  Prcc19 = 11,
  Vdsi19 = 12,
}

const { Cabinet, Domicile } = CareLocationType;

/**
 * `Pinj19` has a row whose location is null, which is a valid answer and differs from having no
 * row.
 */
const actOf = chooseBy<FastCompletionCovidType, readonly [name: string, location: CareLocationType | null]>(
  "KelmEnums.FastCompletionCovidType",
  {
    [FastCompletionCovidType.Pv19]: ["PV19", Domicile],
    [FastCompletionCovidType.Pc19]: ["PC19", Cabinet],
    [FastCompletionCovidType.Psc19]: ["PSC19", Cabinet],
    [FastCompletionCovidType.Psd19]: ["PSD19", Domicile],
    [FastCompletionCovidType.Taid19]: ["TAID19", Domicile],
    [FastCompletionCovidType.Taic19]: ["TAIC19", Cabinet],
    [FastCompletionCovidType.Tac19]: ["TAC19", Cabinet],
    [FastCompletionCovidType.Inj19]: ["INJ19", Cabinet],
    [FastCompletionCovidType.Pinj19]: ["PINJ19", null],
    [FastCompletionCovidType.Pinji19]: ["PINJI19", Domicile],
    [FastCompletionCovidType.Prcc19]: ["PRCC19", Domicile],
    [FastCompletionCovidType.Vdsi19]: ["VDSI19", Domicile],
  },
);

type Act = FastCompletionCovidType | null | undefined;

export const FastCompletionCovidTypeHelper = {
  // The row is a pair, read by position: `Pv19` gives "PV19" here and `Domicile` below.
  toText: (act: Act): string => actOf(act)[0],
  /** Null where the act suits any location. */
  preferredCareLocation: (act: Act): CareLocationType | null => actOf(act)[1],
};
