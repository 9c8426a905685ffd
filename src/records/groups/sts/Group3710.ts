import { GroupSTSWithParam } from "./GroupSTSWithParam.js";

/** The formula of one line, whose number comes first. */
export class Group3710 extends GroupSTSWithParam {
  P03: string | null = null;

  protected getCountField(): number {
    return 3;
  }
}
