import { GroupSTSWithParam } from "./GroupSTSWithParam.js";

/** The formula of a whole invoice. */
export class Group3720 extends GroupSTSWithParam {
  protected getCountField(): number {
    return 2;
  }
}
