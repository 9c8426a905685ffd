/*
 * Answers what a care location means for billing and display: its text, the choices to offer,
 * whether the care is at home and which travel allowances it opens. Most answers are fixed tables
 * or sets of members, built once when the module loads. The questions about care actually carried
 * out accept an appointment or a treatment, although the two number their locations differently.
 * Where that difference matters, `convertFromRdvCareLocation` has to come first.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf, isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { AllowanceCode } from "../acts/AllowanceCode.js";
import { isBsiName } from "../acts/isBsiName.js";
import { QualifierCode } from "../acts/QualifierCode.js";
import { CareLocationType } from "./CareLocationType.js";
import { RdvCareLocationType } from "./RdvCareLocationType.js";

const { None, Cabinet, Domicile, Gratuit, IFsansIK, IKsansIF, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK } =
  CareLocationType;
const enumName = "KelmEnums.CareLocationType";

/**
 * These three shapes ask for a single field, so any record that has it will do.
 */
type RdvLocation = { readonly CareLocation: RdvCareLocationType | null };
type TreatmentLocation = { readonly CareLocation: CareLocationType | null };
type CareQualifier = { readonly CostQualifier: string | null };

const toText = chooseBy(enumName, {
  [None]: "Aucun",
  [Cabinet]: "Cabinet",
  [Domicile]: "Domicile",
  [Gratuit]: "Domicile non facturé",
  [IFsansIK]: "IF sans IK",
  [IKsansIF]: "IK sans IF",
  [IFIMultiPatientsSansIK]: "IFI multi-patients sans IK",
  [IFIMultiPatientsAvecIK]: "IFI multi-patients avec IK",
});

/** Both enumerations of locations number these two alike. */
const isNoneOrCabinet = isOneOf<CareLocationType | RdvCareLocationType>(None, Cabinet);

/**
 * Whether the care took place at home. A treatment at the office counts too for an act whose travel wasn't
 * prescribed.
 */
function isCareAtHomeExecuted(rdvOrTreatment: RdvLocation | TreatmentLocation): boolean;
/**
 * Only a treatment can be passed with an act; an appointment is judged by its location alone.
 */
function isCareAtHomeExecuted(treatment: TreatmentLocation, care: CareQualifier | null): boolean;
function isCareAtHomeExecuted({ CareLocation }: RdvLocation | TreatmentLocation, care?: CareQualifier | null) {
  // A treatment at `Cabinet` gives false with qualifier "N" and true with "F". Members 4 and 5 are
  // swapped between the enumerations, but both lie outside `None` and `Cabinet`, so the swap can't
  // change this result.
  return !isNoneOrCabinet(CareLocation) || care?.CostQualifier === QualifierCode.DeplacementNonPrescrit;
}

/**
 * Tables without an entry for a member refuse it: `isAtHome` has none for `None`, and the
 * conversion from an appointment has none for `None`, `IFsansIK` or `IKsansIF`.
 */
export const CareLocationTypeHelper = {
  toText,

  dataSource(withMultiPatients: boolean): ValueTextTuple<CareLocationType>[] {
    // Without several patients five locations are offered, with them seven; `None` is in neither
    // list.
    const multiPatients = withMultiPatients ? [IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK] : [];
    return toChoices([Cabinet, Domicile, Gratuit, IFsansIK, IKsansIF, ...multiPatients], toText);
  },

  /** Which appointments the printed agenda shows. */
  dataSourceForPrintOptions: () => [
    new ValueTextTuple<CareLocationType>(None, "Domicile et Cabinet"),
    ...toChoices([Domicile, Cabinet], toText),
  ],

  isAtHome: chooseBy<CareLocationType, boolean>(enumName, {
    [Cabinet]: false,
    [Domicile]: true,
    [Gratuit]: true,
    [IFsansIK]: true,
    [IKsansIF]: true,
    [IFIMultiPatientsSansIK]: true,
    [IFIMultiPatientsAvecIK]: true,
  }),

  /** Whether an act needs the code of a flat travel allowance. */
  isIfdCodeRequired: isOneOfOrRefuse(
    enumName,
    CareLocationType,
    None,
    Domicile,
    IFsansIK,
    IFIMultiPatientsSansIK,
    IFIMultiPatientsAvecIK,
  ),

  isIFIMultiPatients: isOneOf(IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK),
  isIFIApplicable: isOneOf(Domicile, IFsansIK, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK),

  // A null location is answered with false before the negated test, so it never reads as home;
  // `isCareAtHomeExecuted` has no such check. The act's qualifier plays no part in what was
  // prescribed.
  isCareAtHomePrescribed: ({ CareLocation }: TreatmentLocation): boolean =>
    CareLocation != null && !isNoneOrCabinet(CareLocation),

  isCareAtHomeExecuted,
  // The act isn't passed on, so an office treatment counts as office care even if its travel
  // wasn't prescribed. `None` counts as office care too.
  isCareAtMedicalOfficeExecuted: (rdvOrTreatment: RdvLocation | TreatmentLocation): boolean =>
    !isCareAtHomeExecuted(rdvOrTreatment),

  /** The server holds the same test. */
  authorizeIFIMultiPatients: (allowanceCode: string | null, ngapName?: string | null): boolean =>
    AllowanceCode.isBsxCode(allowanceCode) || AllowanceCode.isIfiCode(allowanceCode) || isBsiName(ngapName),

  convertFromRdvCareLocation: chooseBy<RdvCareLocationType, CareLocationType>("KelmEnums.RdvCareLocationType", {
    [RdvCareLocationType.Cabinet]: Cabinet,
    [RdvCareLocationType.Domicile]: Domicile,
    [RdvCareLocationType.Gratuit]: Gratuit,
    [RdvCareLocationType.IFIMultiPatientsSansIK]: IFIMultiPatientsSansIK,
    [RdvCareLocationType.IFIMultiPatientsAvecIK]: IFIMultiPatientsAvecIK,
  }),
};
