import { replace } from "../../foundation/lists/editing.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { buildMessageQuestionCircleToolTipHtml } from "../../foundation/messages/MessageBox.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { buildCareSessions, relinkCareSessions } from "./careSessionBuilding.js";
import * as bsxChecks from "./checks/bsxChecks.js";
import * as bsxRatios from "./checks/bsxRatios.js";
import * as controlTexts from "./checks/controlTexts.js";
import * as ifiControls from "./checks/ifiControls.js";
import * as passageControls from "./checks/passageControls.js";
import * as remoteCareControls from "./checks/remoteCareControls.js";
import { EnteredLines } from "./EnteredLines.js";
import * as lineSteps from "./lineSteps.js";
import type { NgapRulesContext } from "./NgapRulesContext.js";
import * as questionSteps from "./questionSteps.js";
import type { NgapCareSession } from "./sessions/NgapCareSession.js";

/**
 * Runs the NGAP steps over all the invoices of an invoicing, the stored ones of the same passages included. One
 * instance must serve a whole pass: each renumbering reads the ranks that the coefficient step left in its sessions.
 */
export class NgapRules extends WithOperations(
  class {},
  lineSteps,
  questionSteps,
  bsxChecks,
  bsxRatios,
  ifiControls,
  remoteCareControls,
  passageControls,
) {
  static readonly tlsWithoutCareMessageTitle = controlTexts.tlsWithoutCareMessageTitle;
  static readonly tlsWithoutCareMessageContinueButton = DialogResult.Yes;
  static readonly tlsWithoutCareMessageEditPrescriptionButton = DialogResult.No;
  static readonly controlUseOfIpaMessage = controlTexts.controlUseOfIpaMessage;
  static readonly associationMessageTitle = controlTexts.associationMessageTitle;
  static readonly checkIfiMultiPatientsMessage = controlTexts.checkIfiMultiPatientsMessage;

  private enteredLines: EnteredLines | null = null;

  /** Both lists stay the caller's own, and are changed in place. */
  constructor(
    readonly context: NgapRulesContext,
    private readonly invoices: Invoice[],
    private sessions: NgapCareSession[] | null = null,
    /** As the AMO phase says it. */
    readonly isRerun = false,
  ) {
    super();
  }

  /** Why close passages may be justified, for the question that offers to merge them. */
  static buildCareProtocolInfosTooltipHtml(): string {
    return buildMessageQuestionCircleToolTipHtml(
      [
        "Certains protocoles tels que ceux des perfusions de plus d'une heure précisent les horaires de passage et/ou la durée entre 2 actions (branchement, débranchement...).",
        "Cela permet de justifier plusieurs passages à des horaires relativement proches.",
        "",
        "Lorsqu'il n'existe pas de contre-indications médicales, les autres actes ne concernant pas ces protocoles doivent être exécutés lors des horaires de passage imposés par ces protocoles.",
        "En effet, la facturation de passages multiples pour cause de surcharge de travail ou d'organisation du cabinet infirmier n'est pas admise par la sécurité sociale.",
      ].join("<br/>"),
    );
  }

  getInvoices(): Invoice[] {
    return this.invoices;
  }

  /** In time order. They are built at the first call, which also gives each line its `allowance`, and never again. */
  getCareSessions(): NgapCareSession[] {
    this.sessions ??= buildCareSessions(this.context, this.invoices);
    return this.sessions;
  }

  /** They are noted at the first call, which must come before a rule changes a line. */
  getEnteredLines(): EnteredLines {
    this.enteredLines ??= new EnteredLines(this.invoices);
    return this.enteredLines;
  }

  /** Follows the invoices when they have been split, regrouped or dropped. */
  updateInvoicesList(invoices: readonly Invoice[]): void {
    replace(this.invoices, invoices);
    if (this.sessions) relinkCareSessions(this.sessions, this.invoices);
  }
}
