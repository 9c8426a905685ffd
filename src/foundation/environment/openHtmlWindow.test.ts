/*
 * Checks the form that `openHtmlWindow` posts and its report of a blocked window. No real page is
 * needed: `stubPage` replaces `document` and `open`, and its fake form records what it holds at
 * the moment of `submit`.
 */
import { expect, test, vi } from "vitest";
import { globals } from "../../shared.js";
import { eLogEventType } from "./eLogEventType.js";
import { openHtmlWindow } from "./openHtmlWindow.js";

/** A page whose elements are plain objects; gives the fields of the form that was posted, and its target. */
function stubPage(open: (url: string, name: string) => unknown) {
  const posted: unknown[] = [];
  const createElement = () => {
    const children: { name: string; value: string }[] = [];
    return {
      target: "",
      appendChild: (child: (typeof children)[number]) => children.push(child),
      remove() {},
      submit() {
        // Two entries are added for each form, the target first and then the fields by name.
        posted.push(this.target, Object.fromEntries(children.map(({ name, value }) => [name, value])));
      },
    };
  };
  vi.stubGlobal("document", { createElement, body: createElement() });
  vi.stubGlobal("open", open);
  return posted;
}

test("the parameters are posted to the window that opens, objects as the text of a request", () => {
  // The returned object stands for a window that did open; the blocked case below returns null
  // instead.
  const open = vi.fn((_url: string, _name: string) => ({}));
  const posted = stubPage(open);
  openHtmlWindow("Ged/Download", { _gedId: 'a"b', Filter: { Year: 2024 }, Page: 1 }, eLogEventType.ShowGed);
  const [url, name] = open.mock.lastCall ?? [];
  expect(url).toBe(globals.KelmConfig.buildUrlFromController("Ged/Download"));
  // The form's target must equal the name given to `open`, or the reply would land in another
  // window. The quotation mark in `_gedId` has to arrive unchanged.
  expect(posted).toEqual([name, { _gedId: 'a"b', Filter: '{"Year":2024}', Page: "1" }]);
});

test("a blocked window is reported", () => {
  const openPopup = vi.fn();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  stubPage(() => null);
  openHtmlWindow("Ged/Download", {}, eLogEventType.ShowGed, false);
  expect(openPopup).toHaveBeenCalledOnce();
});
