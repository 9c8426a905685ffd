import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import type { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";

/** What the building of appointments and invoices needs of the reference data. */
export class RdvsBuilderContext {
  constructor(
    readonly allowances: readonly Allowance[],
    readonly increaseManager: IncreaseManager,
  ) {}

  /** Sundays too. The year must be loaded. */
  isHoliday(date: Date): boolean {
    return this.increaseManager.isHoliday(date).isHoliday;
  }

  /** Fails without a reason where the user gives up: they have seen the error already. */
  async loadPublicHolidays(years: readonly number[]): Promise<void> {
    for (const year of years) {
      if (this.increaseManager.isYearLoaded(year)) continue;
      await new Promise<void>((resolve, reject) => {
        this.increaseManager.loadForYear(new Date(year, 0, 1), (isLoaded) => (isLoaded ? resolve() : reject()));
      });
    }
  }

  findAllowance(code: string): Allowance | null {
    return singleOrDefault(this.allowances, null, ({ AllowanceCode }) => AllowanceCode === code);
  }

  isSupportAllowance(code: string): boolean {
    const allowance = this.findAllowance(code);
    if (allowance) return allowance.isSupport();
    throw new InvalidOperationException(`Le code prestation « ${code} » n'existe pas dans la table Allowance.`);
  }
}
