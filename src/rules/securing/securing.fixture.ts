/*
 * Sets up what the tests of securing share: a practice with a fixed date, a simulated card dialog,
 * and invoices, patients and rights to run through it. The builders take partial values that
 * override their defaults, so a test names just what matters to it. securingPractice and
 * cardDialogs change shared state, the latter by stubbing the engine's factory, so a test calls
 * them before the code that it exercises.
 */
import { vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import type { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport, anInvoice, priced } from "../../records/invoices/invoices.fixture.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { aPatient } from "../../records/people/people.fixture.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import type { ADRiQueryResult } from "../../records/vitale/frame/ADRiQueryResult.js";
import { adriAnswer, chosenCard } from "../../records/vitale/vitale.fixture.js";
import type { SanteUiManager } from "../../services/cardApi/SanteUiManager.js";
import { engine, globals } from "../../shared.js";

/** A practice on 31 March 2024, the date of `anInvoice`. */
export function securingPractice() {
  const practice = newPractice();
  // Months count from zero, so 2 is March.
  practice.config.dateNow = new Date(2024, 2, 31);
  // A function, so that a test sees the alerts raised up to the moment it asks.
  const titles = () => practice.alerts().map(({ title }) => title);
  return { ...practice, settings: InvoicingParameter.current(), titles, done: vi.fn() };
}

/** The card dialogs of a workstation, whose user types "1234" or gives up. `asked` tells which cards were asked for. */
export function cardDialogs({ givesUp = false } = {}) {
  const asked: string[] = [];
  // It answers at once, within the call, so a test need not wait for a user.
  const askForCardsInsertion = vi.fn<SanteUiManager["askForCardsInsertion"]>((reply, _patient, _hp, cps, vitale) => {
    // Fails the test when the code under test opens the dialog without closing the popup first.
    if (globals.TheWaitPopupManager.isOpen()) throw new Error("The wait popup covers the card dialog.");
    // Gives "CPS+Vitale", "CPS" or "Vitale", and an empty string if neither card is required.
    asked.push([cps && "CPS", vitale && "Vitale"].filter(Boolean).join("+"));
    // The PIN code belongs to the CPS, so a request for the Vitale card alone gets an empty one.
    const cards = { cpsResourceName: "CPS-1", readerResourceName: "LECTEUR", cp: cps ? "1234" : "" };
    // The close function runs its continuation immediately. After a refusal the cards are null, as
    // the callers of the dialog expect.
    reply(!givesUp, (_success, then) => then(), givesUp ? null : cards);
  });
  // The rest of the factory is spread in, so that only build is replaced.
  stubEngine({
    Factory: { ...engine.Factory, build: () => ({ getSanteUiManager: () => ({ askForCardsInsertion }) }) },
  });
  return { asked, askForCardsInsertion };
}

/**
 * The card put on file equals a fresh chosenCard(), so a test that reads that same card sees no
 * change.
 */
export function aCardHolder(Id = "patient-1", values: Partial<Patient> = {}): Patient {
  const patient = aPatient({ Id, VitaleRead: true, ...values });
  patient.setVitale(chosenCard());
  return patient;
}

/** One priced act. */
export function invoiceOf(InvoiceNumber: number, type: SecureType, values: Partial<Invoice> = {}): Invoice {
  // The patient is settled first so that PatientId agrees with it, also when a test passes its
  // own.
  const Patient = values.Patient ?? aCardHolder();
  return priced(anInvoice([aLine()], { InvoiceNumber, SecureType: type, Patient, PatientId: Patient.Id, ...values }));
}

/**
 * The patient is a required argument, for tests that need several invoices to share one. The
 * number is 1 unless values gives another.
 */
export const degradedInvoiceOf = (Patient: Patient, values: Partial<Invoice> = {}): Invoice =>
  invoiceOf(1, SecureType.SV_Degraded, { Patient, ...values });

export const adriRights = (values: Partial<AmoSupport> = {}): AmoSupport =>
  anAmoSupport({ AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi, ...values });

/** What the rights service answers for a date. */
export const answerFor = (ReferenceDate: Date, complementary: AmcSupportBase | null = null): ADRiQueryResult => ({
  ReferenceDate,
  Vitale: adriAnswer(),
  // Each call builds a new support, whereas the complementary is the same object every time.
  getAmoSupportFromADRi: () => adriRights(),
  getAmcSupportFromADRi: () => complementary,
});
