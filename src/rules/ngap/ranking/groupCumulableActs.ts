import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import { orderByDescending } from "../../../foundation/lists/ordering.js";
import type { NomenclatureAct } from "../sessions/NgapCareSessionItem.js";
import { NgapDerogation } from "./NgapDerogation.js";

type Acts = readonly NomenclatureAct[];

/** Gives the acts that share a rank one `invoicingGroup`: by derogation B first, then by the speciality's table. */
export function groupCumulableActs(acts: Acts): void {
  for (const act of acts) act.invoicingGroup = null;
  for (const group of new NgapDerogation().getGroupedDerogationItems(acts)) formGroup(group);
  const others = acts.filter(({ invoicingGroup }) => invoicingGroup === null);
  for (const act of others) formGroup([act]);
  for (const act of others) joinFirstCumulable(act, others);
}

/** It is named after its greatest act. */
function formGroup(acts: Acts): void {
  const weight = ({ invoiceItem: line }: NomenclatureAct) =>
    (line.OriginalQuantity || 1) * (line.OriginalCoefficient || 1);
  const { ngap, id } = first(orderByDescending(acts, weight));
  const name = `${ngap.NgapName}_${id}_${Guid.newGuid()}`;
  for (const act of acts) act.invoicingGroup = name;
}

/** The act takes along those that have joined it, so a chain of cumulable acts ends as one group. */
function joinFirstCumulable(act: NomenclatureAct, acts: Acts): void {
  const groupOf = (member: NomenclatureAct) => acts.filter((other) => other.invoicingGroup === member.invoicingGroup);
  const partner = acts.find((other) => act.isCumulableAtFullRateWith(other) && mayJoin(act, groupOf(other)));
  if (!partner) return;
  for (const member of groupOf(act)) member.invoicingGroup = partner.invoicingGroup;
}

/** A group holds an act twice only where the act cumulates with itself. */
const mayJoin = (act: NomenclatureAct, group: Acts): boolean =>
  !group.includes(act) &&
  (act.isCumulableAtFullRateWith(act) || !group.some(({ ngap }) => ngap.NgapName === act.ngap.NgapName));
