/*
 * Finds the step that follows a given one in a given mode. `getNextStep` counts upwards from the
 * previous step and asks `isStepOf` about each value. Nothing is remembered between calls: the
 * position is the caller's.
 */
import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";

/**
 * A mode maps either to one answer for every step or to a test of the step. The order within a
 * list has no effect, because the enum's values give the order.
 */
const isStepOf = chooseBy<AmoPhaseMode, boolean, [step: AmoPhaseStep]>("KelmEnums.PhaseAmoMode", {
  [AmoPhaseMode.Invoicing]: true,
  // A formula only needs the amounts.
  [AmoPhaseMode.AmcFormulaSelection]: isOneOf<AmoPhaseStep>(
    AmoPhaseStep.CheckAllowanceLocationPriceSettingDone,
    AmoPhaseStep.ValidateInvoicesDatas,
    AmoPhaseStep.SchemaSB_SF_FirstPass,
    AmoPhaseStep.SchemaSP1_FirstPass,
    AmoPhaseStep.NgapCalculateInvoiceCoefficient,
    AmoPhaseStep.SchemaSB_SF_SecondPass,
    AmoPhaseStep.SchemaSP1_SecondPass,
  ),
  // Without the merging of sessions, which is what starts a simulation.
  [AmoPhaseMode.NgapInvoicingSimulate]: isOneOf<AmoPhaseStep>(
    AmoPhaseStep.CheckAllowanceLocationPriceSettingDone,
    AmoPhaseStep.ApplyRuleForSchemaSC1,
    AmoPhaseStep.SchemaSB_SF_FirstPass,
    AmoPhaseStep.SchemaST,
    AmoPhaseStep.SchemaSP1_FirstPass,
    AmoPhaseStep.NgapCalculateInvoiceCoefficient,
    AmoPhaseStep.NgapApplyCovidSupplement,
    AmoPhaseStep.NgapCheckIFILimit,
    AmoPhaseStep.NgapManageDailyBSx,
    AmoPhaseStep.NgapRemoveDuplicateInvoiceItems,
    AmoPhaseStep.CheckTllAndTldUse,
    AmoPhaseStep.CheckTlsUse,
    AmoPhaseStep.CheckIncompatibilityWithPrescriber,
    AmoPhaseStep.CheckIncompatibilityWithAllOtherNgap,
    AmoPhaseStep.CheckIpaUse,
    AmoPhaseStep.CheckDerogationAssociation,
    AmoPhaseStep.CheckIfiMultiPatients,
    AmoPhaseStep.SchemaSB_SF_SecondPass,
    AmoPhaseStep.SchemaSP1_SecondPass,
    AmoPhaseStep.SplitInvoicesByApplicationRulesDates,
  ),
});

/** Every mode takes its steps in the order of their values, and ends with `Finish`. */
export function getNextStep(mode: AmoPhaseMode, previous: AmoPhaseStep): AmoPhaseStep {
  // The search starts after `previous`, so a step never follows itself. `Invoicing` accepts any
  // number, so the enum's values must have no gaps before `Finish`.
  for (let step = previous + 1; step < AmoPhaseStep.Finish; step++) if (isStepOf(mode, step)) return step;
  return AmoPhaseStep.Finish;
}
