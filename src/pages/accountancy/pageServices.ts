import type { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import type { eAccountType } from "../../codes/accountancy/eAccountType.js";
import type { eAccountancyTaxReturnReportType } from "../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../foundation/objects/required.js";
import type { Asset } from "../../records/accountancy/Asset.js";
import type { AssetDepreciation } from "../../records/accountancy/AssetDepreciation.js";
import type { FiscalYear } from "../../records/accountancy/FiscalYear.js";
import type { FiscalYearAccountDescription } from "../../records/accountancy/FiscalYearAccountDescription.js";
import type { Grid } from "../../services/widgets/grids/Grid.js";
import type { DropDownList } from "../../services/widgets/inputs/DropDownList.js";
import { globals } from "../../shared.js";

/** The requests, the tax rules and the grids of accountancy belong to its pages. This is what they must bring. */

/** `KelmConfig.fiscalYear`. An accountancy that has no fiscal year yet leaves the identifier and the dates out. */
export interface CurrentFiscalYear {
  accountancyId: string;
  accountancyType: eAccountancyType;
  taxReturnReportType: eAccountancyTaxReturnReportType;
  fiscalYearId?: string | null;
  beginDate?: Date | null;
  endDate?: Date | null;
  closingDate?: Date | null;
}

type Failure = MessageBoxInfo | null;

/** In `kelm.proxy`. Each operation answers once, later; one whose answer has no box stays silent on a failure. */
export interface AccountancyProxies {
  FiscalYearProxy: new () => {
    getFiscalYearFromDate(date: Date, callback: (fiscalYear: FiscalYear | null) => void): void;
    getIsAnyHpInAutoIntegrationModeAndFirstFiscalYear(
      accountancyId: string | null,
      callback: (isSo: boolean) => void,
    ): void;
  };
  FiscalYearAccountProxy: new () => {
    getComboBoxDataSource(
      callback: (failure: Failure, items: FiscalYearAccountDescription[]) => void,
      reverseSign: boolean,
    ): void;
  };
  FiscalYearClosingProxy: new () => {
    closeFiscalYear(callback: (failure: Failure, nextAddress: string) => void): void;
  };
}

/** What the start of an account's number says about it. */
export interface AccountRootInfo {
  Class: string;
  Category: string;
  AccountType: eAccountType;
}

export interface AccountRootCatalogue {
  getAccountRootInfo(accountNumber: string | null): AccountRootInfo | null;
  /** Without a line or code, it describes that of the number's root. */
  getTaxReturnReportLineDescriptionHtmlForAccountEdition(
    accountNumber: string | null,
    lineOrCode: string | null,
  ): string;
  getCashFlowConsistencyReportLineDescriptionHtmlForAccountEdition(accountNumber: string | null): string;
}

export interface DepreciationCalculator {
  /** One line a year. */
  getAllAssetDepreciationAmount(): AssetDepreciation[];
}

export type PageGrid<Row extends object> = Pick<Grid<Row>, "items" | "setDataSource" | "refresh">;

/** `kelm.accountancy`. A page brings what its own view models use. */
export interface AccountancyServices {
  AccountRootInfosManager: {
    startSingletonLoading(showsError: boolean, callback: (catalogue: AccountRootCatalogue | null) => void): void;
  };
  StraightLineAssetDepreciationCalculator: new (asset: Asset, purchaseYear: FiscalYear) => DepreciationCalculator;
  DegressiveAssetDepreciationCalculator: new (
    asset: Asset,
    purchaseYear: FiscalYear,
    rate: number | null,
  ) => DepreciationCalculator;
  EditAssetPageController: {
    gridElem: PageGrid<AssetDepreciation>;
    /** Its values are the accounts' identifiers. */
    cbNotDeductibleExpenseAccount: Pick<DropDownList<string | null>, "items" | "value">;
  };
}

/** In `KelmTools.ComptaHelper`. */
export interface DepreciationRates {
  /** The default rate, in percent a year. */
  getDepreciableRateForAsset(isStraightline: boolean, years: number, purchaseDate: Date | null): number;
}

export const currentFiscalYear = (): CurrentFiscalYear => required(globals.KelmConfig, "fiscalYear");

/** A fiscal year is named after the year in which it begins. */
export const currentBeginYear = (): number => required(currentFiscalYear(), "beginDate").getFullYear();

export const pageProxy = <Name extends keyof AccountancyProxies>(name: Name) =>
  required(required(required(globals, "kelm"), "proxy"), name);

export const pageService = <Name extends keyof AccountancyServices>(name: Name) =>
  required(required(required(globals, "kelm"), "accountancy"), name);
