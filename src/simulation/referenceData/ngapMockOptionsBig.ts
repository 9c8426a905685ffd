/*
 * Answers the "Ngap/ReadDatas" request with the sample acts of a nurse, chosen by the `Type` of
 * its filter. The three partial lists are converted afresh from the stored acts at each request,
 * while the whole list is kept by `ngaps` as built `Ngap` objects. `addNgap` and `removeNgap`
 * change that kept list in place, so their effect reaches `getNgaps` and the answer for
 * `eNgapType.All`, but not the partial lists.
 */
import { eNgapType } from "../../codes/acts/eNgapType.js";
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { remove } from "../../foundation/lists/editing.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { distinct } from "../../foundation/lists/querying.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Ngap } from "../../records/acts/ngap/Ngap.js";
import { globals } from "../../shared.js";
import { advancedPracticeActs, remoteCareActs, standardActs, toServerAct } from "./nurse/acts.js";
import { getSpecilityServerDatas, StoredDataMocker } from "./StoredDataMocker.js";

export const getOtherNgapServerDatas_IF = () => standardActs.map(toServerAct);
export const getTlxNgapServerDatas_IF = () => remoteCareActs.map(toServerAct);
export const getIpaNgapServerDatas_IF = () => advancedPracticeActs.map(toServerAct);

/**
 * The speciality is read when the request is answered, not when the module loads, so a scenario
 * may configure it later.
 */
const stored = (getNurseActs: () => object) => () =>
  getSpecilityServerDatas(globals.KelmConfig.specialityCode, getNurseActs);

/** Only the whole list shows what a scenario has added or removed. */
const actsOfType = chooseBy<eNgapType, object>("KelmEnums.eNgapType", {
  [eNgapType.Standard]: stored(getOtherNgapServerDatas_IF),
  [eNgapType.RemoteInspection]: stored(getTlxNgapServerDatas_IF),
  [eNgapType.IPA]: stored(getIpaNgapServerDatas_IF),
  // The arrow matters: `getNgaps` is a constant declared further down, and naming it here directly
  // would throw while the module loads.
  [eNgapType.All]: () => getNgaps(),
});

/** The IFI is in two of the lists. */
function buildNurseNgaps(): Ngap[] {
  const acts = [...getOtherNgapServerDatas_IF(), ...getTlxNgapServerDatas_IF(), ...getIpaNgapServerDatas_IF()];
  // Both copies of the IFI have number 14 and thus the same `Id`, so the 23 entries give 22 acts.
  return distinct(acts, (act) => act.Id).map((act) => buildWithProperties(act, Ngap));
}

const ngaps = new StoredDataMocker<Ngap[], { Type: eNgapType }>(
  "Ngap/ReadDatas",
  (filter) => actsOfType(filter.Type),
  (specialityCode) => getSpecilityServerDatas(specialityCode, buildNurseNgaps),
);

export const getNgapsMockOptions = () => ngaps.getPerformPostMockOptions();

export const getSpecialityNgaps = (specialityCode: SpecialityCode): Ngap[] => ngaps.getMockObject(specialityCode);

export const getNgaps = (): Ngap[] => ngaps.getMockObject();

export function addNgap(ngap: Ngap): void {
  // The name is the key by which `removeNgap` finds an act, so it has to stay unique in the list.
  if (getNgaps().some(({ NgapName }) => NgapName === ngap.NgapName)) {
    throw new InvalidOperationException(`Il existe déjà un acte Ngap ayant le nom ${ngap.NgapName}.`);
  }
  getNgaps().push(ngap);
}

/**
 * An unknown name changes nothing, so a test can remove an act and still leave the removal in its
 * cleanup.
 */
export function removeNgap(name: string): void {
  const ngap = singleOrDefault(getNgaps(), null, ({ NgapName }) => NgapName === name);
  if (ngap) remove(getNgaps(), ngap);
}
