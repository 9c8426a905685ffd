import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingValidatorAbs } from "./NgapOverInvoicingValidatorAbs.js";
import type { OverInvoicingWording } from "./overInvoicingQuestion.js";
import { addedAmong, describeAct, invoicedAmong } from "./passageActs.js";

/** An act was paid that the ranking now makes free, because of an added one. */
export abstract class NgapOverInvoicingFreeMakerValidator extends NgapOverInvoicingValidatorAbs {
  /** Follows "Surfacturation" in the title. */
  protected abstract readonly subject: string;
  /** Stands between "aurait dû être gratuit" and the added acts. */
  protected abstract readonly cause: string;

  /** The acts of its passage that make an act free, invoiced or not. */
  protected abstract getFreeMakers(act: NgapCareSessionItem): NgapCareSessionItem[];

  /** Where either of the two acts is free, only one is paid. */
  protected findOverInvoicedAct(session: NgapCareSession): NgapCareSessionItem | undefined {
    const isPaid = (added: NgapCareSessionItem) => added.getNcsiQualifierCode() !== QualifierCode.ActeGratuit;
    return invoicedAmong(session.careSessionItems).find(
      (act) => !act.isFree() && addedAmong(this.getFreeMakers(act)).some(isPaid),
    );
  }

  /** For all the invoiced acts, not only the one that the question names. */
  protected getCausingActs(session: NgapCareSession): NgapCareSessionItem[] {
    const freeMakers = invoicedAmong(session.careSessionItems).flatMap((act) => this.getFreeMakers(act));
    return addedAmong([...new Set(freeMakers)]);
  }

  protected getWording(invoicedAct: NgapCareSessionItem): OverInvoicingWording {
    const description = describeAct(invoicedAct);
    const freeMakers = this.getFreeMakers(invoicedAct);
    const added = freeMakers.length > 1 ? "les actes ajoutés" : "l'acte ajouté";
    return {
      subject: this.subject,
      invoiced: { description, isIncrease: false },
      added: { descriptions: addedAmong(freeMakers).map(describeAct), isIncrease: false },
      reason: `l'acte <strong>${description}</strong> aurait dû être gratuit ${this.cause} ${added}`,
      target: "les actes ajoutés",
      mayBeFree: true,
    };
  }
}
