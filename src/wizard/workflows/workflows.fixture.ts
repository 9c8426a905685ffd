import { vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { last } from "../../foundation/lists/elements.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { AppendablePopupManager } from "../../shell/popups/AppendablePopupManager.js";

/** A host, a server, and a wizard that stays open until the test ends it. */
export function openWorkflows() {
  const practice = newPractice();
  const popups = new AppendablePopupManager();
  vi.stubGlobal("ThePopupManager", popups);
  const wizard = {
    editPrescription: vi.fn<(id: string, levels: unknown, validate: boolean, end: (saved: boolean) => void) => void>(),
    consultPrescription: vi.fn(),
  };
  stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => wizard }) } });
  return {
    ...practice,
    popups,
    wizard,
    endWizard: (isSaved: boolean) => last(wizard.editPrescription.mock.calls)[3](isSaved),
    replySummaries: (...Data: object[]) => practice.request().reply({ Data }),
  };
}

/** Three appointments of "p1" remain to invoice from 10/03/2021 at 08:00. */
export const remainingSummary = {
  InvoicableRdvPeriodInfo: {
    RdvCount: 3,
    PeriodBegin: "2021-03-10T08:00:00",
    PeriodEnd: "2021-03-12T08:00:00",
    PrescriptionIds: ["p1"],
  },
};
