/*
 * These tests follow a record that has both a tour and a locality through a rebuild,
 * serialization, changes and the choice in a popup. They show that the two mixed-in parts work
 * side by side without overwriting each other's fields.
 */
import { expect, test, vi } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { addChangeListener } from "../../platform/changes.js";
import type { PopupSelectPageContext } from "../../services/popups/PopupSelectPageContext.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { Locality } from "./Locality.js";
import { aLocality, aZone } from "./places.fixture.js";
import { WithZoneAndLocality } from "./WithZoneAndLocality.js";

test("a rebuild copies the names that lists show", () => {
  const received = {
    Zone: { Id: "z", Name: "sud" },
    Locality: { Name: "Lyon", ZipCode: "69001", Zone: { Name: "nord" } },
  };
  // The record's own tour is "sud" and its locality's is "nord": each must land in its own copy.
  const record = buildWithProperties(received, WithZoneAndLocality);
  expect(record.Locality).toBeInstanceOf(Locality);
  expect([record.ZoneName, record.LocalityZoneName, record.localityDescription()]).toEqual([
    "sud",
    "nord",
    "69001 - Lyon",
  ]);
});

test.each([
  [false, ["ZoneId", "Locality", "LocalityId"]],
  [true, ["ZoneId", "LocalityId"]],
])("what travels (web page: %s)", (isInHtml, names) => {
  configure({ isInHtml });
  // Only the two objects are assigned, so the identities expected below are derived from them
  // during serialization.
  const sent = Object.assign(new WithZoneAndLocality(), { Zone: aZone(), Locality: aLocality() }).jsonReplacer();
  expect(Object.keys(sent).filter((name) => /^(Zone|Locality)/.test(name))).toEqual(names);
});

test("a change of locality is announced, and none clears the copies", () => {
  const record = new WithZoneAndLocality();
  const listener = vi.fn();
  addChangeListener(record, listener);
  record.updateLocality(aLocality());
  // The fixture's locality has no tour, which gives an empty tour name and not null.
  expect(record).toMatchObject({ LocalityId: "locality-1", LocalityZC: "42000", LocalityZoneName: "" });
  // One call for each of the five fields that `updateLocality` sets.
  expect(listener).toHaveBeenCalledTimes(5);
  record.updateLocality(null);
  expect(record).toMatchObject({ Locality: null, LocalityId: null, LocalityName: null, LocalityZoneName: null });
});

test("the list of tours stays open until one is chosen", () => {
  const host = HostDouble.install();
  const [openPopup, close, done] = [vi.fn(), vi.fn(), vi.fn()];
  vi.stubGlobal("ThePopupManager", { openPopup });
  const record = new WithZoneAndLocality();
  WithZoneAndLocality.$$selectNewZone(record, done);
  // Opening the popup is stubbed, so the test takes the context from the call and plays the user's
  // part itself.
  const context: PopupSelectPageContext = openPopup.mock.lastCall?.[0];

  // Nothing is selected yet: the message goes to the host and `close` receives false, which keeps
  // the list open.
  context._onSelected(close);
  expect(host.sent.at(-1)?.request).toMatchObject({ message: "<p>Vous devez sélectionner une zone.</p>" });
  context.model = aZone();
  context._onSelected(close);
  expect(close.mock.calls).toEqual([[false], [true]]);
  // The callback ran once, for the real choice, and not for the empty attempt.
  expect(done.mock.calls).toEqual([[context.model]]);
  expect(record).toMatchObject({ ZoneId: "zone-1", ZoneName: "nord" });
});
