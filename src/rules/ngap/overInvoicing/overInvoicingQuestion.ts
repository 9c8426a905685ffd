/*
 * Builds the box that asks what to do about an over-invoicing. The wording of one kind and the
 * invoiced act fill a fixed French text, and the same wording decides which buttons appear. A
 * click travels back as a dialog result, which is turned into an answer before the callback gets
 * it. Nothing here changes an act.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";

/** What one kind of over-invoicing puts into the question. In French an increase is feminine, and an act masculine. */
export interface OverInvoicingWording {
  /** Follows "Surfacturation" in the title. */
  subject: string;
  /**
   * The remark is a full sentence that goes on a line of its own below the description.
   */
  invoiced: { description: string; isIncrease: boolean; remark?: string };
  added: { descriptions: readonly string[]; isIncrease: boolean };
  /** A clause that follows "car". */
  reason: string;
  /** What the buttons offer not to invoice, or to make free. */
  target: string;
  /**
   * False drops the button that makes free, for an increase that has no line of its own.
   */
  mayBeFree: boolean;
}

export const amoControlMessage =
  "En cas de contrôle, la sécurité sociale peut vous demander de rembourser tout ou partie des actes (indu sur prestations).";

export function buildOverInvoicingQuestion(
  invoicedAct: NgapCareSessionItem,
  wording: OverInvoicingWording,
  onAnswer: (answer: eNgapOverInvoicingResponse) => void,
): MessageBoxInfo {
  // A blank line parts the five paragraphs, while the single break keeps the warning about
  // controls right below the added acts.
  const message = [
    describeInvoiced(invoicedAct, wording),
    `${describeAdded(wording)}\n${amoControlMessage}`,
    `<strong>Pour éviter cette surfacturation, il est recommandé de ne pas facturer ${pointAtAdded(wording)}.</strong>`,
    "<strong>Conseil</strong> : Assurez-vous d'avoir saisi <strong>toutes</strong> les prescriptions <strong>avant</strong> de facturer la période souhaitée.",
    `Que désirez-vous faire lorsque des « Surfacturations ${wording.subject} » surviennent pour cette facturation ?`,
  ].join("\n\n");
  const title = `Surfacturation ${wording.subject}`;
  return new MessageBoxInfo(message, title, buildButtons(wording), MessageBoxIcon.Warning, (result) =>
    onAnswer(toAnswer(result)),
  );
}

function describeInvoiced({ invoice, invoiceItem }: NgapCareSessionItem, { invoiced }: OverInvoicingWording): string {
  // Makes article and participle agree: "Une MAU a été facturée", but "Un AMI 2 a été facturé".
  const e = invoiced.isIncrease ? "e" : "";
  // The patient's name is free text in an HTML message, so it has to be escaped.
  const sentence = [
    `<strong>Un${e} ${invoiced.description}</strong> a été facturé${e}`,
    `pour le passage du <strong>${Dates.getFullLittleDateTimeText(invoiceItem.RdvDate)}</strong>`,
    `lors de l'établissement de la facture n° <strong>${invoice.InvoiceNumber} du ${Dates.getDefaultShortDateText(invoice.InvoiceDate)}</strong>`,
    `pour la prescription du <strong>${Dates.getDefaultShortDateText(invoice.PrescriptionDate)}</strong>`,
    `du patient <strong>${escapeText(invoice.Patient?.getFriendlyFullName())}</strong>.`,
  ].join(" ");
  return invoiced.remark ? `${sentence}\n${invoiced.remark}` : sentence;
}

function describeAdded({ added: { descriptions, isIncrease }, reason }: OverInvoicingWording): string {
  // An increase is its own noun, as in "une MCI", whereas a code needs one before it, as in "un
  // acte AMI 4/2".
  const [one, several] = isIncrease ? ["une", "des"] : ["un acte", "des actes"];
  const added = `${descriptions.length > 1 ? several : one} <strong>${descriptions.join(", ")}</strong>`;
  return `La facturation de la prescription ajoute ${added} à ce passage générant une surfacturation car ${reason}.`;
}

function pointAtAdded({ added: { descriptions, isIncrease } }: OverInvoicingWording): string {
  // Several acts are not named again. The plural "ces passages" fits because one answer serves for
  // all the passages of the invoicing.
  if (descriptions.length > 1) return "les actes ajoutés à ces passages";
  return `${isIncrease ? "cette" : "cet acte"} ${descriptions[0] ?? ""}`;
}

const { Yes, No, Ignore, Cancel } = DialogResult;

/**
 * The dialog results only tell the buttons apart: "No" here means making free, not a refusal. A
 * change to this pairing must be made in toAnswer as well.
 */
function buildButtons({ target, mayBeFree }: OverInvoicingWording): IDialogResultTextButton[] {
  const buttons = [
    { buttonText: `Ne pas facturer ${target}`, dialogResult: Yes, htmlImage: iconHtml("check") },
    { buttonText: `Rendre gratuit ${target}`, dialogResult: No, htmlImage: iconHtml("gratuit") },
    {
      buttonText: "Facturer les actes ajoutés à mes risques",
      dialogResult: Ignore,
      htmlImage: iconHtml("warning"),
    },
    { buttonText: "Arrêter", dialogResult: Cancel, htmlImage: iconHtml("close") },
  ];
  // Without the free option three buttons remain: not to invoice, to invoice at one's own risk,
  // and to stop.
  return buttons.filter(({ dialogResult }) => mayBeFree || dialogResult !== No);
}

/**
 * The counterpart of the buttons, with one answer for each result they can give. None is missing
 * on purpose, as it stands for a question not yet answered.
 */
const toAnswer = chooseBy<DialogResult, eNgapOverInvoicingResponse>("KelmEnums.DialogResult", {
  [Yes]: eNgapOverInvoicingResponse.RemoveCare,
  [No]: eNgapOverInvoicingResponse.MakeCareFree,
  [Ignore]: eNgapOverInvoicingResponse.AllowOverInvoicing,
  [Cancel]: eNgapOverInvoicingResponse.Stop,
});
