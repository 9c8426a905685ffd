import { formatDate } from "../../foundation/dates/formatDate.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { escapeText } from "../../foundation/texts/escapeText.js";

/** A trace that lives as long as the page, for the support to ask for. */
export class KelmLogger {
  private readonly entries: { message: string; date: Date }[] = [];

  log(message: string): void {
    this.entries.push({ message, date: new Date() });
  }

  show(): void {
    const lines = this.entries.map(({ message, date }) => `${formatDate(date, "HH:mm:ss")} => ${escapeText(message)}`);
    showAndCallback(lines.join("<br />"), "Suivi des informations de traçage");
  }
}

export const kelmLogger = new KelmLogger();
