import { Group1620_1630 } from "./Group1620_1630.js";

/** The line of a mileage allowance; its quantity is the number of kilometres. */
export class Group1630 extends Group1620_1630 {
  getId(): 1630 {
    return 1630;
  }

  protected getAmountAndQuantityFields(): ["P05", "P04"] {
    return ["P05", "P04"];
  }
}
