import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";

/** How the acts for an organisation of home hospitalisation or home nursing (HAD, SSIAD) are rated. */
export enum eHadPsiadInvoicingMode {
  None = 0,
  AllFull = 1,
  FirstFullOtherHalf = 2,
  /** The general rule of SESAM-Vitale: one in full, one at half, the others free. */
  LikeCDC = 3,
}

const { None, AllFull, FirstFullOtherHalf, LikeCDC } = eHadPsiadInvoicingMode;
const enumName = "HadPsiadInvoicingMode";

type Count = number | null;
type Mode = eHadPsiadInvoicingMode | null | undefined;

const countsOf = chooseBy<eHadPsiadInvoicingMode, readonly [full: Count, half: Count]>(enumName, {
  [None]: [null, null],
  [AllFull]: [null, null],
  [FirstFullOtherHalf]: [1, null],
  [LikeCDC]: [1, 1],
});

export const HadPsiadInvoicingModeHelper = {
  /** Sets how many acts the prescriber pays in full and at half. */
  applyInvoicingMode(mode: Mode, prescriber: { HadInvoicingFullCount?: Count; HadInvoicingHalfCount?: Count }): void {
    const [full, half] = countsOf(mode ?? None);
    setPropertyValue(prescriber, "HadInvoicingFullCount", full);
    setPropertyValue(prescriber, "HadInvoicingHalfCount", half);
  },

  isInvoicingModeSet: (mode: Mode): boolean => mode != null && mode !== None,

  toText: chooseBy<eHadPsiadInvoicingMode, string>(
    enumName,
    {
      [AllFull]: "Tous les actes sont facturés en entier",
      [FirstFullOtherHalf]: "Le premier acte est facturé en entier et les suivants en demi",
      [LikeCDC]: "Le premier en entier, le deuxième en demi et les suivants gratuits",
    },
    "",
  ),
};
