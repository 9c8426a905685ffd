/**
 * Builds a fixed card as plain data. `sampleCard` calls `beneficiary` for both people, and
 * `beneficiary` turns a person's code pairs into coverages by joining each pair with the period at
 * the same place in `bounds`. Each call makes new objects, so a caller may change its card without
 * touching another's.
 */
type Period = readonly [ContextCode: number, AldCode: number];

/**
 * Each period begins on the day after the one before it ends, and null leaves the outer side open.
 */
const bounds = [
  [null, "2001-12-31T00:00:00"],
  ["2002-01-01T00:00:00", "2002-12-31T00:00:00"],
  ["2003-01-01T00:00:00", null],
] as const;

const beneficiary = (FirstName: string, Birthday: string, BeneficiaryType: number, periods: readonly Period[]) => ({
  Id: null,
  VirtualCard: false,
  UsualLastName: "DURAND",
  LastName: "",
  FirstName,
  Address1: "",
  Address2: "",
  Address3: "",
  Address4: "",
  Address5: "",
  CertifiedNirNumber: "",
  CertifiedNirKey: 0,
  CertifiedNirDate: null,
  Birthday,
  BirthRank: 1,
  BeneficiaryType,
  BeneficiaryAmoServiceCode: 0,
  BeneficiaryAmoServiceBegin: null,
  BeneficiaryAmoServiceEnd: null,
  BeneficiaryAmoRufData: "",
  VitaleAmc: null,
  VitaleBeneficiaryRuf: null,
  VitaleMutual: null,
  VitaleAmoRights: [],
  VitaleCoverages: periods.map(([ContextCode, AldCode], index) => {
    // For LUCIE, index 1 joins [100, 2] with the year 2002, so AldCode 2 holds for that year
    // alone. A fourth pair would get undefined dates.
    const [CoverageBegin, CoverageEnd] = bounds[index] ?? [];
    return { Id: null, VitaleBeneficiaryId: null, CoverageBegin, CoverageEnd, ContextCode, AldCode };
  }),
});

/** The data of a made-up card: an insured man and his child. */
export const sampleCard = () => ({
  Id: null,
  VitaleCdcFormat: 1,
  VitaleType: "T",
  SerialNumber: "000000004711",
  ValidityEnd: null,
  RufAdministrationData1: 0,
  RufAdministrationData2: "",
  RufAdministrationData: "",
  RufFamilyData: "",
  HolderIdentifierType: "A",
  SocialSecurityNumber: "1700175001001",
  SocialSecurityNumberKey: 9,
  ManagementCode: "12",
  RegimeCode: "01",
  CaisseCode: "751",
  CentreCode: "0001",
  TimeStamp: "2021-03-15T09:00:00",
  Patient: null,
  VitaleBeneficiary: null,
  VitaleWorkAccident: null,
  VitaleFamilyAmoService: { Id: null, ServiceCode: 0, ServiceBegin: null, ServiceEnd: null },
  // biome-ignore format: one beneficiary a line
  VitaleBeneficiaries: [
    beneficiary("PIERRE", "15/01/1970", 0, [[100, 0], [102, 0], [100, 0]]),
    beneficiary("LUCIE", "20/06/1999", 6, [[100, 0], [100, 2], [100, 0]]),
  ],
});
