import { eNewsType } from "../../codes/products/eNewsType.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";

/** An announcement, or the news of a version. */
export class NewsItem {
  Id = "";
  Date: Date | null = null;
  Type = eNewsType.Version;
  Title: string | null = null;
  /** Markdown. */
  Description: string | null = null;
  Version: string | null = null;
  /** The news also has a popup of its own. */
  IsPopupVisibleAtLogin = false;

  ctorMappings(): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return { Title: text, Description: text, Version: text };
  }
}
