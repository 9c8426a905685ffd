import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { globals } from "../../../shared.js";

/** What the services found out about their own SESAM-Vitale components (STR) when these don't fit the request. */
export class StrConfig {
  Diagnosis: number | null = null;
  /** The workstation's operating system, for which the components are downloaded. */
  Os: number | string | null = null;

  /** What follows the services' message. Only the first diagnosis can be cured by an installation. */
  getMessage(): string {
    return this.Diagnosis === 1 ? this.getCheckedMessage() : "";
  }

  private getCheckedMessage(): string {
    const isTest = isCndaMode();
    return [
      ...["", "", "", ""],
      "Pour corriger la situation, vous pouvez télécharger et installer les modules suivants :",
      "",
      `L'installation des ${this.linkTo("Str/Str", "fournitures SESAM-Vitale")}.`,
      `L'installation des ${this.linkTo("Str/Tables", `Tables ${isTest ? "d'agrément" : "d'exploitation"}`)}.`,
      `L'installation du ${this.linkTo("Str/Galss", "Galss")}.`,
    ].join("\r\n");
  }

  private linkTo(path: string, text: string): string {
    const os = Strings.htmlEncode(String(this.Os));
    return `<a href="${globals.KelmConfig.buildUrlFromController(`${path}?os=${os}`)}">${text}</a>`;
  }
}
