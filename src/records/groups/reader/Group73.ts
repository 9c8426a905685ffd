import { FSVGroup } from "../core/FSVGroup.js";

/** The request to translate an FSE that was made on a portable reader. `toGroup73` tells what each field holds. */
export class Group73 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
}
