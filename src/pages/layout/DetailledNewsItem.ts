import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";

export interface WorkItem {
  Url: string | null;
  WorkItemId: number | string;
  Title: string | null;
}

/** The maker's tasks behind a news. */
export interface TeamWorkItems {
  /** The server couldn't read them. */
  ApiError?: boolean;
  TeamWorkItemLinks?: { TeamName: string | null; WorkItems: WorkItem[] | null }[] | null;
}

/** What only the maker's own staff sees of a news. */
export class DetailledNewsItem {
  /** Markdown. */
  InternalComment: string | null = null;
  TeamWorkItems: TeamWorkItems | null = null;

  ctorMappings(): CtorMappings {
    return { InternalComment: new CtorMappingInfoObject(String) };
  }
}
