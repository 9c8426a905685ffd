/*
 * Labels the tariff zones and works out which of them a professional may choose. The contract
 * status selects a list of zones, and toChoices pairs that list with the numbered labels. The
 * configured speciality affects both the contracted list and the label of zone B, and it is read
 * at each call, so a change of configuration takes effect at once.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { globals } from "../../../shared.js";
import { ConventionalCode } from "./ConventionalCode.js";
import { SpecialityCode } from "./SpecialityCode.js";

/** The zone that decides a professional's tariffs. */
export enum ZidCode {
  /**
   * Has no entry in toText, which has no fallback, so asking for its label is refused.
   */
  None = 0,
  Contracted_ZoneA = 10,
  Contracted_ZoneB = 20,
  /** Physiotherapists only. */
  Contracted_ZoneC = 30,
  NotContracted_ZoneA = 40,
  NotContracted_ZoneB = 50,
  NotContracted_ZoneC = 60,
  /** On the card of a health centre's employee. */
  Undefined = 99,
}

const { Contracted_ZoneA, Contracted_ZoneB, Contracted_ZoneC, Undefined } = ZidCode;
const { NotContracted_ZoneA, NotContracted_ZoneB, NotContracted_ZoneC } = ZidCode;

const hasSpeciality = (code: SpecialityCode) => globals.KelmConfig.specialityCode === code;

const toText = chooseBy<ZidCode, string>("svEnums.ZidCode", {
  [Contracted_ZoneA]: "Zone A (Paris et Région Parisienne)",
  // A function, so that the speciality is read when the label is requested. A plain string would
  // be fixed when the module loads.
  [Contracted_ZoneB]: () =>
    `Zone B (${hasSpeciality(SpecialityCode.MasseurKine) ? "Lyon, Marseille" : "Autres départements et localités"})`,
  [Contracted_ZoneC]: "Zone C (Autres départements et localités)",
  [NotContracted_ZoneA]: "Zone A sans IFD (Paris, Région Parisienne, Lyon et Marseille)",
  [NotContracted_ZoneB]: "Zone B sans IFD (Agglomération > 100 000 habitants)",
  [NotContracted_ZoneC]: "Zone C sans IFD (Autres départements et localités)",
  [Undefined]: "Non définie",
});

const toTextWithCode = (zid: ZidCode): string => `${twoDigits(zid)} - ${toText(zid)}`;

/**
 * Nurses get zones 10 and 20; any other configured speciality also gets 30.
 */
const contractedZones = () =>
  hasSpeciality(SpecialityCode.Infirmier)
    ? [Contracted_ZoneA, Contracted_ZoneB]
    : [Contracted_ZoneA, Contracted_ZoneB, Contracted_ZoneC];

/**
 * The three contracted statuses pass the function itself, not its result, for the same reason as
 * zone B's label. Undefined has an explicit empty list, since a status without an entry is
 * refused.
 */
const zonesOf = chooseBy<ConventionalCode, readonly ZidCode[]>("ConventionalCode", {
  [ConventionalCode.NotContracted]: [NotContracted_ZoneA, NotContracted_ZoneB, NotContracted_ZoneC],
  [ConventionalCode.Contracted]: contractedZones,
  [ConventionalCode.ContractedWithExceed]: contractedZones,
  [ConventionalCode.ContractedWithFreeFies]: contractedZones,
  [ConventionalCode.Undefined]: [],
});

export const ZidCodeHelper = {
  toText,
  toTextWithCode,

  /** The zones among which a professional chooses. */
  dataSource: (conventionalCode: ConventionalCode) => toChoices(zonesOf(conventionalCode), toTextWithCode),
};
