import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { globals } from "../../shared.js";
import { eADRiFeatureLevelName } from "./eADRiFeatureLevelName.js";

/** When the engine calls the rights service (ADRi) on its own. The user always can. */
export enum eADRiFeatureLevel {
  Deactivated = 0,
  /** Where the Vitale data are missing or out of date, or show a scheme to be confirmed. */
  TargetedCall = 1,
  SystematicCall = 2,
}

const { Deactivated, TargetedCall, SystematicCall } = eADRiFeatureLevel;
const { Ponctual, Targeted, Systematic } = eADRiFeatureLevelName;
const enumName = "svEnums.eADRiFeatureLevel";

const manualCall = "Vous <strong>pouvez</strong> aussi appeler le service <strong>manuellement</strong>.";

export const eADRiFeatureLevelHelper = {
  ...enumHelper(
    eADRiFeatureLevel,
    chooseBy(enumName, {
      [Deactivated]: "Désactivé",
      [TargetedCall]: `Appel ${Targeted} (automatique)`,
      [SystematicCall]: `Appel ${Systematic} (automatique)`,
    }),
  ),

  getDescription: chooseBy<eADRiFeatureLevel, string>(enumName, {
    [Deactivated]: () => {
      const { softwareName, adriName } = globals.KelmConfig;
      return `La fonctionnalité ${softwareName} est <strong>désactivée</strong>. ${softwareName} ne réalise <strong>pas d'appel automatique</strong> à ${adriName}. Cependant, vous <strong>pouvez</strong> appeler le service <strong>manuellement</strong>.`;
    },
    [TargetedCall]: () =>
      `C'est le mode de fonctionnement <strong>par défaut</strong>. ${globals.KelmConfig.softwareName} réalise un appel <strong>automatique</strong> si les données <strong>Vitale</strong> sont <strong>absentes, pas à jour ou si</strong> le patient bénéficie de l'<strong>ALD, CMU-C ou TPi-ACS</strong> en carte Vitale. ${manualCall}`,
    [SystematicCall]: () => {
      const { softwareName, adriName } = globals.KelmConfig;
      return `${softwareName} réalise un appel <strong>automatique</strong> à ${adriName} lors de la saisie des prescriptions et pour <strong>toutes les factures établies</strong>. ${manualCall}`;
    },
  }),

  /** A call may still happen while the level is off, for an invoice whose prescription used the service. */
  toADRiFeatureLevelName: chooseBy<eADRiFeatureLevel, eADRiFeatureLevelName>(enumName, {
    [Deactivated]: Ponctual,
    [TargetedCall]: Targeted,
    [SystematicCall]: Systematic,
  }),
};
