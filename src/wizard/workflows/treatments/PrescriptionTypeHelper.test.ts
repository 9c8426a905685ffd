/*
 * Checks which acts and places each prescription type refuses. Hand-built treatments go through
 * the two listing functions, and the expected lists also pin down how duplicates, deleted rows and
 * rows without an act are handled.
 */
import { expect, test } from "vitest";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { aCare, anNgap, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { getInvalidCareLocationTypes, getInvalidTreatmentCares } from "./PrescriptionTypeHelper.js";

const { Standard, RemoteInspection, IPA } = ePrescriptionType;
const { Domicile, IFIMultiPatientsAvecIK, IFIMultiPatientsSansIK } = CareLocationType;
const act = (code: string, isDeleted = false) => aCare({ isDeleted }, anNgap(code, { AllowanceCodeList: code }));

test.each([
  [Standard, ["TLS", "PAI", "MIP"]],
  [RemoteInspection, ["AMI", "AMI", "PAI", "MIP", "IFI"]],
  [IPA, ["AMI", "AMI", "TLS"]],
])("the type %i refuses %j", (type, refused) => {
  // AMI is there twice because refusals are listed per care: RemoteInspection must name it two
  // times.
  const cares = ["AMI", "AMI", "TLS", "PAI", "MIP", "IFI"].map((code) => act(code));
  // Deleted rows are chosen so that reading them would show: under Standard, the deleted TLD and
  // the deleted treatment's TLL would both add a refusal.
  const treatments = [
    aTreatment({ TreatmentCares: [...cares, act("TLD", true), act("AIS", true), new TreatmentCare()] }),
    aTreatment({ TreatmentCares: [act("TLL"), act("AMX")], isDeleted: true }),
  ];
  expect(getInvalidTreatmentCares(treatments, type)).toEqual(refused.map((code) => `${code} (${code} 1)`));
});

test("a refused place is named once, and not for a deleted treatment", () => {
  // IFIMultiPatientsSansIK is on the deleted treatment alone, so it must not appear.
  // IFIMultiPatientsAvecIK is on two live treatments and must appear once.
  const treatments = [
    aTreatment({ CareLocation: IFIMultiPatientsSansIK, isDeleted: true }),
    ...[Domicile, IFIMultiPatientsAvecIK, IFIMultiPatientsAvecIK].map((CareLocation) => aTreatment({ CareLocation })),
  ];
  expect([Standard, RemoteInspection, IPA].map((type) => getInvalidCareLocationTypes(treatments, type))).toEqual([
    [],
    [IFIMultiPatientsAvecIK],
    [IFIMultiPatientsAvecIK],
  ]);
});
