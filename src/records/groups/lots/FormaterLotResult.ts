/*
 * Turns the groups that come back from formatting a lot into a lot record. The mappings build the
 * received data as typed groups, then `toFseDreLot` picks a reader by the kind of lot. Each reader
 * requires its own three groups and throws if one is missing, so a partial lot never becomes a
 * record.
 */
import { FlowMessageTypeHelper } from "../../../codes/transmission/FlowMessageType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { FseDreLot } from "../../flows/FseDreLot.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group10, Group11, Group13, Group90, Group91, Group93 } from "./receivedGroups.js";

/**
 * One class serves both kinds of lot, so the groups of the other kind normally stay null.
 */
export class FormaterLotContent {
  // Of a lot of FSE.
  G10: Group10 | null = null;
  G11: Group11 | null = null;
  G13: Group13 | null = null;
  // Of a lot of DRE.
  G90: Group90 | null = null;
  G91: Group91 | null = null;
  G93: Group93 | null = null;

  ctorMappings(): CtorMappings {
    return {
      G10: new CtorMappingInfoObject(Group10),
      G11: new CtorMappingInfoObject(Group11),
      G13: new CtorMappingInfoObject(Group13),
      G90: new CtorMappingInfoObject(Group90),
      G91: new CtorMappingInfoObject(Group91),
      G93: new CtorMappingInfoObject(Group93),
    };
  }

  /**
   * The agreement number isn't in the groups: the caller supplies it, and it is assigned last.
   */
  toFseDreLot(contentType: FseDreContentType, agreementNumber: string | null): FseDreLot {
    return Object.assign(new engine.FseDreLot(), readLot(contentType, this), { AgreementNumber: agreementNumber });
  }
}

/** The formatting of a lot. */
export class FormaterLotResult extends HttpResult<FormaterLotContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(FormaterLotContent) };
  }
}

/**
 * This constant is set only once the module has been evaluated, which is early enough because
 * `toFseDreLot` uses it when called. The two readers can be named before their code since function
 * declarations are hoisted.
 */
const readLot = chooseBy<FseDreContentType, Partial<FseDreLot>, [content: FormaterLotContent]>(
  "svEnums.FseDreContentType",
  { [FseDreContentType.FSE]: readFseLot, [FseDreContentType.DRE]: readDreLot },
);

function readFseLot({ G10, G11, G13 }: FormaterLotContent): Partial<FseDreLot> {
  if (!G10 || !G11 || !G13) throw incompleteLot();
  return {
    Crf: G10.P01,
    Syntax: G13.P01,
    LotTransmitterType: toInteger(G13.P02),
    TransmitterNumber: G13.P03,
    RecipientNumber: G13.P04,
    Number: G13.P05,
    FlowType: FlowMessageTypeHelper.toFlowMessageType(G13.P06),
    SmtpSubjectHeader: G13.P07,
    BinaryDatas: G11.P01,
  };
}

/**
 * The positions differ from those of an FSE: the lot's number is in P03 instead of P05, and P01 is
 * the transmitter instead of the syntax. Only the flow type and the subject keep P06 and P07.
 */
function readDreLot({ G90, G91, G93 }: FormaterLotContent): Partial<FseDreLot> {
  if (!G90 || !G91 || !G93) throw incompleteLot();
  return {
    Crf: G90.P01,
    TransmitterNumber: G93.P01,
    AmcNumber: G93.P02,
    Number: G93.P03,
    AmcLeftEmailAdress: G93.P04,
    AmcRightEmailAdress: G93.P05,
    FlowType: FlowMessageTypeHelper.toFlowMessageType(G93.P06),
    SmtpSubjectHeader: G93.P07,
    BinaryDatas: G91.P01,
  };
}

const incompleteLot = () => new NullReferenceException("Le formatage n'a pas retourné tous les groupes du lot.");
