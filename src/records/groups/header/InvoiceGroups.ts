/*
 * Holds an invoice's groups as typed members, and tidies what was received before the inherited
 * rebuild turns it into group objects. Groups received as null or without content are removed, and
 * those that must be lists are made lists. The base class's step runs last, on what is left.
 */
import { FSVInvoiceContent } from "../core/FSVInvoiceContent.js";
import type { Group1910 } from "../items/Group1910.js";
import type { Group1120 } from "./Group1120.js";
import type { Group1130 } from "./Group1130.js";
import type { Group1140 } from "./Group1140.js";
import type { Group1150 } from "./Group1150.js";
import type { Group1151 } from "./Group1151.js";
import type { Group1160 } from "./Group1160.js";
import type { Group1211 } from "./Group1211.js";
import type { Group1213, Group1214 } from "./Group1213_1214.js";
import type { Group1310 } from "./Group1310.js";
import type { Group1321 } from "./Group1321.js";
import type { Group1330 } from "./Group1330.js";
import type { Group1410 } from "./Group1410.js";
import type { Group1420 } from "./Group1420.js";
import type { Group1440 } from "./Group1440.js";
import type { Group1450 } from "./Group1450.js";
import type { Group1511 } from "./Group1511.js";
import type { Group1512 } from "./Group1512.js";
import type { Group1513 } from "./Group1513.js";
import type { Group1514 } from "./Group1514.js";
import type { Group1515 } from "./Group1515.js";

/**
 * These may repeat, so the code that reads them expects an array even when a single one was
 * received.
 */
const listNames: readonly string[] = ["G16X0", "G3750", "G3760"];

/** The groups that an invoice is written into and read from. One that it hasn't is no member at all. */
export class InvoiceGroups extends FSVInvoiceContent {
  /**
   * With declare, the class creates no property for these members. A plain field would exist as
   * undefined on each new object, and an absent group would then be a member.
   */
  declare G1120?: Group1120 | null;
  declare G1130?: Group1130 | null;
  declare G1140?: Group1140 | null;
  declare G1150?: Group1150 | null;
  declare G1151?: Group1151 | null;
  declare G1160?: Group1160 | null;
  declare G1211?: Group1211 | null;
  declare G1213?: Group1213 | null;
  declare G1214?: Group1214 | null;
  declare G1310?: Group1310 | null;
  declare G1321?: Group1321 | null;
  declare G1330?: Group1330 | null;
  declare G1410?: Group1410 | null;
  declare G1420?: Group1420 | null;
  declare G1440?: Group1440 | null;
  declare G1450?: Group1450 | null;
  declare G1511?: Group1511 | null;
  declare G1512?: Group1512 | null;
  declare G1513?: Group1513 | null;
  declare G1514?: Group1514 | null;
  declare G1515?: Group1515 | null;
  declare G1910?: Group1910 | null;

  /** The services write null for a group that isn't there, of which the rebuild would make an empty group. */
  override finalizeCtorMappings(): void {
    // Object.entries takes a snapshot, so deleting members inside the loop skips none of the
    // others.
    for (const [name, received] of Object.entries(this)) {
      if (!name.startsWith("G")) continue;
      // Null and {} both count as absent, whereas an array is kept even when it is empty.
      const isAbsent = !Array.isArray(received) && Object.keys(received ?? {}).length === 0;
      if (isAbsent) Reflect.deleteProperty(this, name);
      else if (listNames.includes(name)) Reflect.set(this, name, [received].flat());
    }
    super.finalizeCtorMappings();
  }
}
