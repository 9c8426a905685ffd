const beneficiary = (firstName: string, birthday: string, quality: string) => ({
  ...{ P01: "MARTIN", P02: "", P03: firstName, P04: "1 RUE HAUTE", P05: "", P06: "", P07: "", P08: "75001 PARIS" },
  ...{ P09: "", P10: "", P11: "", P12: birthday, P13: "1", P14: quality, P15: "00", P16: "", P17: "", P18: "" },
  G105: [{ P01: "202401010000", P02: "202412310000" }],
});

/** The services' answer to the read of a card with two beneficiaries; of the second's two covers one describes none. */
export const vitaleReadReply = () => ({
  Result: 0,
  ApiResult: 0,
  Data: {
    G101: {
      ...{ P01: "T", P02: "123456789012", P03: "", P04: "0", P05: "", P06: "", P07: "A", P08: "2800175123456" },
      ...{ P09: "5", P10: "01", P11: "751", P12: "0001", P13: "10", P14: "" },
      G104: [
        beneficiary("ANNE", "198001150000", "00"),
        {
          ...beneficiary("LUC", "201006300000", "06"),
          G106: [
            { P01: "", P02: "", P03: "0", P04: "0000" },
            { P01: "202401010000", P02: "", P03: "1", P04: "0102" },
          ],
        },
      ],
    },
  },
});
