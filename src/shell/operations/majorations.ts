/*
 * Tells for each appointment which of three increases apply: MAU, MCI and night. The input is flat
 * lists, so the acts are first indexed with their rules, then each appointment is followed through
 * its links to its cares and on to their treatments. The decision itself is left to a
 * `CareSessionIncreaseManager` built for that one session.
 */
import { CareLocationTypeHelper } from "../../codes/prescriptions/CareLocationTypeHelper.js";
import { RdvCareLocationType, RdvCareLocationTypeHelper } from "../../codes/prescriptions/RdvCareLocationType.js";
import { datePart } from "../../foundation/dates/arithmetic.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { distinct } from "../../foundation/lists/querying.js";
import { Hash } from "../../foundation/objects/Hash.js";
import { CareSessionIncreaseManager } from "../../records/acts/increases/CareSessionIncreaseManager.js";
import type { Ngap } from "../../records/acts/ngap/Ngap.js";
import type { Rdv } from "../../records/planning/Rdv.js";
import { GetMajorationsforRdvsInput } from "./GetMajorationsforRdvsInput.js";
import { RdvMajoration } from "./RdvMajoration.js";
import { typed } from "./typed.js";

type NgapsById = Hash<string | null | undefined, Ngap>;

/** One result for each appointment, in their order. The input must hold every NGAP act that it names. */
export function getMajorationsForRdvs(
  data: object | null,
  callback: (result: { data: RdvMajoration[] }) => void,
): void {
  const input = typed(data, GetMajorationsforRdvsInput);
  // Without appointments the acts are not indexed at all, and the result is an empty list.
  const ngaps: NgapsById = input.rdvs?.length ? indexNgaps(input) : new Hash();
  callback({ data: input.rdvs?.map((rdv) => decide(rdv, input, ngaps)) ?? [] });
}

function indexNgaps({ ngaps, ngapRules }: GetMajorationsforRdvsInput): NgapsById {
  const byId: NgapsById = new Hash();
  for (const ngap of ngaps) byId.add(ngap.Id, ngap);
  // The rules are attached to the shared act, so all appointments see them. An act without rules
  // in the input keeps what it had.
  for (const { key, items } of groupBy(ngapRules, ({ NgapId }) => NgapId)) byId.get(key).NgapRules = items;
  return byId;
}

function decide(rdv: Rdv, input: GetMajorationsforRdvsInput, ngaps: NgapsById): RdvMajoration {
  const links = input.rdvTreatmentCares.filter(({ RdvId }) => RdvId === rdv.Id);
  // Comes before the check of the date, so an appointment without cares may lack one.
  if (!links.length) return new RdvMajoration(rdv.Id, false, false, false);
  // One such appointment ends the whole call: the exception leaves before the callback is reached.
  if (!rdv.RdvDateTime) throw new ArgumentNullException("RdvDateTime");
  // A record that the host lists twice was rebuilt as one instance.
  const cares = [...new Set(input.treatmentCares.filter(({ Id }) => links.some((it) => it.TreatmentCareId === Id)))];
  const treatments = [...new Set(input.treatments.filter(({ Id }) => cares.some((it) => it.TreatmentId === Id)))];
  // A missing place and `None` count alike, and the place is then worked out from the treatments.
  const hasOwnPlace = (rdv.CareLocation ?? RdvCareLocationType.None) !== RdvCareLocationType.None;
  const place = hasOwnPlace ? rdv.CareLocation : RdvCareLocationTypeHelper.determineFromCareLocations(treatments);
  // Cares without an act are skipped, and an act shared by several cares is passed once, while the
  // cares themselves are all passed.
  const session = new CareSessionIncreaseManager({
    careDate: datePart(rdv.RdvDateTime),
    careLocation: CareLocationTypeHelper.convertFromRdvCareLocation(place),
    careNgaps: distinct(cares.flatMap(({ NgapId }) => NgapId || [])).map((id) => ngaps.get(id)),
    treatmentCareIncreaseInfos: cares,
    treatmentIncreaseAddingInfos: treatments,
  });
  return new RdvMajoration(rdv.Id, session.isMau(), session.isMci(), session.isNightIncrease());
}
