/*
 * Plays whole ways through the engine, from sign-in to stored prescriptions and invoices, in a
 * browser page whose messages a `Host` answers. `openPhone` makes the host and a signed-in `User`;
 * the tests then call an entry point such as `startInvoicing`, fill the screens in the order in
 * which they come, and check what was sent and what the server keeps. The order of the messages
 * matters, so several tests compare it as a list. After a test, an error that the page has
 * reported fails it, whatever else was checked.
 */
import { afterEach, expect, test } from "vitest";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { CmuOrAmeType } from "../../src/codes/amc/CmuOrAmeType.js";
import { EditingAldQuestionResponse } from "../../src/codes/amo/EditingAldQuestionResponse.js";
import { CareLocationType } from "../../src/codes/prescriptions/CareLocationType.js";
import { ePrescriptionSavingMode } from "../../src/codes/prescriptions/ePrescriptionSavingMode.js";
import { eTreatmentEditableLevel } from "../../src/codes/prescriptions/eTreatmentEditableLevel.js";
import { RdvCareLocationType } from "../../src/codes/prescriptions/RdvCareLocationType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { openBrowserPage } from "../roads/BrowserPage.js";
import { groupsOf } from "../roads/cardServices.js";
import { Host } from "../roads/Host.js";
import { InvoicingRoad } from "../roads/InvoicingRoad.js";
import type { Json } from "../roads/json.js";
import { insurerCode } from "../roads/PracticeServer.js";
import { attestation, cardWith, disease, header, invoicesScreen, summary, User } from "../roads/User.js";
import { useHostPage } from "./useHostPage.js";

const hostPage = useHostPage();
const saved = "PW_PrescriptionSaved";

afterEach(() => expect(hostPage.errors).toEqual([]));

async function openPhone(serviceName?: string, secureType?: SecureType) {
  const host = await Host.open(await openBrowserPage(hostPage), serviceName);
  const user = new User(host);
  await user.signIn(secureType);
  return { host, user, server: host.server };
}

