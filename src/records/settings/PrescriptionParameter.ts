/*
 * Holds the values that prescriptions start from, and gives a fresh set of defaults that depends
 * on the configured speciality. Those defaults are built in layers, each replacing what the one
 * before it set. The record in use lives in the configuration and is edited through the popup of
 * ParameterBase, whose validation asks this class for the first missing choice.
 */
import { eSpecialityCodeHelper } from "../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareDurationType } from "../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { UserStatus } from "../../codes/products/UserStatus.js";
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { globals } from "../../shared.js";
import type { InputProblem } from "../core/InputProblem.js";
import { ParameterBase } from "./ParameterBase.js";
import { ParameterWithDefault } from "./ParameterWithDefault.js";

type Defaults = Partial<PrescriptionParameter>;

/**
 * Laid over a new record for every speciality. It turns AmcPayingThird from true to false, and
 * sets HpExecuteId to null explicitly.
 */
const commonDefaults: Defaults = { AmcPayingThird: false, IsSchedulable: false, HpExecuteId: null };

const nurseDefaults: Defaults = {
  CareLocationType: CareLocationType.Domicile,
  AmoPayingThird: true,
  AutomaticMauAddingAllowed: true,
  AutomaticMciAddingAllowed: true,
  AutomaticMieAddingAllowed: true,
};

/**
 * The two values go together: uiIsCareIntervalTypeEnabled answers false for Rdvs, so the interval
 * that suits it is set here as well.
 */
const likeKineDefaults: Defaults = {
  CareDurationType: CareDurationType.Rdvs,
  CareIntervalType: CareIntervalType.CalendarDates,
};

/** The host may leave out any of them. */
type Setting<T> = T | null | undefined;

/** What a new prescription and its first treatment start with. */
export class PrescriptionParameter extends ParameterWithDefault {
  /**
   * These texts must stay equal to the names of the two fields below.
   */
  static readonly CARE_DURATION_TYPE = "CareDurationType";
  static readonly CARE_INTERVAL_TYPE = "CareIntervalType";

  /**
   * The initial values of this field and the next three fill all that validation requires, so a
   * new record passes as it is.
   */
  InvoicingType: Setting<SecureType> = SecureType.SV_Visite;
  CareLocationType: Setting<CareLocationType> = CareLocationType.Cabinet;
  CareDurationType: Setting<CareDurationType> = CareDurationType.Days;
  CareIntervalType: Setting<CareIntervalType> = CareIntervalType.AllDays;
  AmoPayingThird: Setting<boolean> = false;
  /** On in a new record, and off in `getDefault`: both are in use. */
  AmcPayingThird: Setting<boolean> = true;
  // The increases that the engine may add by itself.
  AutomaticMauAddingAllowed: Setting<boolean> = false;
  AutomaticMciAddingAllowed: Setting<boolean> = false;
  AutomaticMieAddingAllowed: Setting<boolean> = false;
  SundaysAndHolidays: Setting<boolean> = false;
  /** Who starts the care. */
  HpExecuteId?: string | null;
  // For the host and the server.
  IsolatedCare: unknown = null;
  IsSchedulable?: boolean;

  /** The record of the configuration, created where there is none yet. */
  static current(): PrescriptionParameter {
    // The new record is stored before it is returned, so that edits made through the popup reach
    // later callers.
    globals.KelmConfig.prescriptionParams ??= new PrescriptionParameter();
    return globals.KelmConfig.prescriptionParams;
  }

  /** The defaults of the configured speciality. */
  static getDefault(): PrescriptionParameter {
    // The order matters, as later layers win: initial values, common defaults, then those of the
    // speciality. For a nurse, CareLocationType goes from Cabinet to Domicile while
    // CareDurationType stays Days. The result is a new record each time and doesn't replace the
    // configuration's.
    const defaults = Object.assign(new PrescriptionParameter(), commonDefaults);
    if (eSpecialityCodeHelper.isNurse()) Object.assign(defaults, nurseDefaults);
    if (eSpecialityCodeHelper.isLikeKine()) Object.assign(defaults, likeKineDefaults);
    return defaults;
  }

  static override show(): void {
    const saveUrl = "Parameter/SavePrescriptionParameter";
    ParameterBase._showParamsPopup("Parameter/PrescriptionParameter", saveUrl, PrescriptionParameter.current());
  }

  getParameterType(): ParameterType {
    return ParameterType.PrescriptionParameter;
  }

  /** A substitute with their own card does the care themselves. */
  uiIsPrescriptionHpExecuteDisabled(): boolean {
    return globals.KelmConfig.userStatus === UserStatus.SubstituteWithCPS;
  }

  /**
   * The interval is open to choice for any duration but Rdvs, and also while no duration is
   * chosen.
   */
  uiIsCareIntervalTypeEnabled(): boolean {
    return this.CareDurationType !== CareDurationType.Rdvs;
  }

  /**
   * Reports the first missing choice in a fixed order: invoicing, location, duration, interval.
   * The loose comparison with null also catches undefined, which a Setting may hold. The payment
   * and increase flags aren't checked, so they may stay empty.
   */
  protected override _findInputProblem(): InputProblem | null {
    if (this.InvoicingType == null) {
      return ["InvoicingType", "Veuillez sélectionner le mode de facturation.", "Mode de facturation requis"];
    }
    if (this.CareLocationType == null) return ["CareLocationType", "Veuillez sélectionner le lieu.", "Lieu requis"];
    if (this.CareDurationType == null) {
      return ["CareDurationType", "Veuillez sélectionner le type de durée.", "Type de durée requis"];
    }
    // The test is turned round here: a real interval ends the checks without a problem. None
    // counts as no choice, like null and undefined.
    if ((this.CareIntervalType ?? CareIntervalType.None) !== CareIntervalType.None) return null;
    return ["CareIntervalType", "Veuillez sélectionner le type de répétition.", "Type de répétition requis"];
  }
}
