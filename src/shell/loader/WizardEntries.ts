/*
 * Gives the host one function for each way to start a wizard, in two forms. The plain form needs a
 * loaded engine: it announces the wizard in the logs and starts it. The other form hands the plain
 * one to the loader as its callback, so the wizard starts after the last module has loaded, and
 * doesn't start if the service name is unknown or a script fails.
 */
import { engine, globals } from "../../shared.js";
import { logHtml } from "../bridge/HostLog.js";
import { newHostWizard } from "../operations/newHostWizard.js";
import { DaxoEngineInit } from "./EngineLoader.js";

// These start a wizard on a loaded engine.

/** For a blank patient. */
export function DaxoEngineStartPrescription(): void {
  announce("prescription");
  engine.MobileUiProvider.singleton.ui2engine.createPrescription({}, null);
}

export function DaxoEngineEditPrescription(prescriptionId: string): void {
  announce("prescription");
  newHostWizard().editPrescription(prescriptionId);
}

export function DaxoEngineConsultPrescription(prescriptionId: string): void {
  announce("prescription");
  newHostWizard().consultPrescription(prescriptionId);
}

export function DaxoEngineStartInvoicing(): void {
  announce("invoicing");
  newHostWizard().startFacturation();
}

// These load the engine first.

export function DaxoEngineInitStartPrescription(serviceName: string): void {
  DaxoEngineInit(serviceName, DaxoEngineStartPrescription);
}

export function DaxoEngineInitEditPrescription(serviceName: string, prescriptionId: string): void {
  // The loader calls back without arguments, so the closure keeps the identifier until then.
  DaxoEngineInit(serviceName, () => DaxoEngineEditPrescription(prescriptionId));
}

export function DaxoEngineInitConsultPrescription(serviceName: string, prescriptionId: string): void {
  DaxoEngineInit(serviceName, () => DaxoEngineConsultPrescription(prescriptionId));
}

export function DaxoEngineInitStartInvoicing(serviceName: string): void {
  DaxoEngineInit(serviceName, DaxoEngineStartInvoicing);
}

function announce(wizard: string): void {
  const line = `Starting the Daxo ${wizard} wizard…`;
  globals.tracer.log(line);
  logHtml(`${line} Please look at the engine's console log.`);
}