test.each(["TarvoOlvaMobile", "QuinelOlvaMobile"])(
  "in %s a card gives a patient, whose prescription is entered, edited, consulted and renewed",
  async (serviceName) => {
    const { host, user, server } = await openPhone(serviceName);
    // These are functions because the flow saves three times, and each call has to look at the
    // latest request or at the prescription as it is stored by then.
    const lastSave = () => host.requestsOf("Invoice/SavePrescription").at(-1).params._prescriptionSavingInfo;
    const savedId = () => host.requestsOf(saved).at(-1).data.prescriptionId;
    const actsOf = (id: string) =>
      server.getPrescription(id).Treatments[0].TreatmentCares.map((care: Json) => `${care.Hour} ${care.ngap.NgapName}`);

    const patient = await user.admit();
    expect(patient).toMatchObject({
      FirstName: "PIERRE",
      Birthday: "15/01/1970",
      SocialSecurityNumber: "170017500100109",
      VitaleRead: true,
    });

    await host.call("createPrescription", patient, null);
    await user.fill("PW_EditPrescriptionHeader", header);
    await user.fill("PW_SelectAmoDataToEdit", {});
    await user.fill("PW_SelectAmcSupportAction", attestation({ AmcCode: insurerCode }));
    await user.fill("PW_EditAmoSupportedCareType", disease);
    // A dressing at 08:00 for ten days. The last day counts, so care that begins on 1 March ends
    // on 10 March.
    await user.fill("PW_CreateTreatment", user.treatment({ "08:00": ["PLU"] }, 10));
    expect(user.view).toMatchObject({
      secureTypeText: "SV Visite (TLA)",
      prescriberDescription: "FONTAINE Henri",
      amoCoverage: "CPAM DE PARIS, Tiers-payant",
      riskTypeText: "Maladie",
      treatments: [{ beginDate: "2021-03-01T00:00:00", endDate: "2021-03-10T00:00:00" }],
    });
    await user.save();
    const id = savedId();
    expect(lastSave().SavingMode).toBe(ePrescriptionSavingMode.CreatePrescription);
    expect(actsOf(id)).toEqual(["08:00:00 PLU"]);

    await host.call("editOrConsultPrescription", server.getPrescription(id));
    await user.jump("PW_EditTreatment", user.view.treatments[0].id);
    await user.validate("PW_EditTreatment", { cares: [...user.view.cares, user.care("18:00", "IM")] });
    await user.save();
    expect(lastSave().SavingMode).toBe(ePrescriptionSavingMode.EditPrescription);
    expect(actsOf(savedId())).toEqual(["08:00:00 PLU", "18:00:00 IM"]);
    const edited = server.getPrescription(savedId());
    expect(edited).toMatchObject({ PrescriptionDate: "2021-03-01T00:00:00.000", AmcSupport: { AmcCode: insurerCode } });

    // A copy marks the treatment as invoiced and leaves `edited` as it was, which is still needed
    // to compare ids after the renewal.
    const invoiced = {
      ...edited,
      Treatments: [{ ...edited.Treatments[0], editableLevel: eTreatmentEditableLevel.Invoiced }],
    };
    await host.call("editOrConsultPrescription", invoiced);
    await user.jump("PW_EditTreatment", user.view.treatments[0].id);
    expect(user.view.cares).toMatchObject([{ hour: "08:00:00" }, { hour: "18:00:00" }]);
    await host.answer("PW_EditTreatment", { action: "Back" });
    await user.save();
    await host.answer(summary, { action: "Cancel" });
    // Still two, the creation and the edition: saving after a mere consultation of invoiced care
    // sends nothing.
    expect(host.requestsOf("Invoice/SavePrescription")).toHaveLength(2);

    await host.call("renewPrescription", invoiced);
    await user.fill("PW_EditPrescriptionHeader", { ...header, prescriptionDate: "2021-03-11T00:00:00" });
    await user.jump("PW_EditTreatment", user.view.treatments[0].id);
    // The treatment gives ten days from the 11th on; its own acts are replaced by those on the
    // screen, because `cares` comes after the spread.
    await user.validate("PW_EditTreatment", { ...user.treatment({}, 10, 11), cares: user.view.cares });
    await user.save();
    const renewed = server.getPrescription(savedId());
    expect(lastSave()).toMatchObject({
      SavingMode: ePrescriptionSavingMode.RenewPrescription,
      OriginalPrescriptionId: edited.Id,
    });
    expect(actsOf(renewed.Id)).toEqual(["08:00:00 PLU", "18:00:00 IM"]);
    expect(renewed.Treatments).toMatchObject([{ CareBeginDate: "2021-03-11T00:00:00.000" }]);
    // The ids of the prescription, its AMC support, its first treatment and that one's first act.
    // A renewal has to get new ones throughout, or the two prescriptions would share a record.
    const idsOf = ({ Id, AmcSupportId, Treatments: [first] }: Json) => [
      Id,
      AmcSupportId,
      first.Id,
      first.TreatmentCares[0].Id,
    ];
    expect(idsOf(renewed).filter((each) => idsOf(edited).includes(each))).toEqual([]);
    // No screen is left open and the step jumper has been dropped, so nothing of this flow remains
    // on the page.
    expect([host.screens, await host.read("TheStepJumper === null")]).toEqual([[], true]);
  },
);

/** Twice a dressing (12.60), an injection at half its price (1.58), their IFA (2.50) and MCI (5.00). */
const correctedTotals = { TotalAmount: 43.36, TotalAmo: 26.02, TotalAmc: 16.3, TotalPatient: 1.04 };

