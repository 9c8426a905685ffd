/*
 * Prepares a practice for the patient tests, with a fixed date, a queue of cards for the reader
 * and ready replies to the requests that fill a patient. A test answers its own requests by hand
 * and calls answerFilling to get past the filling, which leaves the next request, such as a save,
 * for the test to check.
 */
import { vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { last } from "../../foundation/lists/elements.js";
import type { Group101 } from "../../records/groups/vitale/Group101.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { day } from "../../records/vitale/vitale.fixture.js";
import { globals } from "../../shared.js";
import { MobileShowUiManager } from "../../shell/operations/screens/MobileShowUiManager.js";
import { resetSingletons } from "../referenceData/loading/ObjectLoader.js";

export const storedFund = {
  Id: "A1",
  TimeStampDatas: "1",
  Name: "CPAM",
  RegimeCode: "01",
  CaisseCode: "751",
  CentreCode: "0001",
};

const fillingReplies: Readonly<Record<string, object>> = {
  "Amo/GetOrCreateItems": { Item: [storedFund] },
  "Invoice/GetAmoRateGettingContext": { Data: {} },
  "Locality/GetDistinctLocalitiesFromNameOrCreateIt": { Data: [] },
  "Amc/GetConventionedAmcs": { Data: [] },
};

/** A practice on 15 June 2024. Its reader gives the cards in turn, null being a failed read; without any it has none. */
export function practiceWithCards(...cards: (Group101 | null)[]) {
  const practice = newPractice();
  practice.config.dateNow = day("2024-06-15");
  resetSingletons();
  const readCarteVitale = vi.fn((reply) => {
    if (globals.TheWaitPopupManager.isOpen()) throw new Error("The wait popup covers the card dialog.");
    // An exhausted queue gives undefined, which is reported as a failed read just like null.
    const G101 = cards.shift();
    reply(Boolean(G101), { Data: { G101 } });
  });
  const withReader = {
    getShowUiManager: () => new MobileShowUiManager(),
    getSanteUiManager: () => ({ readCarteVitale }),
  };
  // A single null still counts as a card, so that practice has a reader whose first read fails.
  if (cards.length) stubEngine({ Factory: { build: () => withReader } });
  const views = () => practice.host.sentTo("ShowUi");
  const answered = new Set<object>();

  /** Answers the requests by which a patient is filled, and stops at any other. */
  function answerFilling(): void {
    const request = practice.server.sent.at(-1);
    // Without the set of answered requests, a reply that sends nothing new would be given again
    // and again to the same last request.
    const reply = request && !answered.has(request) && fillingReplies[request.url];
    if (!reply) return;
    answered.add(request);
    request.reply(reply);
    answerFilling();
  }
  return { ...practice, readCarteVitale, views, view: () => last(views()), answerFilling, done: vi.fn() };
}
