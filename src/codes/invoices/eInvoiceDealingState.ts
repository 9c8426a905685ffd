import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { InvoicingFlowType, InvoicingFlowTypeHelper } from "./InvoicingFlowType.js";

/** How far the payment of an invoice, or of one of its parts, has come. */
export enum eInvoiceDealingState {
  NoExpectedPayment = 0,
  NotYetTransmitted = 1,
  /** An insurer's return is missing, or defers the payment. */
  InProgress = 2,
  Deferred = 3,
  Rejected = 4,
  /** An insurer paid less than asked. */
  Anomaly = 5,
  Regularized = 6,
  Paid = 7,
  /** The user has seen the money. */
  Cashed = 8,
  /** A cancellation DRE took the complementary part back. */
  DreCancelled = 9,
  Cancelled = 10,
  CanceledWithAsset = 11,
}

const { NoExpectedPayment, NotYetTransmitted, InProgress } = eInvoiceDealingState;

interface NewInvoice {
  readonly FlowType: InvoicingFlowType;
  readonly TotalAmoMax: number;
  readonly TotalAmcMax: number;
  readonly TotalPatientToPay: number;
  readonly AmoPayingThird: boolean | null;
  readonly AmcPayingThird: boolean | null;
  AmoHadSsiadPartDealingState?: eInvoiceDealingState;
  AmcPartDealingState?: eInvoiceDealingState;
  PatientPartDealingState?: eInvoiceDealingState;
  InvoiceDealingState?: eInvoiceDealingState;
}

const { toText, dataSource } = enumHelper(
  eInvoiceDealingState,
  chooseBy(
    "svEnums.eInvoiceDealingState",
    {
      [eInvoiceDealingState.NoExpectedPayment]: "Pas de paiement attendu",
      [eInvoiceDealingState.NotYetTransmitted]: "Facture non transmise",
      [eInvoiceDealingState.InProgress]: "En cours",
      [eInvoiceDealingState.Deferred]: "Différé",
      [eInvoiceDealingState.Rejected]: "Rejeté",
      [eInvoiceDealingState.Anomaly]: "Anomalie",
      [eInvoiceDealingState.Regularized]: "Régularisé",
      [eInvoiceDealingState.Paid]: "Payé",
      [eInvoiceDealingState.Cashed]: "Encaissé",
      [eInvoiceDealingState.DreCancelled]: "Part mutuelle annulée",
      [eInvoiceDealingState.Cancelled]: "Annulée",
      [eInvoiceDealingState.CanceledWithAsset]: "Annulée avec avoir",
    },
    "Non défini",
  ),
);

export const eInvoiceDealingStateHelper = {
  toText,
  toTextForPart: (state: eInvoiceDealingState | null | undefined): string =>
    state === InProgress ? "En attente de RSP" : toText(state),

  getDataSource: dataSource,

  /** Sets the states of an invoice that is about to be saved for the first time. */
  determineNewInvoiceDealingState(invoice: NewInvoice): void {
    const { FlowType, TotalAmoMax, TotalAmcMax, TotalPatientToPay, AmoPayingThird, AmcPayingThird } = invoice;
    const isAmcInFse = FlowType === InvoicingFlowType.Fse_Only;

    const amo = stateOfPart(TotalAmoMax, AmoPayingThird, InvoicingFlowTypeHelper.isFseAtLeast(FlowType));
    const amc = stateOfPart(TotalAmcMax, AmcPayingThird, isAmcInFse || InvoicingFlowTypeHelper.isDreAtLeast(FlowType));
    const patient = TotalPatientToPay === 0 ? NoExpectedPayment : InProgress;

    const parts = [amo, amc, patient];
    invoice.AmoHadSsiadPartDealingState = amo;
    invoice.AmcPartDealingState = amc;
    invoice.PatientPartDealingState = patient;
    invoice.InvoiceDealingState =
      [NotYetTransmitted, InProgress].find((state) => parts.includes(state)) ?? NoExpectedPayment;
  },
};

/** The state of an insurer's part. A claim on paper is on its way at once. */
function stateOfPart(total: number, isThirdPaying: boolean | null, isElectronic: boolean): eInvoiceDealingState {
  if (total === 0 || isThirdPaying === false) return NoExpectedPayment;
  return isElectronic ? NotYetTransmitted : InProgress;
}