// The AMC's share is lowered by hand: 17.34 would be its part of 43.36 after the AMO's 26.02, but
// 5.04 for the first dressing becomes 4.00. The AMC then pays 16.30, and the missing 1.04 falls to
// the patient.
test("home visits are invoiced with a mutual in third paying, whose part the user corrects", async () => {
  const { host, user, server } = await openPhone();
  await new InvoicingRoad(user, await user.admit()).play();

  const subjects = host.subjects();
  // What follows the last summary screen has a fixed order: the prescription is stored first, the
  // number is locked before `STS_Tarification`, and the invoice is stored only after
  // `SSV_FormaterFactures`. `toEqual` also refuses a message too many.
  expect(subjects.slice(subjects.lastIndexOf(summary) + 1)).toEqual([
    "Invoice/SavePrescription",
    "Invoice/GetInvoicesContext",
    "Invoice/LockNextInvoiceCount",
    "Invoice/GetAmcNormedTablesManager",
    "AmcConventionList",
    "STS_Tarification",
    "EditInvoiceItems",
    "EditAmcAmount",
    "SSV_FormaterFactures",
    "Invoice/SaveInvoices",
    "Invoice/AssertInvoicesExistence",
    saved,
  ]);
  // The four lines of one day's visit, with amounts in cents padded with zeros: 12.60 is 0001260.
  // The AMO pays 60 %, 0000756; for 1.58 that is 0.948, rounded to 0000095, and the AMC gets the
  // remaining 0000063.
  const visit = (P02: string, dressing: object) => [
    { P02, P04: "AMI", P08: "000400", P06: "0001260", P13: "060", P14: "0000756", ...dressing },
    { P02, P04: "AMI", P08: "000050", P06: "0000158", P14: "0000095", P15: "0000063" },
    { P02, P03: "IFA", P04: "0000250", P09: "0000150", P10: "0000100" },
    { P02, P04: "MCI", P06: "0000500", P14: "0000300", P15: "0000200" },
  ];
  // One invoice is formatted, for both days. Its totals follow from the lines: 4336 in all less
  // 2602 for the AMO leaves 1734, and the forced amount brings the AMC down by 104 to 1630.
  expect(host.requestsOf("SSV_FormaterFactures").map(groupsOf)).toMatchObject([
    {
      G1110: { P01: "000000041", P03: "202104150000" },
      G1120: { P01: "34620002", P02: "5", P03: "ROUSSEL", P06: "24" },
      G1130: { P02: "1700175001001", P03: "09", P04: "197001150000", P08: "0100" },
      G1211: { P01: "34110003", P03: "202103010000" },
      G1310: { P01: "01", P02: "751", P03: "0001" },
      G1321: { P02: insurerCode, P09: "AMC.EXAMPLE" },
      G1330: { P01: insurerCode, P02: expect.stringContaining("MU") },
      // Group 2010 tells that an amount was forced.
      G16X0: [
        ...visit("202103010000", { P15: "0000400", G2010: { P02: "1" } }),
        ...visit("202103020000", { P15: "0000504" }),
      ],
      G1910: { P01: "008", P02: "00004336", P03: "00002602", P04: "00001734", P05: "00001630", P06: "00001630" },
    },
  ]);
  const FseDres = [{ BinaryDatas: "FSE 000000041" }, { BinaryDatas: "DRE 000000041" }];
  expect(server.invoices).toMatchObject([
    { InvoiceNumber: 41, SecureType: SecureType.SV_Visite, ...correctedTotals, FseDres },
  ]);
  expect(host.requestsOf("Invoice/AssertInvoicesExistence")).toMatchObject([{ params: { _invoiceNumbers: [41] } }]);
  // The saved message names the one prescription that the server holds, so invoicing hasn't stored
  // a second one.
  expect([...server.prescriptions.keys()]).toEqual([host.requestsOf(saved)[0].data.prescriptionId]);
});

test("after initParams the same page loads its tables again, and invoices a second time", async () => {
  const { host, user, server } = await openPhone();
  const patient = await user.admit();
  await new InvoicingRoad(user, patient).play();
  await user.signIn();
  expect(await new InvoicingRoad(user, patient, { firstDay: 15 }).play()).toBe(saved);

  // Requested twice: the tables of the first round aren't used again after the new sign-in.
  expect(host.requestsOf("Invoice/GetTreatmentEditingContext")).toHaveLength(2);
  expect(server.invoices).toMatchObject([
    { InvoiceNumber: 41, PeriodBegin: "2021-03-01T08:00:00", ...correctedTotals },
    { InvoiceNumber: 42, PeriodBegin: "2021-03-15T08:00:00", ...correctedTotals },
  ]);
});

/** An injection at home on two days: 3.15, its IFA (2.50) and its MAU (1.35) each time. */
async function invoiceInjections(user: User): Promise<void> {
  await user.jump("PW_CreateTreatment");
  const cares = [{ ...user.care("08:00", "IM"), ald: user.view.allAld }];
  await user.validate("PW_CreateTreatment", { ...user.treatment({}, 2), cares });
  await user.save();
  expect([user.host.screens, await user.isAtInvoices()]).toEqual([[], true]);
  await user.host.run(invoicesScreen.confirm);
  // On paper nothing is formatted for the card: the message just before the invoice is stored
  // isn't one of the SSV.
  expect(user.host.subjects().slice(-4)).toEqual([
    expect.not.stringContaining("SSV"),
    "Invoice/SaveInvoices",
    "Invoice/AssertInvoicesExistence",
    saved,
  ]);
}

test("on paper, the AMO pays all the care of a long-term illness", async () => {
  const { host, user, server } = await openPhone(undefined, SecureType.Paper);
  await host.call("startInvoicing", await user.admit(cardWith({ ald: "1" })));
  await user.fill("PW_EditPrescriptionHeader", header);
  await user.fill("PW_SelectAmcSupportAction", { amc: AmcSupportAction.IgnoreAmcSupport });
  // This question comes before the type of care here, where the card tells of a long-term illness;
  // the CMU-C test, with the usual card, goes straight on to the type of care.
  await user.fill("PW_EditAmoSupportedCareType_SpecificAld", {
    aldSpecificQuestionResponse: EditingAldQuestionResponse.AllAldCare,
  });
  await user.validate("PW_EditAmoSupportedCareType", disease);
  await invoiceInjections(user);

  const totals = { TotalAmount: 14, TotalAmo: 14, TotalAmc: 0, TotalPatientToPay: 0 };
  // Two days with an injection, its IFA and its MAU make six lines. The AMO takes each at 100 %,
  // so the 14.00 leave nothing to the AMC or the patient.
  const InvoiceItems = Array(6).fill({ AmoRate: 100, ExemptionCode: "4" });
  expect(server.invoices).toMatchObject([{ SecureType: SecureType.Paper, ...totals, InvoiceItems, FseDres: [] }]);
});

