import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { distinct } from "../../../foundation/lists/querying.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { AllowanceAssociation } from "../../../records/acts/allowances/AllowanceAssociation.js";
import type { AllowanceBeneficiary } from "../../../records/acts/allowances/AllowanceBeneficiary.js";
import { CareSessionIncreaseManager } from "../../../records/acts/increases/CareSessionIncreaseManager.js";
import { isAgeAutomaticIncreaseApplicable } from "../../../records/acts/lookups/ageIncreases.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { RdvsBuilderContext } from "../appointments/RdvsBuilderContext.js";
import { MainInvoiceItemBuilder } from "./MainInvoiceItemBuilder.js";
import { effectiveLocation, type GivenAct } from "./PrescribedAct.js";
import { build_IK_InvoiceItems, buildIfInvoiceItem, buildIncreaseInvoiceItem } from "./secondaryLines.js";

/** The tables from which lines are built: the acts by `Id`, the allowances by code. */
export interface LineTables {
  readonly ngaps: Hash<string, Ngap>;
  readonly allowances: Hash<string, Allowance>;
  /** One for each code. */
  readonly associations: readonly AllowanceAssociation[];
  readonly beneficiaries: readonly AllowanceBeneficiary[];
}

export interface BuiltLine {
  readonly line: InvoiceItem;
  readonly act: GivenAct;
  /** The line itself, unless it is a secondary one. */
  readonly main: InvoiceItem;
}

const namesKilometers = isOneOf(CareLocationType.IKsansIF, CareLocationType.IFIMultiPatientsAvecIK);

/**
 * Turns the acts of a patient's visits into lines, numbered on from visit to visit. Each act brings its own travel
 * and increases: the NGAP rules remove what a visit holds twice.
 */
export class VisitLinesBuilder {
  private readonly mainLines: MainInvoiceItemBuilder;
  private lastLineNumber = 0;

  constructor(
    private readonly context: RdvsBuilderContext,
    private readonly tables: LineTables,
    private readonly patient: Patient,
  ) {
    this.mainLines = new MainInvoiceItemBuilder(context, tables.ngaps);
  }

  buildInvoiceItems(visit: readonly GivenAct[]): BuiltLine[] {
    return visit.flatMap((act) => {
      const main = this.numbered(this.mainLines.buildMainInvoiceItem(act));
      const added = this.buildAddedLines(act, main, visit).map((line) => this.numbered(line));
      const built = [main, ...added].map((line) => ({ line, act, main: line.MainLineNumber ? main : line }));
      return [...built, ...added.flatMap((line) => (line.MainLineNumber ? [] : this.buildIfiKilometers(act, line)))];
    });
  }

  /** An IFI has kilometres of its own: a day's second package is dropped with its lines, but the trip is due. */
  private buildIfiKilometers(act: GivenAct, ifi: InvoiceItem): BuiltLine[] {
    const lines = this.billsKilometers(act) ? build_IK_InvoiceItems(act, ifi, this.patient) : [];
    return lines.map((line) => ({ line: this.numbered(line), act, main: ifi }));
  }

  private numbered(line: InvoiceItem): InvoiceItem {
    line.LineNumber = ++this.lastLineNumber;
    return line;
  }

  /** Nothing goes with an increase that was entered as an act, nor with an act outside the nomenclature. */
  private buildAddedLines(act: GivenAct, main: InvoiceItem, visit: readonly GivenAct[]): InvoiceItem[] {
    if (!this.context.isSupportAllowance(main.AllowanceCode) || act.care.isHn()) return [];
    const session = this.increasesOf(act, visit);
    const increases = [this.sessionIncrease(act, session), this.ageIncrease(act, main, session)];
    return [
      this.buildFlatTravel(act, main),
      ...(this.billsKilometers(act) ? build_IK_InvoiceItems(act, main, this.patient) : []),
      ...increases.map((code) => (code ? buildIncreaseInvoiceItem(act, main, code) : null)),
    ].filter((line) => line !== null);
  }

  private buildFlatTravel(act: GivenAct, main: InvoiceItem): InvoiceItem | null {
    const { IfdCode } = act.care;
    if (!IfdCode || !CareLocationTypeHelper.isIfdCodeRequired(effectiveLocation(act))) return null;
    const bringsIfi = AllowanceCode.isIfiCode(IfdCode) && !AllowanceCode.isIfiCode(main.AllowanceCode);
    return bringsIfi ? this.mainLines.buildIfiInvoiceItem(act) : buildIfInvoiceItem(act, main);
  }

  /** Plain home care needs no locality; a location that names the kilometres can't do without one. */
  private billsKilometers(act: GivenAct): boolean {
    const location = effectiveLocation(act);
    return namesKilometers(location) || (location === CareLocationType.Domicile && Boolean(this.patient.LocalityId));
  }

  /** The MCI goes with the act that earns it. One that was entered as an act isn't added again. */
  private sessionIncrease(act: GivenAct, session: CareSessionIncreaseManager): string | null {
    if (!session.isMci()) return session.isAutomaticMau() ? AllowanceCode.MAU : null;
    return !session.isManualMci() && this.increasesOf(act, [act]).isAutomaticMci() ? AllowanceCode.MCI : null;
  }

  private ageIncrease(act: GivenAct, main: InvoiceItem, session: CareSessionIncreaseManager): string | null {
    if (act.treatment.MieAddingDisabled || session.isManualAgeIncreaseAllowanceCodes()) return null;
    const code = act.prescription.isIPA() ? AllowanceCode.MIP : AllowanceCode.MIE;
    const { ngaps, allowances, associations, beneficiaries } = this.tables;
    const tables = { allowancesByCode: allowances, associations, beneficiaries, actDate: datePart(act.date) };
    const isDue = isAgeAutomaticIncreaseApplicable(code, this.patient, main.AllowanceCode, main.getNgap(ngaps), tables);
    return isDue ? code : null;
  }

  private increasesOf(act: GivenAct, acts: readonly GivenAct[]): CareSessionIncreaseManager {
    return new CareSessionIncreaseManager({
      careDate: act.date,
      careLocation: effectiveLocation(act),
      careNgaps: this.tables.ngaps.getValues(),
      // An act that was entered in the wizard doesn't name its treatment yet.
      treatmentCareIncreaseInfos: acts.map(({ care, treatment }) => ({
        NgapId: care.NgapId,
        getTreatmentId: () => treatment.Id,
      })),
      treatmentIncreaseAddingInfos: distinct(
        acts.map(({ treatment }) => treatment),
        ({ Id }) => Id,
      ),
    });
  }
}
