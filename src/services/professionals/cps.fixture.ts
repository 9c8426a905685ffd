import { stubEngine } from "../../../test/stubEngine.fixture.js";
import type { Group1 } from "../../records/groups/cps/Group1.js";
import type { Group2 } from "../../records/groups/cps/Group2.js";
import { aCpsRead } from "../../records/people/people.fixture.js";

/** Puts a card into the reader: that of `aCpsRead` with these situations, and with other values of its holder. */
export function insertCps(situations: Partial<Group2>[] = [{}], holder: Partial<Group1> = {}): void {
  const G1 = Object.assign(aCpsRead().holder, holder, { G2: situations.map((values) => aCpsRead(values).situation) });
  const readCPS = (callback: (success: boolean, result: object) => void) =>
    callback(true, { Data: { G1 }, cpsResourceName: "CPS-1" });
  stubEngine({ Factory: { build: () => ({ getSanteUiManager: () => ({ readCPS }) }) } });
}
