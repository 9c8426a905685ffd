import { FSVGroup } from "../core/FSVGroup.js";

/** The lot criterion (CRL) of one FSE or DRE of a lot. */
export abstract class Group6_86 extends FSVGroup {
  P01: string | null = null;

  /** Under which the input of a lot holds the group. */
  abstract groupName(): string;
  protected abstract getCrlLength(): number;

  /** The services want back exactly what they gave, so nothing is trimmed. */
  loadFromDB(crl: string): void {
    this.P01 = crl.padEnd(this.getCrlLength());
  }
}

/** Of an FSE. */
export class Group6 extends Group6_86 {
  groupName(): string {
    return "G6";
  }

  protected getCrlLength(): number {
    return 40;
  }
}

/** Of a DRE. */
export class Group86 extends Group6_86 {
  groupName(): string {
    return "G86";
  }

  protected getCrlLength(): number {
    return 71;
  }
}
