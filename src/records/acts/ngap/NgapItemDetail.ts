import { NgapItem } from "./NgapItem.js";

/** A row of the list of acts, with the act's place in the nomenclature. */
export class NgapItemDetail extends NgapItem {
  NgapChapter = "";
  NgapArticleNumber: string | null = "";
  NgapArticleDesignation = "";

  getNgapItemDetailArticleText(): string {
    const number = this.NgapArticleNumber == null ? "" : `.${this.NgapArticleNumber}`;
    return `${this.NgapChapter}${number} : ${this.NgapArticleDesignation}`;
  }
}
