import { expect, test } from "vitest";
import { SvStandardizedFileType, SvStandardizedFileTypeHelper } from "../amcPhase/SvStandardizedFileType.js";
import { FinalizeSecuringMode } from "../secureTypes/FinalizeSecuringMode.js";
import { FseDreState, FseDreStateHelper } from "../transmission/FseDreState.js";
import { LotState, LotStateHelper } from "../transmission/LotState.js";
import { eInvoiceDealingState, eInvoiceDealingStateHelper } from "./eInvoiceDealingState.js";
import { InvoicingFlowType } from "./InvoicingFlowType.js";

const unknown = 42 as FseDreState;

test("thresholds follow the life of an FSE or DRE", () => {
  const { isBatched, isToDreCancellation, isAtLeastCanceled, isCanceled, toText } = FseDreStateHelper;
  const { BatchAssigned, BatchedToSecurise, BatchedToReTransmit, BatchedTransmited } = FseDreState;
  expect([BatchAssigned, BatchedToSecurise, unknown, null].map(isBatched)).toEqual([false, true, true, false]);
  expect([BatchedToReTransmit, BatchedTransmited, null].map(isToDreCancellation)).toEqual([false, true, false]);
  const canceled = [FseDreState.RejectedByUser, FseDreState.PaidAndCanceled, FseDreState.Canceled];
  expect(canceled.map(isAtLeastCanceled)).toEqual([false, true, true]);
  expect(canceled.map(isCanceled)).toEqual([false, true, true]);
  expect(isAtLeastCanceled(unknown)).toBe(false);
  expect(() => isCanceled(unknown)).toThrow("dans l'enum « FseDreState »");
  expect([FseDreState.None, unknown, null].map((state) => toText(state))).toEqual(["", "Non défini", "Non défini"]);
});

test("only a securing that was put off can be finished", () => {
  const { toFinalizeSecurityMode } = FseDreStateHelper;
  expect(toFinalizeSecurityMode(FseDreState.ToFinalizeDegraded)).toBe(FinalizeSecuringMode.FinalizeDegradedSecurity);
  expect(toFinalizeSecurityMode(FseDreState.ToFinalizeSecurisationTla)).toBe(
    FinalizeSecuringMode.FinalizeVitaleDesynchroSecurity,
  );
  expect(() => toFinalizeSecurityMode(FseDreState.Loaded)).toThrow("La valeur « Loaded »");
});

test.each([
  // Flow, AMO and AMC totals, patient's part, third paying: states of the AMO, AMC and patient parts and of the invoice.
  ["Fse_And_Drp", 10, 5, 0, true, true, "NotYetTransmitted InProgress NoExpectedPayment NotYetTransmitted"],
  ["Fse_And_Dre", 10, 5, 1, true, true, "NotYetTransmitted NotYetTransmitted InProgress NotYetTransmitted"],
  ["Fse_Only", 0, 5, 0, true, true, "NoExpectedPayment NotYetTransmitted NoExpectedPayment NotYetTransmitted"],
  ["Fsp_Only", 10, 5, 15, false, false, "NoExpectedPayment NoExpectedPayment InProgress InProgress"],
  ["Dr_HadSsiad", 10, 0, 0, null, true, "InProgress NoExpectedPayment NoExpectedPayment InProgress"],
  ["Fse_Only", 0, 0, 0, true, true, "NoExpectedPayment NoExpectedPayment NoExpectedPayment NoExpectedPayment"],
] as const)("a new invoice %s of %d + %d, patient %d", (flow, amo, amc, patient, amoThird, amcThird, expected) => {
  const invoice = {
    FlowType: InvoicingFlowType[flow],
    TotalAmoMax: amo,
    TotalAmcMax: amc,
    TotalPatientToPay: patient,
    AmoPayingThird: amoThird,
    AmcPayingThird: amcThird,
    AmoHadSsiadPartDealingState: eInvoiceDealingState.Paid,
    AmcPartDealingState: eInvoiceDealingState.Paid,
    PatientPartDealingState: eInvoiceDealingState.Paid,
    InvoiceDealingState: eInvoiceDealingState.Paid,
  };
  eInvoiceDealingStateHelper.determineNewInvoiceDealingState(invoice);
  const { AmoHadSsiadPartDealingState, AmcPartDealingState, PatientPartDealingState, InvoiceDealingState } = invoice;
  const states = [AmoHadSsiadPartDealingState, AmcPartDealingState, PatientPartDealingState, InvoiceDealingState];
  expect(states.map((state) => eInvoiceDealingState[state]).join(" ")).toBe(expected);
});

test("a lot can be sent until it has left, and again once it was rebuilt", () => {
  const { isToTransmit, isCancelable } = LotStateHelper;
  const { Prepared, ToPutInFile, InFileToTransmit, InFileTransmitted, NegativeArl, ReconstitutedToSecurise } = LotState;
  const states = [Prepared, ToPutInFile, InFileToTransmit, InFileTransmitted, NegativeArl, ReconstitutedToSecurise];
  expect(states.map(isToTransmit)).toEqual([true, true, true, false, false, true]);
  expect(states.map(isCancelable)).toEqual([true, true, false, false, false, false]);
});

test("a normed file of unknown kind can't be imported", () => {
  const { toTNormedFileType } = SvStandardizedFileTypeHelper;
  expect(() => toTNormedFileType(SvStandardizedFileType.None)).toThrow(
    "Impossible de convertir un type de fichier normé inconnu",
  );
  expect(() => toTNormedFileType(7 as SvStandardizedFileType)).toThrow("« SvStandardizedFileType »");
});
