/*
 * Gathers what the program can ask about a secure type into one object, so that callers need a
 * single import. It merges the functions of the sibling modules with two conversions to other
 * enums and a list of choices. The choices come from the enum's own values, filtered by a
 * requirement and labelled by the texts module.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { TlaUnloadingListItemType } from "../cards/TlaUnloadingListItemType.js";
import { showInvalideTypeSecureCombinaisonMessage } from "./incompatibleInvoicesMessage.js";
import { SecureType } from "./SecureType.js";
import { SsvInvoiceSecureMode } from "./SsvInvoiceSecureMode.js";
import * as choice from "./secureTypeChoice.js";
import * as icons from "./secureTypeIcons.js";
import * as requirements from "./secureTypeRequirements.js";
import * as texts from "./secureTypeTexts.js";

const { SV_Degraded, SV_Vitale, SV_Visite, SV_TLA, SV_Desynchro, SV_Sans_Vitale } = SecureType;
const enumName = "svEnums.SecureType";

/**
 * The modules are merged flat and in this order, so a name exported by two of them would silently
 * keep only the later one.
 */
export const SecureTypeHelper = {
  ...texts,
  ...icons,
  ...requirements,
  ...choice,
  showInvalideTypeSecureCombinaisonMessage,

  /** Only for the types that go through the formatting function. */
  toSsvInvoiceSecureMode: chooseBy<SecureType, SsvInvoiceSecureMode>(enumName, {
    [SV_Degraded]: SsvInvoiceSecureMode.SV_Degraded,
    [SV_Vitale]: SsvInvoiceSecureMode.SV_Vitale,
    [SV_Visite]: SsvInvoiceSecureMode.SV_Visite,
    [SV_Desynchro]: SsvInvoiceSecureMode.SV_Desynchro,
    [SV_Sans_Vitale]: SsvInvoiceSecureMode.SV_sans_Vitale,
  }),

  toTlaUnloadingListItemType: chooseBy<SecureType, TlaUnloadingListItemType>(enumName, {
    [SV_Degraded]: TlaUnloadingListItemType.DegradedReportedToSecure,
    [SV_Vitale]: TlaUnloadingListItemType.DesynchroToSecure,
    [SV_Visite]: TlaUnloadingListItemType.DesynchroToSecure,
    [SV_TLA]: TlaUnloadingListItemType.DesynchroToSecure,
    [SV_Desynchro]: TlaUnloadingListItemType.DesynchroToSecure,
  }),

  // Builds a new list at each call. SV_TLA and SV_Sans_Vitale, for instance, drop out in the
  // filter. The arrow hands over the type alone, so nothing else can reach the delayed parameter
  // of toText.
  usableInPdtDataSource: () =>
    toChoices(getValues(SecureType).filter(requirements.isUsableInPdt), (type) => texts.toText(type)),
};
