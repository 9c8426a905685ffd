import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { hpExecuteIdOf, paperNurse } from "../referenceData/nurse/professionals.js";
import { HpBuilder } from "./HpBuilder.js";

export class HpExecuteBuilder {
  /** Fixed, so that the acts of prescriptions that were built apart fall into one invoice. */
  static readonly hpExecuteId = hpExecuteIdOf(paperNurse);
  private static builtDefaultTitularHpExecute?: HpExecute;

  /** The default nurse, who gives the care herself. */
  buildTitularHpExecute(id: string): HpExecute {
    const nurse = new HpBuilder().getDefaultTitularHpWithoutCps();
    const pair = new HpExecute();
    pair.Id = id;
    pair.HolderHp = nurse;
    pair.HolderHpId = nurse.Id;
    pair.PhysicalHp = nurse;
    pair.PhysicalHpId = nurse.Id;
    return pair;
  }

  getDefaultTitularHpExecute(): HpExecute {
    HpExecuteBuilder.builtDefaultTitularHpExecute ??= this.buildTitularHpExecute(HpExecuteBuilder.hpExecuteId);
    return HpExecuteBuilder.builtDefaultTitularHpExecute;
  }
}
