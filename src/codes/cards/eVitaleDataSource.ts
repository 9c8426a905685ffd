import { chooseBy } from "../../foundation/enums/chooseBy.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import type { VitaleAmcSupportBase } from "../../records/amc/support/VitaleAmcSupportBase.js";
import { engine, globals } from "../../shared.js";
import { RightsSupportType } from "../amc/RightsSupportType.js";
import { AmoRightsDocumentType } from "../amo/AmoRightsDocumentType.js";

/** Where the data of a Vitale record come from. */
export enum eVitaleDataSource {
  Unknown = 0,
  VitaleCard = 1,
  /** The rights service. */
  ADRiQuery = 2,
  /** Both merged, the rights service first. */
  VitaleCardAndADRiQuery = 3,
}

const { Unknown, VitaleCard, ADRiQuery, VitaleCardAndADRiQuery } = eVitaleDataSource;
const enumName = "kelm.enums.eVitaleDataSource";

const fromCard = "de la carte Vitale";
const fromADRi = () => globals.KelmConfig.adriServiceNameWithPreposition;

/** Merged data have no document or support of their own: ask for those of their priority source. */
export const eVitaleDataSourceHelper = {
  toText: chooseBy<eVitaleDataSource, string>(enumName, {
    [Unknown]: "inconnu",
    [VitaleCard]: "carte Vitale",
    [ADRiQuery]: () => globals.KelmConfig.adriName,
    [VitaleCardAndADRiQuery]: () => `carte Vitale et ${globals.KelmConfig.adriName}`,
  }),

  getDescription: chooseBy<eVitaleDataSource, string>(enumName, {
    [VitaleCard]: `Données ${fromCard}`,
    [ADRiQuery]: () => `Données ${fromADRi()}`,
  }),

  /** Follows "données", or a label such as "AT". */
  toVitaleDataSourceFromText: chooseBy<eVitaleDataSource, string>(enumName, {
    [VitaleCard]: fromCard,
    [ADRiQuery]: fromADRi,
    [VitaleCardAndADRiQuery]: () => `${fromCard} et ${fromADRi()}`,
  }),

  toAmoRightsDocumentType: chooseBy<eVitaleDataSource, AmoRightsDocumentType>(enumName, {
    [VitaleCard]: () => AmoRightsDocumentType.VitaleCard,
    [ADRiQuery]: () => AmoRightsDocumentType.VitaleADRi,
  }),

  toRightsSupportType: chooseBy<eVitaleDataSource, RightsSupportType>(enumName, {
    [VitaleCard]: () => RightsSupportType.VitaleCard,
    [ADRiQuery]: () => RightsSupportType.VitaleADRi,
  }),

  toAmcSupportClass: chooseBy<eVitaleDataSource, Constructor<VitaleAmcSupportBase>>(enumName, {
    [VitaleCard]: () => engine.AmcSupportFromVitaleCard,
    [ADRiQuery]: () => engine.AmcSupportFromVitaleADRi,
  }),
};
