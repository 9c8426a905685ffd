/*
 * Describes a mailbox with its servers, its login and its links to professionals. A new one starts
 * with SMTP port 25, no links and the same login for sending. Received links are mapped to
 * BalSvHp.
 */
import { UserTypeHelper } from "../../../codes/products/UserType.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { globals } from "../../../shared.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { BalSvHp } from "./BalSvHp.js";

export const BalSvProperties = { USE_SAME_LOGIN_FOR_SMTP: "useSameLoginForSmtp" } as const;

/** A SESAM-Vitale mailbox, through which lots leave and their answers come. */
export class BalSv extends MedicalObject {
  Name?: string | null;
  Email?: string | null;
  PopServer?: string | null;
  Login?: string | null;
  Password?: string | null;
  SmtpServer?: string | null;
  SmtpPort = 25;
  BalSvHps: BalSvHp[] = [];
  useSameLoginForSmtp = true;

  override ctorMappings(received: object): CtorMappings {
    // Keeps the inherited mappings and adds the links; being last, this entry wins over an
    // inherited one of the same name.
    return { ...super.ctorMappings(received), BalSvHps: new CtorMappingInfoArray(BalSvHp) };
  }

  override getFilterValue(): string | null | undefined {
    return this.Name;
  }

  /**
   * Depends on the logged-in user, not on this mailbox.
   */
  uiIsTempsLibreUser(): boolean {
    return UserTypeHelper.isTempsLibre(globals.KelmConfig.logedUserType);
  }
}
