/*
 * Follows a prescription through its life: rebuilt from received data, sent back, renewed or
 * extended, stripped of treatments, copied and checked for completeness. Many tests look at the
 * data to be sent as well as at the objects, since some properties must stay behind and some
 * deleted records must travel. The fixtures supply valid defaults, so each test states only the
 * values that matter to it. Records made with `stored` carry a fixed id, which lets a test tell
 * them from new ones and trace where an id ends up.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { BDK } from "../../people/medicalFile/BDK.js";
import { aPatient } from "../../people/people.fixture.js";
import { handedBack } from "../../vitale/vitale.fixture.js";
import { ManyTreatmentCare } from "../cares/ManyTreatmentCare.js";
import { TreatmentCareAgreement } from "../cares/TreatmentCareAgreement.js";
import { WithoutNgapTreatmentCareInfo } from "../cares/WithoutNgapTreatmentCareInfo.js";
import { aCare, anInterval, aPrescription, aTreatment, march, stored } from "../prescriptions.fixture.js";
import { Prescription } from "./Prescription.js";
import { TreatmentWorkAccident } from "./TreatmentWorkAccident.js";

const rebuild = (received: object) => buildWithProperties(received, Prescription);

describe("a rebuilt prescription", () => {
  it.each([false, true])("is saved with its shared agreement once (opened for editing: %s)", (isEdited) => {
    // The agreement has no id and is shared by both cares. Rebuilding must give it one that both
    // cares then refer to.
    const TreatmentCareAgreement = { SendDate: "2024-03-02", ResponseCode: "4" };
    const care = { Hour: "08:00:00", TreatmentCareAgreement, AutomaticInvoicingRatio: true, InvoicingRatio: null };
    // The second care is deleted and has a ratio of its own, so each optional property is seen
    // both present and absent.
    const TreatmentCares = [
      { ...care, ...stored("c1") },
      { ...care, ...stored("c2"), InvoicingRatio: 50, isDeleted: true },
    ];
    const prescription = rebuild({
      Patient: stored("patient-1"),
      Prescriber: stored("doctor-1"),
      Treatments: [{ TreatmentCares }],
    });
    // Opening for editing groups the cares into acts. What is sent must be the same with or
    // without it.
    if (isEdited) prescription.initAllowanceAddingMode();

    const sent = asSent(prescription);
    expect(sent).toMatchObject({ PatientId: "patient-1", PrescriberId: "doctor-1" });
    // The patient and prescriber travel as ids only, and names starting with a small letter or
    // underscore stay behind. This looks at the prescription's own keys: on a care, `isDeleted`
    // does travel.
    expect(Object.keys(sent).filter((name) => /^(Patient|Prescriber|[a-z_].*)$/.test(name))).toEqual([]);
    const [first, second] = sent.Treatments[0].TreatmentCares;
    const { Id } = first.TreatmentCareAgreement;
    expect(Guid.isValidGuid(Id)).toBe(true);
    expect(first).toMatchObject({ Hour: "08:00:00", TreatmentCareAgreementId: Id });
    // The second care refers to the agreement by id alone; the object itself travels once, with
    // the first care.
    expect(second).toMatchObject({
      Hour: "08:00:00",
      TreatmentCareAgreementId: Id,
      InvoicingRatio: 50,
      isDeleted: true,
    });
    // `in` tells an absent key from one sent as null or undefined. The null ratio must be left out
    // altogether.
    expect(["InvoicingRatio" in first, "isDeleted" in first, "TreatmentCareAgreement" in second]).toEqual([
      false,
      false,
      false,
    ]);
    const [treatment] = prescription.Treatments;
    // Both acts are of the grouped class after editing has begun, and neither is before.
    expect(treatment?.actes.map((act) => act instanceof ManyTreatmentCare)).toEqual([isEdited, isEdited]);
  });

  const { PatientFile, VitaleCard, VitaleADRi } = RightsSupportType;
  const support = (type: RightsSupportType) => ({
    ...stored("s"),
    RightsSupportType: type,
    Mutnum: "12345678",
    ManagementType: AmcManagementType.Single,
    DataType: AmcDataType.Mutual,
  });

  // The origin is found by comparing ids. A cover of type `PatientFile` whose id "s" is also the
  // patient's attestation is the patient's own; if the patient has "other", it belongs to the
  // prescription. The same holds for the card, except that a missing patient still leaves it a
  // card cover.
  it.each([
    [
      PatientFile,
      { AttestationAmcSupportId: "s", AttestationAmcSupport: support(PatientFile) },
      "PatientAmcSupport",
      AmcSupportAction.SelectPatientFileAmc,
    ],
    [
      PatientFile,
      { AttestationAmcSupportId: "other" },
      "PrescriptionAmcSupport",
      AmcSupportAction.EditPrescriptionAmcSupport,
    ],
    [VitaleCard, undefined, "AmcSupportFromVitaleCard", AmcSupportAction.SelectVitaleCardAmc],
    [
      VitaleCard,
      { VitaleAmcSupportId: "other" },
      "PrescriptionAmcSupport",
      AmcSupportAction.EditPrescriptionAmcSupport,
    ],
    [VitaleADRi, {}, "AmcSupportFromVitaleADRi", AmcSupportAction.SelectVitaleADRiAmc],
  ])("finds the source of a complementary of type %d for the patient %j", (type, Patient, className, action) => {
    const prescription = rebuild({ AmcSupport: support(type), AmcSupportId: "s", AmoSupport: {}, Patient });
    expect([prescription.AmcSupport?.constructor.name, prescription.amcSupportAction]).toEqual([className, action]);
    // The rebuilt cover must lead back to the prescription's own AMO cover, as the same object and
    // not as a copy.
    expect(prescription.AmcSupport?.getAmoSupport()).toBe(prescription.AmoSupport);
    expect(prescription.ADRiAmcSupport).toBe(type === VitaleADRi ? prescription.AmcSupport : undefined);
  });

  // For an illness, an empty date means no accident, whereas null means an accident whose date is
  // missing. The two must not be confused. For another risk the question has no answer, hence
  // undefined.
  it.each([
    [RiskType.Disease, "/DtoS(0001-01-01)/", false],
    [RiskType.Disease, null, true],
    [RiskType.Disease, "2024-02-01", true],
    [RiskType.Maternity, null, undefined],
  ])(
    "of risk %d with the accident date %s is an accident of private life: %s",
    (RiskType, PrivacyAccidentDate, isAccident) => {
      expect(rebuild({ RiskType, PrivacyAccidentDate }).isPrivacyAccident).toBe(isAccident);
    },
  );

  // The flag is checked after a round trip because it is derived from the date on rebuilding. A
  // date sent back as null would turn the answer into an accident again.
  it("is no accident after a change of patient", () => {
    const prescription = aPrescription({ PrivacyAccidentDate: march(1), isPrivacyAccident: true });
    prescription.initWithPatient(aPatient({ Id: "patient-2" }));
    expect(rebuild(handedBack(buildParamJSon(prescription))).isPrivacyAccident).toBe(false);
  });
});

describe("a follow-up", () => {
  // Builds a new prescription on each call, so a test can change one and compare it with an
  // untouched other.
  function loaded(): Prescription {
    const typed = Object.assign(new WithoutNgapTreatmentCareInfo(), stored("c2"));
    // Each care tests one rule of renewal: the first has an agreement, ALD answers and a forcing,
    // the second has typed information instead of an NGAP act, and the third carries a BDK.
    const TreatmentCares = [
      aCare({
        ...stored("c1"),
        AldRelated: true,
        AldQuestionAsked: true,
        AllowanceForcing: true,
        TreatmentCareAgreement: new TreatmentCareAgreement(),
        TreatmentCareAgreementId: "a",
      }),
      aCare({
        ...stored("c2"),
        NgapId: null,
        ngap: null,
        WithoutNgapTreatmentCareInfo: typed,
        WithoutNgapTreatmentCareInfoId: "c2",
      }),
      aCare({ ...stored("c3"), BDK: new BDK() }),
    ];
    const onDates = [anInterval(CareIntervalType.CalendarDates, stored("i1"))];
    return aPrescription({
      ...stored("p"),
      SecureType: SecureType.SV_TLA,
      ...{
        PrescriptionAld: true,
        PrescriptionAldAsked: true,
        AldForcing: true,
        AmoRightsForcing: true,
        AmcRightsForcing: true,
      },
      Treatments: [
        aTreatment({ ...stored("t1"), TreatmentCares, TreatmentIntervals: onDates, EhpadSupplement: true }),
        aTreatment({ ...stored("t2"), TreatmentIntervals: [anInterval(CareIntervalType.AllDays, stored("i2"))] }),
      ],
    });
  }

  it("by renewal shares no identity, date, agreement or ALD answer with the original", () => {
    const prescription = loaded();
    prescription.initForEditingMode(ePrescriptionEditingMode.RenewPrescription);
    // Not all answers are treated alike: the ALD is reset but stays marked as asked, and the AMO
    // forcing survives while the AMC one falls. The supplement is remembered on the prescription
    // while its treatment loses it.
    expect(prescription).toMatchObject({
      ...{ SecureType: SecureType.SV_Visite, PrescriptionDate: null, originalPrescriptionId: "p" },
      ...{ prescriptionToRenewDate: march(1), prescriptionToRenewEhpadSupplement: true },
      ...{
        PrescriptionAld: false,
        PrescriptionAldAsked: true,
        AldForcing: false,
        AmoRightsForcing: true,
        AmcRightsForcing: false,
      },
    });
    // No old id may remain in the data to be sent. `originalPrescriptionId` still holds "p" on the
    // object, so this also shows that it does not travel.
    expect(buildParamJSon(prescription)).not.toMatch(/"(p|[tci]\d|a|v1)"/);
    const [first, second] = prescription.Treatments;
    const [care, typed] = first?.TreatmentCares ?? [];
    // Two cares remain of three, as the one with a BDK is not renewed. Intervals on calendar dates
    // are dropped too, but their type is kept in `oldCareIntervalType`.
    expect(first).toMatchObject({
      PrescriptionId: prescription.Id,
      EhpadSupplement: false,
      CareEndDate: march(14),
      TreatmentCares: { length: 2 },
      TreatmentIntervals: [],
      oldCareIntervalType: CareIntervalType.CalendarDates,
    });
    // Intervals that are not tied to dates are kept and must point to the new id of their
    // treatment.
    expect(second?.TreatmentIntervals).toMatchObject([{ TreatmentId: second?.Id }]);
    expect(care).toMatchObject({
      TreatmentId: first?.Id,
      TreatmentCareAgreement: null,
      AldRelated: false,
      AldQuestionAsked: false,
      AllowanceForcing: false,
    });
    // The typed information shares its care's id, so both have to change together.
    expect(typed).toMatchObject({
      WithoutNgapTreatmentCareInfoId: typed?.Id,
      WithoutNgapTreatmentCareInfo: { Id: typed?.Id },
    });
  });

  it("by extension keeps the date and loses the ends; editing changes nothing", () => {
    // Two separate objects are needed, as `initForEditingMode` changes the prescription in place.
    const [extended, edited] = [loaded(), loaded()];
    extended.initForEditingMode(ePrescriptionEditingMode.ExtendPrescription);
    expect(extended).toMatchObject({
      PrescriptionDate: march(1),
      Treatments: [{ CareEndDate: null }, { CareEndDate: null }],
    });
    edited.initForEditingMode(ePrescriptionEditingMode.EditPrescription);
    // The fixed ids make a freshly loaded prescription comparable with the edited one.
    expect(asSent(edited)).toEqual(asSent(loaded()));
    // Stopping is not a mode that this method can prepare, and it must fail loudly instead of
    // doing nothing.
    expect(() => edited.initForEditingMode(ePrescriptionEditingMode.StopPrescription)).toThrow(InvalidEnumException);
  });
});

describe("deleting", () => {
  // Line number 9 fits none of the positions below, so renumbering shows.
  const hn = () => aCare({ AllowanceCode: "HN", LineNumber: 9 });

  it("all treatments flags the stored ones with their acts, and drops the new ones", () => {
    const kept = aTreatment({ ...stored("t"), TreatmentCares: [aCare({ AgreementRequired: true })] });
    const prescription = aPrescription({ Treatments: [aTreatment(), kept] });
    expect(prescription.isTreatmentAgreementRequired()).toBe(true);
    prescription.removeAllTreatments();
    // The array must match in length as well, which proves that the new treatment is gone.
    expect(asSent(prescription).Treatments).toMatchObject([
      { Id: "t", isDeleted: true, TreatmentCares: [{ isDeleted: true }] },
    ]);
    // Deleted acts no longer count, although they are still in the list. With none left, "only HN"
    // is true.
    expect([prescription.isTreatmentAgreementRequired(), prescription.hasOnlyHNTreatmentCare()]).toEqual([false, true]);
  });

  it("drops stored treatments too where the flag doesn't travel", () => {
    // In this mode the list itself tells the server what is deleted, so even a stored treatment
    // leaves it.
    configure({ tsRuntimeMode: TsRuntimeMode.FullHtml });
    const prescription = aPrescription({ Treatments: [aTreatment(stored("t"))] });
    prescription.removeAllTreatments();
    expect(prescription.Treatments).toEqual([]);
  });

  it("the acts of the nomenclature numbers the others anew", () => {
    const prescription = aPrescription({
      Treatments: [aTreatment({ TreatmentCares: [hn(), aCare(), aCare(stored("c")), hn()] })],
    });
    expect(prescription.hasOnlyHNTreatmentCare()).toBe(false);
    prescription.deleteNonHnTreatmentCare();
    // The new act disappears and the stored one stays, flagged and without using up a number: the
    // two remaining acts become 1 and 2.
    expect(prescription.Treatments[0]?.TreatmentCares).toMatchObject([
      { LineNumber: 1 },
      { Id: "c", isDeleted: true },
      { LineNumber: 2 },
    ]);
    expect(prescription.hasOnlyHNTreatmentCare()).toBe(true);
  });
});

it("takes the flags of a copy only when told to, and keeps its own children", () => {
  const prescription = toObservable(aPrescription({ amcSupportAction: AmcSupportAction.SelectPatientFileAmc }));
  const patient = aPatient();
  prescription.setPatient(patient);
  const { Treatments } = prescription;
  // The copy takes `amcSupportAction` along, but a change to it must not reach the original before
  // `updateProperties`.
  const copy = prescription.cloneProperties();
  copy.AmcRightsForcing = true;
  expect([copy.amcSupportAction, prescription.AmcRightsForcing]).toEqual([
    AmcSupportAction.SelectPatientFileAmc,
    false,
  ]);
  const fields: string[] = [];
  // Bound after the copy was made and changed, so only the events of `updateProperties` are
  // collected.
  prescription.bind("change", ({ field }) => fields.push(field));
  prescription.updateProperties(copy);
  expect([prescription.AmcRightsForcing, fields.includes("AmcRightsForcing")]).toEqual([true, true]);
  // Identity is compared, not content: whoever holds the patient or the list of treatments must
  // still hold the right one after the update.
  expect([prescription.Patient === patient, prescription.Treatments === Treatments, Treatments.length]).toEqual([
    true,
    true,
    1,
  ]);
});

// Each row after the first spoils a complete prescription in one respect. An empty id or date
// counts as missing, and a work accident needs more than a blank `TreatmentWorkAccident`.
it.each<[Partial<Prescription>, boolean]>([
  [{}, true],
  [{ PrescriberId: Guid.empty() }, false],
  [{ PrescriptionDate: emptyDate() }, false],
  [{ RiskType: RiskType.Maternity }, false],
  [{ RiskType: RiskType.WorkAccident, TreatmentWorkAccident: new TreatmentWorkAccident() }, false],
])("with %j is complete for a prior agreement: %s", (values, isComplete) => {
  // The row's values are spread last, so its empty prescriber id replaces "doctor-1".
  expect(aPrescription({ PrescriberId: "doctor-1", ...values }).isPrescriptionCompleteForEPPrinting()).toBe(isComplete);
});
