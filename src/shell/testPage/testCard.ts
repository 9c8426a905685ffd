/**
 * Holds a fixed card in two forms: nested groups of coded text fields, and a Base64 text.
 * `testGroup101` builds new groups on each call through `beneficiary` and `coverage`; `noDate`
 * fills the date fields that have no date.
 */
const noDate = "000000000000";

const coverage = (P01: string, P02: string, P03: string, P04: string) => ({ P01, P02, P03, P04 });

/**
 * `middle` sets the coverage of 2002 only: LUCIE's ["2", "0100"] becomes P03 "2" and P04 "0100",
 * between two periods with "0" and "0100".
 */
const beneficiary = (firstName: string, birthday: string, quality: string, middle: [ald: string, code: string]) => ({
  P01: "DURAND",
  P02: "",
  P03: firstName,
  P04: "",
  P05: "",
  P06: "",
  P07: "",
  P08: "",
  P09: "",
  P10: "00",
  P11: noDate,
  P12: birthday,
  P13: "1",
  P14: quality,
  P15: "00",
  P16: noDate,
  P17: noDate,
  P18: "",
  G106: [
    coverage(noDate, "200112310000", "0", "0100"),
    coverage("200201010000", "200212310000", ...middle),
    coverage("200301010000", noDate, "0", "0100"),
  ],
});

/** A made-up card as a host reads it: an insured man and his child. */
export const testGroup101 = () => ({
  P01: "T",
  P02: "000000004711",
  P03: noDate,
  P04: "0",
  P05: "",
  P06: "",
  P07: "A",
  P08: "1700175001001",
  P09: "09",
  P10: "01",
  P11: "751",
  P12: "0001",
  P13: "12",
  P14: "",
  G102: { P01: "00", P02: noDate, P03: noDate },
  G104: [
    beneficiary("PIERRE", "197001150000", "00", ["0", "0102"]),
    beneficiary("LUCIE", "199906200000", "06", ["2", "0100"]),
  ],
});

/** Stands for the binary form of a card. */
export const testCardDump = "VDAwMDAwMDAwNDcxMTE3MDAxNzUwMDEwMDE=";