test("on paper, the CMU-C pays what the AMO leaves", async () => {
  const { host, user, server } = await openPhone(undefined, SecureType.Paper);
  await host.call("startInvoicing", await user.admit());
  await user.fill("PW_EditPrescriptionHeader", header);
  await user.fill(
    "PW_SelectAmcSupportAction",
    attestation({ CmuOrAmeType: CmuOrAmeType.CmuC, ManagementType: AmcManagementType.Single }),
  );
  await user.fill("PW_EditAmoSupportedCareType", disease);
  await invoiceInjections(user);

  // The AMO pays 60 % of 14.00, which is 8.40, and the remaining 5.60 goes to the AMC instead of
  // the patient.
  const totals = { TotalAmount: 14, TotalAmo: 8.4, TotalAmc: 5.6, TotalPatientToPay: 0 };
  expect(server.invoices).toMatchObject([
    { SecureType: SecureType.Paper, ...totals, AmcPayingThird: true, FseDres: [] },
  ]);
});

test("the agenda learns the increases of its appointments", async () => {
  const { host, server } = await openPhone();
  const [injection, dressing] = [server.ngap("IM"), server.ngap("PLU")];
  const rdv = (Id: string, CareLocation = RdvCareLocationType.None) => ({
    Id,
    CareLocation,
    RdvDateTime: "2021-03-01T21:00:00",
  });
  // The tables are flat and tied by ids: an appointment to its act, and an act to its treatment.
  // The rules are therefore taken out of the acts and sent beside them. The dressing and office
  // appointments share act C2.
  const input = {
    rdvs: [rdv("night"), rdv("dressing"), rdv("office", RdvCareLocationType.Cabinet)],
    rdvTreatmentCares: [
      { RdvId: "night", TreatmentCareId: "C1" },
      { RdvId: "dressing", TreatmentCareId: "C2" },
      { RdvId: "office", TreatmentCareId: "C2" },
    ],
    treatmentCares: [
      { Id: "C1", TreatmentId: "T", NgapId: injection.Id, IncreaseCode: "N" },
      { Id: "C2", TreatmentId: "T", NgapId: dressing.Id },
    ],
    treatments: [{ Id: "T", CareLocation: CareLocationType.Domicile }],
    ngaps: [injection, dressing].map(({ NgapRules, ...ngap }) => ngap),
    ngapRules: [injection, dressing].flatMap(({ NgapRules }) => NgapRules),
  };
  // The night comes from the code N of the act, not from the hour, since the dressing at 21:00 has
  // none. An injection at home brings the MAU and a dressing the MCI. The office visit has the
  // same act as the dressing, but its own location goes before the treatment's and takes the
  // increase away.
  expect((await host.ask("getMajorationsForRdvs", [input])).data).toEqual([
    { rdvId: "night", hasMau: true, hasMci: false, hasNight: true },
    { rdvId: "dressing", hasMau: false, hasMci: true, hasNight: false },
    { rdvId: "office", hasMau: false, hasMci: false, hasNight: false },
  ]);
  expect(host.subjects()).toEqual([]);
});

test("the patient's form gets the coverages of a regime, from tables that are requested once", async () => {
  const { host } = await openPhone();
  const ask = (localPlan: boolean) =>
    host.ask("getSupportedAmoCoverages", [
      { regimeCode: "01", localPlan, aldBeneficiary: false, currentAmoCoverageValue: "Non exonéré" },
    ]);
  const [general, local] = [await ask(false), await ask(true)];

  expect(general.selectedAmoCoverage).toEqual({ value: "Non exonéré", text: expect.stringContaining("60") });
  expect(general.supportedAmoCoverages).toContainEqual(general.selectedAmoCoverage);
  expect(general.supportedAmoCoverages).toContainEqual({
    value: "100 % toutes prestations",
    text: expect.stringContaining("100"),
  });
  // With the local plan the same value stands for 90 % instead of 60 %.
  expect(local.selectedAmoCoverage.text).toContain("90");
  expect(host.subjects()).toEqual(["Invoice/GetAmoRateGettingContext"]);
});
