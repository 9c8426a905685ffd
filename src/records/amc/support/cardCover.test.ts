/*
 * Checks what remains valid when stored supports meet the card or a beneficiary's service that has
 * ended. Records first travel as JSON, as they would between windows, and are then rebuilt, so the
 * card's cover has to be applied during the rebuilding. The later tests ask which public scheme
 * counts on 1 March 2021.
 */
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { toBridgeJson } from "../../../shell/bridge/WebViewBridge.js";
import { Patient } from "../../people/patients/Patient.js";
import { Prescription } from "../../prescriptions/prescription/Prescription.js";
import { chosenCard, day, handedBack, mutualGroup, setToday } from "../../vitale/vitale.fixture.js";
import {
  amoService,
  cardSupport,
  patientSupport,
  rightsOfYear,
  type SupportFields,
  serviceOfYear,
} from "../amcSupports.fixture.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";
import { PatientAmcSupport } from "./PatientAmcSupport.js";

const { CmuOperatedByAmo, AcsTpiA } = BeneficiaryAmoServiceCode;
const march = day("2021-03-01");
const mutual = { mutnum: "12345678", ...rightsOfYear(2021) };
/**
 * Turns a record into the JSON of the bridge and back, so the tests rebuild from plain data and
 * not from live objects.
 */
const travelled = (record: object) => handedBack(toBridgeJson(record));

describe("a stored support with the first of the card's two periods", () => {
  // Two whole years, 2020 and 2021, as the card writes them. The stored support has just the
  // first.
  const G108 = [2020, 2021].map((year) => ({ P01: `${year}01010000`, P02: `${year}12310000` }));

  // In March 2021 the stored 2020 period is over, so the rights open only if the card's second
  // period is taken. That needs the same mutual number and a period that wasn't forced. The
  // prescription holds the support apart from its patient, and must still find the card through
  // the patient.
  test.each<[string, boolean, SupportFields]>([
    ["of the card's mutual", true, {}],
    ["of another mutual", false, { mutnum: "87654321" }],
    ["whose period was forced", false, { RightsPeriodForcing: true }],
  ])("%s is open in the second, on a patient and on a prescription: %s", (_name, isOpen, fields) => {
    setToday("2021-03-15");
    const support = travelled(cardSupport({ ...mutual, ...rightsOfYear(2020), ...fields }));
    const patient = { VitaleAmcSupport: support, __vitale: travelled(chosenCard({ G107: mutualGroup({ G108 }) })) };
    const supports = [
      buildWithProperties(patient, Patient).VitaleAmcSupport,
      buildWithProperties({ Patient: patient, AmcSupport: support }, Prescription).AmcSupport,
    ];
    expect(supports.map((rebuilt) => rebuilt?.isRightsOpened(march))).toEqual([isOpen, isOpen]);
  });
});

const ended = serviceOfYear(CmuOperatedByAmo, 2019);
/**
 * `Object.assign` puts the 2019 dates on the service, so it has ended by March 2021.
 */
const typedService = Object.assign(amoService(CmuOperatedByAmo), ended);

// An ended service still gives its scheme unless an open mutual stands beside it. With the
// mutual's period in 2021 the result is `None`; with 2020 it is closed in March 2021, and CMU-C
// returns. An insurer in separate management doesn't displace the scheme.
test.each<[string, CmuOrAmeType, () => AmcSupportBase]>([
  ["an open mutual", CmuOrAmeType.None, () => cardSupport({ ...mutual, ...ended })],
  ["an open mutual, of an ACS", CmuOrAmeType.None, () => cardSupport({ ...mutual, ...serviceOfYear(AcsTpiA, 2019) })],
  ["the file's mutual", CmuOrAmeType.None, () => patientSupport(mutual, typedService)],
  ["a closed mutual", CmuOrAmeType.CmuC, () => cardSupport({ ...mutual, ...rightsOfYear(2020), ...ended })],
  [
    "an insurer in separate management",
    CmuOrAmeType.CmuC,
    () => patientSupport({ AmcCode: "123456", ManagementType: AmcManagementType.Separate }, typedService),
  ],
])("an ended service beside %s gives the scheme %i", (_name, scheme, support) => {
  expect(support().getAmcSpecificityInfos(march).cmuOrAmeType).toBe(scheme);
});

// Null is neither `None` nor `Unknown` and would count as a public scheme. `finalizeCtorMappings`
// turns it into `Unknown`.
test("a support that is received with a null scheme is an ordinary one", () => {
  const support = buildWithProperties({ ...travelled(patientSupport(mutual)), CmuOrAmeType: null }, PatientAmcSupport);
  support.setAmoSupport(null);
  expect([support.CmuOrAmeType, support.getAmcSpecificityInfos(march).isAnySpecificity()]).toEqual([
    CmuOrAmeType.Unknown,
    false,
  ]);
});
