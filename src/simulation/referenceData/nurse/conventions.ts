/*
 * Builds the three AMC tables of the simulated nurse: conventions, groupings and correspondences.
 * The rows refer to each other by code, so the codes that two tables have in common come from
 * shared constants. Each convention starts from the same defaults and overrides them by spreading
 * its own fields afterwards.
 */
import { AmcNormedTableAgreementType } from "../../../codes/amcPhase/AmcNormedTableAgreementType.js";
import { AmcNormedTableAttestationUseIndicator } from "../../../codes/amcPhase/AmcNormedTableAttestationUseIndicator.js";
import { AmcNormedTableGroupedType } from "../../../codes/amcPhase/AmcNormedTableGroupedType.js";
import { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import { storedRows } from "../storedRows.js";

/**
 * Conventions and groupings both carry this category and speciality; the correspondence has
 * neither.
 */
const forNurses = { CategoryCode: CategoryCode.Infirmier, SpecialityCode: SpecialityCode.Infirmier };

/** The simulation has no STS, so the engine's own formulas price every convention. */
const convention = {
  ...forNurses,
  AgreementType: AmcNormedTableAgreementType.ThirdPaying,
  ConventionGrouped: AmcNormedTableGroupedType.NotGrouped,
  PaperAttestationUse: AmcNormedTableAttestationUseIndicator.FromConvention,
  StsDeactivated: true,
};

/**
 * Spread into the second and third conventions. The first has no routing fields, which is what
 * sets it apart as the one in the FSE.
 */
const byDre = {
  RoutingCode: "DR",
  HostIdentifier: "001",
  DomaineName: "amc.example",
  CancellationDreAllowed: true,
  CorrectionDreAllowed: true,
};

/**
 * This organisation signs its own convention, so its code appears there as AMC and as signatory.
 * The correspondence repeats the code to tie it to a `Mutnum`.
 */
const mutual = { AmcCode: "0011111111", AmcDesignation: "MUTUELLE EXEMPLE" };
/**
 * Signs the grouped convention and the grouping, whose member has an `AmcCode` of its own. A
 * different signatory in one of them would break the link.
 */
const union = { SignatoryCode: "0033333333", SignatoryName: "UNION EXEMPLE", ConventionType: "MU" };

/** One convention of each kind: in the FSE for the general regime, by DRE, and by DRE through a grouping. */
export const getNormedTables = () => ({
  conventions: storedRows(eMedicalType.AmcConvention, [
    {
      ...convention,
      ...mutual,
      SignatoryCode: mutual.AmcCode,
      SignatoryName: mutual.AmcDesignation,
      ConventionType: "RO",
      SecondaryEndPoint: "01???????",
    },
    {
      ...convention,
      ...byDre,
      SignatoryCode: "0022222222",
      SignatoryName: "ASSURANCE EXEMPLE",
      ConventionType: "OC",
    },
    { ...convention, ...byDre, ...union, ConventionGrouped: AmcNormedTableGroupedType.Grouped },
  ]),
  groupings: storedRows(eMedicalType.AmcGrouping, [
    { ...forNurses, ...union, AmcCode: "0044444444", AmcDesignation: "MUTUELLE GROUPEE EXEMPLE" },
  ]),
  correspondences: storedRows(eMedicalType.AmcCorrespondence, [
    { ...mutual, Mutnum: "12345674", AmoCode: "01???????" },
  ]),
});
