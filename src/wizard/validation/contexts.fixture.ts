/*
 * Builds the wizard run contexts that tests need. Two shorthands fix the step mode, one for saving
 * and one for invoicing, and both go through the same general builder.
 */
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";

/** A run of the wizard that only saves its prescription. */
export const savingRun = (tables: TreatmentEditingContext | null = null): InvoiceStepContext =>
  runOf(InvoiceStepMode.CreatingPrescription, tables);

export const invoicingRun = (tables: TreatmentEditingContext | null = null): InvoiceStepContext =>
  runOf(InvoiceStepMode.InvoicingNewPrescription, tables);

/**
 * Assigning onto a real InvoiceStepContext keeps the behaviour of the class, with only these two
 * fields set over its defaults.
 */
export const runOf = (
  invoiceStepMode: InvoiceStepMode,
  treatmentEditingContext: TreatmentEditingContext | null = null,
) => Object.assign(new InvoiceStepContext(), { invoiceStepMode, treatmentEditingContext });
