import { refuseText } from "../../foundation/exceptions/refuseText.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { AmoRateGettingContext } from "../../invoicing/referenceData/AmoRateGettingContext.js";
import { globals } from "../../shared.js";

interface CoverageQuery {
  regimeCode?: string | null;
  /** The Alsace-Moselle plan. */
  localPlan?: boolean | null;
  aldBeneficiary?: boolean | null;
  currentAmoCoverageValue?: string | null;
}

interface CoverageEntry {
  /** The rate and the exemption. */
  text: string;
  /** The coverage text, which serves as its key. */
  value: string;
}

interface Coverages {
  supportedAmoCoverages: CoverageEntry[];
  selectedAmoCoverage: CoverageEntry | null;
}

/** The coverages that fit a patient's situation. Where the tables can't be loaded there are none. */
export function getSupportedAmoCoverages(query: CoverageQuery, callback: (result: Coverages) => void): void {
  refuseText(query, "query");
  globals.TheRunTracker.apart(() =>
    AmoRateGettingContext.waitOnSingletonLoading((_success, tables) =>
      callback(tables ? listCoverages(tables, query) : { supportedAmoCoverages: [], selectedAmoCoverage: null }),
    ),
  );
}

function listCoverages(tables: AmoRateGettingContext, query: CoverageQuery): Coverages {
  const { regimeCode, localPlan, aldBeneficiary, currentAmoCoverageValue: current } = query;
  const describe = (value: string) =>
    tables.getAmoRateAndExemptionCodeHtmlTextFromCoverageText(value, regimeCode, localPlan, false, false);
  const coverages = tables.getOrderedSimplifiedAmoCoverageTextList(regimeCode, localPlan, aldBeneficiary);
  const entries = coverages.map(({ CoverageText: value }) => ({ text: describe(value), value }));

  /** The list has one coverage for each rate and exemption, which stands for the others. */
  const select = (value: string) => {
    const updated = tables.getUpdatedAmoCoverageText(value, regimeCode, localPlan, aldBeneficiary, coverages);
    const equivalent = entries.find((entry) => updated && entry.value === updated);
    const text = equivalent ? "" : describe(value);
    return equivalent ?? entries.find((entry) => text && entry.text === text);
  };
  const selected = Strings.isNullOrWhiteSpace(current) ? undefined : select(current);
  // A copy, since a host's writer may leave out an object that it meets twice.
  return { supportedAmoCoverages: entries, selectedAmoCoverage: selected ? { ...selected } : null };
}
