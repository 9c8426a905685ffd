/*
 * Turns a patient's visits into invoices in two passes. First each visit's links are joined to the
 * prescribed acts by care id, and a line builder makes lines of them. Then the lines are grouped
 * by a key, and each group becomes one invoice, headed by the prescription and the professional of
 * its first line.
 */
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { first, single } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { distinct, toDictionary } from "../../../foundation/lists/querying.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import type { Rdv } from "../../../records/planning/Rdv.js";
import { RdvTreatmentCare } from "../../../records/planning/RdvTreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { RdvsBuilderContext } from "../appointments/RdvsBuilderContext.js";
import { createInvoice } from "./createInvoice.js";
import { invoiceKey } from "./invoiceKey.js";
import { type GivenAct, type PrescribedAct, prescribedActs } from "./PrescribedAct.js";
import { type BuiltLine, type LineTables, VisitLinesBuilder } from "./VisitLinesBuilder.js";

/** Makes the invoices that the server would, of the appointments of one patient. */
export class InvoicesBuilder {
  constructor(
    private readonly context: RdvsBuilderContext,
    private readonly tables: LineTables,
  ) {}

  buildInvoices(
    rdvs: readonly Rdv[],
    prescriptions: readonly Prescription[],
    hpExecutes: readonly HpExecute[],
  ): Invoice[] {
    const hpExecutesById = toDictionary(hpExecutes, ({ Id }) => Id);
    const actsById = toDictionary(prescribedActs(prescriptions), ({ care }) => care.Id);
    const patients = prescriptions.flatMap(({ Patient }) => Patient ?? []);
    // All the prescriptions must belong to one patient: duplicates fall away by `Id`, and `single`
    // takes the one that is left.
    const builder = new VisitLinesBuilder(this.context, this.tables, single(distinct(patients, ({ Id }) => Id)));
    const lines = rdvs.flatMap((rdv) => builder.buildInvoiceItems(actsAt(rdv, actsById)));

    const hpExecuteOf = ({ line }: BuiltLine) => hpExecutesById.get(line.HpExecuteId ?? null);
    // The key receives the holder, not the pair that gave the care, so a holder and a substitute
    // aren't parted by that value.
    return groupBy(lines, (built) => invoiceKey(built, hpExecuteOf(built).HolderHpId)).map(({ items }) =>
      createInvoice(
        items.map(({ line }) => line),
        first(items).act.prescription,
        hpExecuteOf(first(items)),
      ),
    );
  }
}

/**
 * The visit's own values are written after the spread, so they win over fields of the same name. A
 * visit without links yields no acts.
 */
const actsAt = (rdv: Rdv, actsById: Hash<string | null, PrescribedAct>): GivenAct[] =>
  (rdv.RdvTreatmentCares ?? []).map((link) => ({
    ...actsById.get(link.TreatmentCareId ?? null),
    rdv,
    // Without its way back to the appointment: the bridge can't write an invoice that holds a cycle.
    link: Object.assign(new RdvTreatmentCare(), link, { Rdv: null }),
    date: rdv.RdvDateTime ?? emptyDate(),
  }));
