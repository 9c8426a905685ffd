/*
 * Describes a tour by its name, priority and initials, and checks them before they are saved.
 * Validation looks for the first problem, turns it into a result and hands that to the callback
 * before returning.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { type InputProblem, toValidationResult } from "../core/InputProblem.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** A care tour. */
export class Zone extends MedicalObject {
  /**
   * Both bounds are accepted values, and the messages quote them, so a change here changes the
   * texts too.
   */
  static readonly priorityLevelMin = 1;
  static readonly priorityLevelMax = 999;

  Name?: string | null;
  /** Among the tours; 0 means none. */
  PriorityLevel?: number | null;
  Initials?: string | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Name: new CtorMappingInfoObject(String) };
  }

  override getFilterValue(): string | null | undefined {
    return this.Name;
  }

  /** With the level on a new line, the text is markup. */
  getNameAndPriorityLevelText(onNewLine = false): string {
    // The name is encoded only when the text is markup; in plain text, "A & B" must stay readable.
    const name = onNewLine ? escapeText(this.Name) : (this.Name ?? "");
    return this.PriorityLevel ? `${name}${onNewLine ? "<br/>" : " "}(priorité ${this.PriorityLevel})` : name;
  }

  getInitialsOrDefault(ignoreExisting = false): string {
    if (this.Initials && !ignoreExisting) return this.Initials;
    // Splits at each single space: "Tournée nord" gives "TN", and "nord", having no second word,
    // gives its first two letters, "NO". A missing name gives an empty text.
    const [first = "", second] = (this.Name ?? "").split(" ");
    return (second === undefined ? first.slice(0, 2) : first.charAt(0) + second.charAt(0)).toUpperCase();
  }

  validateInputs(callback: (result: ModelInputsValidationResult) => void): void {
    callback(toValidationResult(findProblem(this)));
  }
}

function findProblem({ Name, PriorityLevel }: Zone): InputProblem | null {
  // The name is checked first, so a tour that lacks both is reported for its name alone.
  if (!Name) return ["Name", "Veuillez indiquer un nom à cette tournée.", "Nom requis"];
  // Must precede the bounds: in a comparison null counts as 0 and would be reported as too low,
  // while undefined would pass both tests.
  if (PriorityLevel == null) {
    return [
      "PriorityLevel",
      "Veuillez indiquer le niveau de priorité de cette tournée par rapport aux autres.",
      "Niveau de priorité requis",
    ];
  }
  if (PriorityLevel < Zone.priorityLevelMin) return outOfBounds(`supérieur ou égal à ${Zone.priorityLevelMin}`);
  if (PriorityLevel > Zone.priorityLevelMax) return outOfBounds(`inférieur ou égal à ${Zone.priorityLevelMax}`);
  return null;
}

const outOfBounds = (bound: string): InputProblem => [
  "PriorityLevel",
  `Veuillez indiquer un niveau de priorité ${bound}.`,
  "Niveau de priorité incorrect",
];
