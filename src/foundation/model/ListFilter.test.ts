/*
 * Follows one filter through blank text, advanced search and real text to see when the list counts
 * as filtered.
 */
import { expect, test, vi } from "vitest";
import { NoAdvListFilter } from "./ListFilter.js";

test("a list is filtered by a text that isn't blank, or by the advanced search", () => {
  // Two spaces are blank, so at first nothing filters.
  const filter = Object.assign(new NoAdvListFilter(), { Value: "  " });
  const hook = vi.spyOn(filter, "onAdvancedSwitched");
  expect(filter.isFiltered()).toBe(false);
  filter.switch(true);
  expect(filter.isFiltered()).toBe(true);
  filter.switch(false);
  filter.Value = " a ";
  expect(filter.isFiltered()).toBe(true);
  expect(hook).toHaveBeenCalledTimes(2);
});
