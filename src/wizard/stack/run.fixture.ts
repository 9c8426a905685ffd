/*
 * Lets a test drive an invoicing run without a display: steps with a trivial model, a wizard that
 * records what it would show, a run context and a simulated practice. A displayed step lands in
 * the wizard's shown list, and the test moves on by calling the next callback kept there. What the
 * run sends to the server is read from server.sent, where the test answers the newest request, for
 * instance through answerSave. Notifications go to a plain list of strings instead of the user.
 */
import { vi } from "vitest";
import type { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import type { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { last } from "../../foundation/lists/elements.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import { initNavigationObjectId } from "../../simulation/practice/NavigationObjects.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { InvoiceContextBuilder } from "../../simulation/server/InvoiceContextBuilder.js";
import { InvoiceStepJumper } from "../steps/jumpers/InvoiceStepJumper.js";
import { InvoiceStepInvoiceCreatingWizard } from "./InvoiceStepInvoiceCreatingWizard.js";

interface StepOptions {
  isSilent?: boolean;
  isInvoicing?: boolean;
  isValid?: () => boolean;
  /** In place of the routing. */
  next?: () => void;
}

/** A step whose model has nothing to edit. */
export class EmptyStep extends InvoiceStepJumper {
  constructor(
    readonly step: InvoiceStep,
    readonly options: StepOptions = {},
  ) {
    super();
  }

  getStep = () => this.step;
  isUiJumper = () => !this.options.isSilent;
  isPrescriptionJumper = () => !this.options.isInvoicing;

  _getModel(): object {
    // The refusal is reported only when isValid returns exactly false, so a step without that
    // option passes. isValid is asked at each validation, so its answer may change between two of
    // them. The title carries the step's value, which tells a test which step refused.
    const refusal = new InputsValidationResult("", "À corriger.", `Étape ${this.step}`);
    return {
      validateInputs: (report: (result: InputsValidationResult) => void) =>
        report(this.options.isValid?.() === false ? refusal : new InputsValidationResult(true)),
    };
  }

  /**
   * Calls back at once and with the same model, so nothing asynchronous comes between the steps.
   */
  override initContextNoUi(model: object, callback: (model: object) => void): void {
    callback(model);
  }

  override _showNextJumper(): void {
    if (this.options.next) this.options.next();
    else super._showNextJumper();
  }
}

/** Notes what a real wizard would show. */
export class ScreenlessWizard extends InvoiceStepInvoiceCreatingWizard {
  /**
   * Entries stand in the order of display and nothing here removes them, so a step that is shown
   * twice appears twice.
   */
  readonly shown: { jumper: InvoiceStepJumper; next: () => void; model: object }[] = [];
  /**
   * These mocks are instance fields, so their calls are counted for each wizard separately.
   */
  override _popUI = vi.fn();
  override terminate = vi.fn();

  override _showUi(jumper: InvoiceStepJumper, next: () => void, model: object): void {
    this.shown.push({ jumper, next, model });
  }

  get steps(): InvoiceStep[] {
    return this._jumpers.map((jumper) => jumper.getStep());
  }
}

export function aRunContext(mode: InvoiceStepMode, prescription?: Prescription): InvoiceStepContext {
  const context = Object.assign(new InvoiceStepContext(), { invoiceStepMode: mode });
  if (prescription) context.setPrescription(toObservable(prescription));
  return context;
}

/** The simulated practice, in which no regional holiday is left to decide, with the answers of an invoicing. */
export function openWizardPractice() {
  const practice = openPractice();
  const { server } = practice;
  resetWaitPopup();
  const notices: string[] = [];
  // The kinds are read before the stub takes the notifier's place. Each recorder writes its kind
  // before the text, so one string lets a test check both.
  const kinds = Object.keys(globals.TheNotifier);
  vi.stubGlobal(
    "TheNotifier",
    Object.fromEntries(kinds.map((kind) => [kind, (text: string) => notices.push(`${kind}: ${text}`)])),
  );
  server.mocks.push({
    filter: ({ url }) => url.startsWith("PublicHoliday/GetUnsetted"),
    response: () => ({ Data: [] }),
  });
  const request = (action?: string) => {
    // Only the newest request can be reached here. A wrong name throws at once, instead of letting
    // the test answer another request.
    const newest = last(server.sent);
    if (action && !newest.url.endsWith(`/${action}`)) throw new Error(`${newest.url} waits, and not ${action}`);
    return newest;
  };
  return {
    ...practice,
    notices,
    /** The newest request, which must be the one that is named. */
    request,
    // Takes the part after the first slash: PublicHoliday/GetUnsetted gives GetUnsetted.
    actions: () => server.sent.map(({ url }) => url.split("/")[1]),
    /** Answers the save of a prescription. */
    answerSave: (period: object = savedAs("P1")) => request().reply({ Item: { InvoicableRdvPeriodInfo: period } }),
    /** The reply that brings the invoices of a prescription. */
    buildInvoices(prescription: Prescription) {
      initNavigationObjectId([prescription]);
      return new InvoiceContextBuilder().buildInvoiceContextResult([prescription]);
    },
  };
}

/**
 * Only the first identifier goes into PrescriptionIds, while each one gets a record: savedAs("P1",
 * "P2") lists P1 but describes both. Without arguments both lists are empty.
 */
export const savedAs = (...ids: string[]) => ({
  PrescriptionIds: ids.slice(0, 1),
  Prescriptions: ids.map((Id) => ({ Id, TimeStampDatas: "v1", createdPrescription: true })),
});
