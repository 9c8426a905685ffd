/*
 * Checks the questions asked before an invoicing and what their answers lead to. A summary of one
 * patient's invoicable care, from 5 to 20 March 2024, feeds either a started step, whose server
 * request or context is inspected, or a bare entry model, whose validation and secure type are
 * read directly. The last test covers the model of the mass invoicing page, built from raw server
 * data.
 */
import { expect, test } from "vitest";
import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { eSecureTypeMode } from "../../../codes/secureTypes/eSecureTypeMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { verdict } from "../../../records/settings/settings.fixture.js";
import { aRunContext } from "../../stack/run.fixture.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { InvoicingEntryJumper } from "./InvoicingEntryJumper.js";
import { InvoicingEntryModel } from "./InvoicingEntryModel.js";
import { MassInvoicingEntryModel } from "./mass/MassInvoicingEntryModel.js";

const { Paper, SV_Degraded, SV_Desynchro, SV_Mobile, SV_Visite, SV_Vitale } = SecureType;

/**
 * The given period fields are spread last and so override the defaults, which is how the tables
 * below set the card requirements. Without a read card, VitaleReadDate is null.
 */
function summaryOf(period: object = {}, isCardRead = true) {
  const InvoicableRdvPeriodInfo = {
    RdvCount: 4,
    PeriodBegin: day("05/03/2024", 8),
    PeriodEnd: day("20/03/2024", 8),
    PrescriptionIds: ["P1", "P2"],
    HpExecuteIds: ["H1"],
    ...period,
  };
  const InvoicablePatientInfo = {
    LastName: "Roy",
    FirstName: "anne",
    VitaleReadDate: isCardRead ? day("01/03/2024") : null,
  };
  return buildWithProperties(
    { PatientId: "patient-1", InvoicableRdvPeriodInfo, InvoicablePatientInfo },
    InvoicablePrescriptionSummaryInfo,
  );
}

function start(jumper = new InvoicingEntryJumper()) {
  const practice = openSteps();
  // The clock is set before the step is pushed, since the model takes its default limit from it.
  // 15 March lies within the period of care.
  practice.config.dateNow = day("15/03/2024");
  jumper.initPatient(null, summaryOf());
  return { ...practice, player: StepPlayer.push(jumper, aRunContext(InvoiceStepMode.InvoicingExistingPrescription)) };
}

test("the invoices are requested for all prescriptions, up to the end of the limit's day", () => {
  const { player, request } = start();
  const model = player.model(InvoicingEntryModel);
  expect(model.invoicingLimitDate).toEqual(day("15/03/2024"));
  model.set("invoicingLimitDate", day("12/03/2024"));
  model.set("paperMode", true);
  expect(player.validate()).toEqual([true]);
  player.screen.next();
  // Paper mode wins over any card requirement, and Paper travels as 1. The chosen day is stretched
  // to its last millisecond in local time; month 2 is March, as Date counts from 0.
  expect(request("GetInvoicesContext").params._invoicingPrescriptionSummaryInfo).toMatchObject({
    PatientId: "patient-1",
    PrescriptionIds: ["P1", "P2"],
    HpExecuteIds: ["H1"],
    SecureType: 1,
    LimitDateTime: new Date(2024, 2, 12, 23, 59, 59, 999).toISOString(),
  });
});

test("preset answers need no screen, and their limit is brought into the period of care", () => {
  // Fills in the answers that the user would have given, so the step goes on without showing its
  // screen.
  const fillTheModel = (model: InvoicingEntryModel) => Object.assign(model, { noHpSmartcard: true });
  const { player } = start(new InvoicingEntryJumper({ untilDate: day("31/03/2024"), fillTheModel }));
  expect(player.shown).toEqual([]);
  expect(player._invoiceStepContext.invoicingPrescriptionSummaryInfo).toMatchObject({
    LimitDateTime: new Date(2024, 2, 20, 23, 59, 59, 999),
    delayedDegradedSecureType: true,
  });
});

const bothCards = { CpsRequired: true, VitaleRequired: true };
const inTla = { AnyInvoicesToBeLoadedInTla: true };

// The order of the checks decides. Paper mode beats the mobile choice, and a missing Vitale card
// is looked at before a missing professional's card. Invoices meant for a reader but not loaded
// there need both cards, hence SV_Vitale. When no card is needed, the result is Paper if the
// summary already has a secure type, and SV_Degraded if not.
test.each([
  [bothCards, {}, SV_Vitale],
  [bothCards, { noHpSmartcard: true }, SV_Desynchro],
  [bothCards, { noVitaleCard: true }, SV_Degraded],
  [bothCards, { secureTypeMode: eSecureTypeMode.Mobile }, SV_Mobile],
  [bothCards, { secureTypeMode: eSecureTypeMode.Mobile, paperMode: true }, Paper],
  [inTla, {}, SV_Visite],
  [inTla, { noLoadInTla: true }, SV_Vitale],
  [{ AnyInvoicesInPaperMode: true }, {}, Paper],
  [{}, {}, SV_Degraded],
])("what needs %j is secured, given %j, as %i", (period, choices, expected) => {
  const model = Object.assign(new InvoicingEntryModel(null, summaryOf(period)), choices);
  expect([verdict(model), model.invoicingSecureType]).toEqual(["valid", expected]);
});

/**
 * Selection mode with nobody selected, which can't be invoiced.
 */
const nobody = { invoicingHpExecuteMode: eInvoicingHpExecuteMode.SelectedHp, selectedHpExecutes: [] };

// The first day of the period is still a valid limit, the day before isn't. With two mistakes at
// once, the empty selection is reported rather than the date. The first row passes and only an
// explicit false for noVitaleCard fails, so the model doesn't start with false when the card was
// never read.
test.each([
  [{}, "valid"],
  [{ invoicingLimitDate: day("05/03/2024") }, "valid"],
  [{ invoicingLimitDate: null }, "invoicingLimitDate: Date limite de facturation requise"],
  [{ invoicingLimitDate: day("04/03/2024") }, "invoicingLimitDate: Date limite de facturation invalide"],
  [
    { invoicingLimitDate: day("04/03/2024"), invoicingHpExecuteOptions: nobody },
    "invoicingHpExecuteOptions.selectedHpExecutes: Facturation",
  ],
  [{ noVitaleCard: false }, "invoicingLimitDate: Données de la carte Vitale absentes"],
])("for a patient whose card was never read, %j is %s", (choices, expected) => {
  expect(verdict(Object.assign(new InvoicingEntryModel(null, summaryOf(inTla, false)), choices))).toBe(expected);
});

test("the rows of a mass invoicing arrive ready to be checked", () => {
  const model = buildWithProperties(
    { GridItems: [{ PatientId: "A", lockedMessage: "" }], InvoicablePeriodEndDate: null },
    MassInvoicingEntryModel,
  );
  // The row takes its id from PatientId, and an empty lockedMessage means it isn't locked.
  expect([...model.GridItems]).toMatchObject([{ id: "A", isCheckable: true, isLocked: false }]);
  // The null end date from the server replaces the default of now, which leads to the sentence for
  // no appointments.
  expect(model.getInvoicablePeriodText()).toBe("Aucun rendez-vous n'est facturable pour les infirmiers sélectionnés.");
});
