import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import type { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { CareLocationType } from "./CareLocationType.js";

/**
 * Where an appointment took place. Convert it to and from `CareLocationType` member by member: the numbers
 * of `IKsansIF` and `IFsansIK` are swapped there.
 */
export enum RdvCareLocationType {
  /** The locations prescribed for the treatments apply. */
  None = 0,
  Cabinet = 1,
  Domicile = 2,
  Gratuit = 3,
  IKsansIF = 4,
  IFsansIK = 5,
  IFIMultiPatientsSansIK = 6,
  IFIMultiPatientsAvecIK = 7,
}

const { None, Cabinet, Domicile, Gratuit, IKsansIF, IFsansIK, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK } =
  RdvCareLocationType;
const enumName = "KelmEnums.RdvCareLocationType";

const toText = chooseBy<RdvCareLocationType, string, [prescribed?: boolean]>(enumName, {
  [None]: (prescribed) => (prescribed ? "Lieu prescrit" : "Aucun"),
  [Cabinet]: "Cabinet",
  [Domicile]: "Domicile",
  [Gratuit]: "Domicile non facturé",
  [IKsansIF]: "IK sans IF",
  [IFsansIK]: "IF sans IK",
  [IFIMultiPatientsSansIK]: "IFI multi-patients sans IK",
  [IFIMultiPatientsAvecIK]: "IFI multi-patients avec IK",
});

/** An appointment takes the first of these locations that a location prescribed for its treatments leads to. */
const locationsByRank: readonly (readonly [RdvCareLocationType, ...CareLocationType[]])[] = [
  [IFIMultiPatientsSansIK, CareLocationType.IFIMultiPatientsSansIK],
  [IFIMultiPatientsAvecIK, CareLocationType.IFIMultiPatientsAvecIK],
  [Domicile, CareLocationType.Domicile, CareLocationType.IFsansIK, CareLocationType.IKsansIF],
  [Gratuit, CareLocationType.Gratuit],
  [Cabinet, CareLocationType.Cabinet],
];

/** Locations that an appointment at home turns into ordinary home care, whose travel is billed. */
const becomesDomicile = isOneOf(
  CareLocationType.None,
  CareLocationType.Gratuit,
  CareLocationType.IFIMultiPatientsSansIK,
  CareLocationType.IFIMultiPatientsAvecIK,
);

const effectiveLocation = chooseBy<RdvCareLocationType, CareLocationType, [prescribed: CareLocationType]>(
  enumName,
  {
    [Cabinet]: CareLocationType.Cabinet,
    [Domicile]: (prescribed) => (becomesDomicile(prescribed) ? CareLocationType.Domicile : prescribed),
    [Gratuit]: CareLocationType.Gratuit,
    [IFIMultiPatientsSansIK]: CareLocationType.IFIMultiPatientsSansIK,
    [IFIMultiPatientsAvecIK]: CareLocationType.IFIMultiPatientsAvecIK,
  },
  (prescribed) => prescribed,
);

export const RdvCareLocationTypeHelper = {
  toText,

  dataSource(withPrescribed: boolean, withUnbilledAndMultiPatients: boolean): ValueTextTuple<RdvCareLocationType>[] {
    const prescribed = withPrescribed ? [None] : [];
    const others = withUnbilledAndMultiPatients ? [Gratuit, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK] : [];
    return toChoices([...prescribed, Cabinet, Domicile, ...others], (location) => toText(location, true));
  },

  /** The location of an appointment, from those of its treatments. */
  determineFromCareLocations(
    treatments: readonly { readonly CareLocation: CareLocationType | null }[] | null | undefined,
  ): RdvCareLocationType {
    if (!treatments?.length) throw new ArgumentException("La liste des traitements est vide.");
    const prescribed = treatments.map((treatment) => treatment.CareLocation);
    const found = locationsByRank.find(([, ...locations]) =>
      locations.some((location) => prescribed.includes(location)),
    );
    if (!found) throw new Exception("Impossible de déterminer le lieu du rendez-vous.");
    return found[0];
  },

  /** The location to bill for a treatment's act at an appointment. */
  computeEffectiveCareLocation: (
    prescribed: CareLocationType,
    rdvLocation: RdvCareLocationType | null | undefined,
  ): CareLocationType => effectiveLocation(rdvLocation, prescribed),
};
