import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { retrieveInvoicablePrescriptionSummaryInfos } from "../../invoicing/helpers/requests/invoiceFetching.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { DuplicatePrescriptionSummaryInfo } from "../workflows/queries/DuplicatePrescriptionSummaryInfo.js";

type Outcome = "stored" | "missing" | "unknown";

/**
 * The copy that takes over from a partly invoiced prescription only gets its `Id` from the server, which would store it
 * again. So after a lost reply the original tells: it has nothing left where the copy has taken over. It can't tell
 * where it had nothing there before.
 */
export function unlessCopyIsStored(
  context: InvoiceStepContext,
  wizard: InvoiceStepJumperUiManager,
  save: () => void,
  backToEntry: () => void,
): void {
  const {
    hasRdvsToTransfer,
    originalPrescriptionId: originalId,
    rdvsTransferStartDateTime: start,
  } = context.currentTreatment;
  if (!context.isSaveUnconfirmed || !hasRdvsToTransfer || !originalId) {
    save();
    return;
  }
  const goOn = { stored: () => wizard.endRun(true), missing: save, unknown: backToEntry };
  wizard.whileStoring<[Outcome]>(
    (outcome) => goOn[outcome](),
    ["unknown"],
    (done, resume) => {
      const onSummaries = (summaries: InvoicablePrescriptionSummaryInfo[]) => {
        if (summaries.some((summary) => summary.hasRemainingRdvs(start))) done("missing");
        else tellStored(() => done("stored"));
      };
      const query = new DuplicatePrescriptionSummaryInfo(originalId);
      retrieveInvoicablePrescriptionSummaryInfos(query, resume(onSummaries), (result) =>
        result.showError(() => done("unknown")),
      );
    },
  );
}

function tellStored(then: () => void): void {
  showAndCallback(
    "La prescription a bien été enregistrée la première fois : seule la réponse du serveur s'était perdue.\n\nSi vous l'avez modifiée depuis, ouvrez-la à nouveau pour la corriger.",
    "Prescription déjà enregistrée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Information,
    () => then(),
  );
}
