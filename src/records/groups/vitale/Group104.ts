/*
 * Carries one beneficiary of a card, with the periods of rights and cover and the complementary
 * insurers nested below. After a read, ctorMappings has these built into their classes and
 * toVitaleBeneficiary makes the card record from them. Two methods change the group in place
 * before it is sent: one replaces the AMO service, the other cuts the texts to their limits.
 */
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { engine } from "../../../shared.js";
import type { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { VitaleBeneficiaryCard } from "../../vitale/beneficiary/VitaleBeneficiaryCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { getFsvFieldValueString, toFsvDate } from "../formats/fsvFields.js";
import { Group105 } from "./Group105.js";
import { Group106 } from "./Group106.js";
import { Group107 } from "./Group107.js";
import { Group109 } from "./Group109.js";
import { Group111 } from "./Group111.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Nom usuel du bénéficiaire",
  P02: "Nom de famille du bénéficiaire",
  P03: "Prénom du bénéficiaire",
  P04: "Adresse ligne 1",
  P05: "Adresse ligne 2",
  P06: "Adresse ligne 3",
  P07: "Adresse ligne 4",
  P08: "Adresse ligne 5",
  P09: "NIR certifié",
  P10: "Clé du NIR certifié",
  P11: "Date de certification du NIR",
  P12: "Date de naissance du bénéficiaire",
  P13: "Rang de naissance",
  P14: "Qualité",
  P15: "Code service AMO bénéficiaire",
  P16: "Date de début du service AMO bénéficiaire",
  P17: "Date de fin du service AMO bénéficiaire",
  P18: "Données RUF AMO bénéficiaire",
  G105: "Période de droits AMO",
  G106: "Période de code couverture",
  G107: "Données Mutuelle",
  G109: "Données Complémentaire",
  G111: "Données RUF Bénéficiaire Complémentaire",
};

/**
 * The keys must be the names of fields of the group, as ControlPropertiesSize looks each one up by
 * name. The dates take 12 characters, as in "202401020000".
 */
const maxLengths = {
  P01: 27,
  P02: 27,
  P03: 27,
  P04: 32,
  P05: 32,
  P06: 32,
  P07: 32,
  P08: 32,
  P09: 13,
  P10: 2,
  P11: 12,
  P12: 12,
  P13: 1,
  P14: 2,
  P15: 2,
  P16: 12,
  P17: 12,
  P18: 30,
};

/** One of those whom a Vitale card covers. */
export class Group104 extends describedGroup("Données Bénéficiaire", labels) {
  G105: Group105[] | null = null;
  G106: Group106[] | null = null;
  G107: Group107 | null = null;
  G109: Group109 | null = null;
  G111: Group111 | null = null;
  /** The data come from a test card that is only known by its number. */
  virtualCard = false;

  /**
   * Lists and single groups need different mappings: G105 and G106 hold several periods, the
   * others one group each.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      G105: new CtorMappingInfoArray(Group105),
      G106: new CtorMappingInfoArray(Group106),
      G107: new CtorMappingInfoObject(Group107),
      G109: new CtorMappingInfoObject(Group109),
      G111: new CtorMappingInfoObject(Group111),
    };
  }

  toVitaleBeneficiary(): VitaleBeneficiaryCard {
    return loadedFrom(this, new engine.VitaleBeneficiaryCard());
  }

  /** Without a service, what the card says stays. */
  setBeneficiaryAmoServiceInfos(infos: BeneficiaryAmoServiceInfos): void;
  setBeneficiaryAmoServiceInfos(code: number | null | undefined, begin?: Date | null, end?: Date | null): void;
  setBeneficiaryAmoServiceInfos(
    service: BeneficiaryAmoServiceInfos | number | null | undefined,
    begin?: Date | null,
    end?: Date | null,
  ): void {
    // Leaving before the first assignment keeps code and dates together: either all three are
    // replaced or none is.
    if (service == null || service === BeneficiaryAmoServiceCode.None) return;
    if (typeof service === "object") {
      // The second call puts the object's code through the same test, so an object whose code is
      // null or None changes nothing either.
      this.setBeneficiaryAmoServiceInfos(service.serviceCode, service.serviceBeginDate, service.serviceEndDate);
      return;
    }
    // The code is padded to two digits, 3 giving "03". A null date is written as "", so the end of
    // the former service doesn't outlive it.
    this.P15 = getFsvFieldValueString(service, 2);
    this.P16 = toFsvDate(begin, true);
    this.P17 = toFsvDate(end, true);
  }

  /** ADRi gives longer addresses than a card holds, and a field that is too long fails with the error 902e. */
  ControlPropertiesSize(): void {
    for (const [name, length] of Object.entries(maxLengths)) {
      const text: unknown = Reflect.get(this, name);
      // Null fields are skipped and shorter texts stay as they are; a 40-character P04 keeps its
      // first 32. The sub-groups aren't touched.
      if (typeof text === "string") Reflect.set(this, name, text.slice(0, length));
    }
  }
}
