import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { NgapSpecificRuleItem } from "./NgapSpecificRuleItem.js";

export type ExaminedSession = Pick<NgapCareSession, "careSessionDateTime" | "careSessionItems">;

/** It looks at every act of the session, the one in question included. */
export type SessionCondition = (session: ExaminedSession) => boolean;

/** An act that takes no place in the ranking of article 11B, and so is paid in full. */
export class NgapNoArticle11bItem extends NgapSpecificRuleItem {
  constructor(
    ngapName: string,
    applicationStartDate: Date | null = null,
    private readonly condition: SessionCondition = () => true,
  ) {
    super(ngapName, applicationStartDate);
  }

  isNoArticle11bApplicable(session: ExaminedSession): boolean {
    return this.isSpecificRuleApplicable(session.careSessionDateTime) && this.condition(session);
  }
}
