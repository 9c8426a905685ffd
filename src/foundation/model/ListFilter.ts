import { ObservableObject } from "../../platform/ObservableObject.js";
import * as Strings from "../texts/Strings.js";

/** The model behind the filter bar of a list. */
export abstract class ListFilter extends ObservableObject {
  IsAdvancedSearch = false;
  /** The text of the simple search. */
  Value?: string | null;
  /** The entity to select when the list is shown. */
  newEntityId?: string | null;

  getEntityToSelectId(): string | null | undefined {
    return this.newEntityId;
  }

  isFiltered(): boolean {
    return !Strings.isNullOrWhiteSpace(this.Value) || this.IsAdvancedSearch;
  }

  /** Listeners hear nothing of it; the hook runs even when the search stays the same. */
  switch(isAdvanced: boolean): void {
    this.IsAdvancedSearch = isAdvanced;
    this.onAdvancedSwitched();
  }

  abstract onAdvancedSwitched(): void;
}

/** The filter of a list without an advanced search. */
export class NoAdvListFilter extends ListFilter {
  onAdvancedSwitched(): void {}
}
