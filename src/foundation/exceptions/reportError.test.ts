/*
 * Checks that an error is logged, shown to the user and then left behind, with the continuation
 * called once. A fresh `tracer` stub records the log, and a host double stands for the phone,
 * keeps the requests sent to it and presses the buttons. The last cases run without that double,
 * to see what happens when the box fails or is answered before the call returns.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { InvalidOperationException } from "./InvalidOperationException.js";
import { reportError } from "./reportError.js";

const log = vi.fn();
// The mock is shared by the tests of this file, so calls left from one would shift the first two
// entries that the next one reads.
beforeEach(() => {
  log.mockReset();
  vi.stubGlobal("tracer", { log });
});

test("the log gets the stack, the user the message, and the flow goes on after the answer", () => {
  const host = HostDouble.install();
  const error = new InvalidOperationException("DUPONT <b> & Fils");
  const then = vi.fn();
  reportError(error, then);
  // The order matters: the stack comes first, then the name. Later entries are left out of the
  // comparison.
  expect(log.mock.calls.slice(0, 2)).toEqual([[error.stack], ["InvalidOperationException"]]);
  expect(host.sent.map(({ request }) => request)).toMatchObject([
    {
      title: "Erreur « InvalidOperationException »",
      message: "<p>DUPONT &lt;b&gt; &amp; Fils</p>",
      buttonsText: ["Ok"],
    },
  ]);
  // The flow waits for the answer, so nothing may have run before the button is pressed.
  expect(then).not.toHaveBeenCalled();
  host.press("Ok");
  expect(then).toHaveBeenCalledOnce();
});

// `asMarkup` keeps `<b>` and `&amp;` as they stand. Escaping them again would show the user the
// tags and `&amp;amp;`.
test("a message that was written as markup isn't encoded again", () => {
  const host = HostDouble.install();
  const error = new InvalidOperationException("Un acte <b>IFA</b> de A &amp; B").asMarkup();
  reportError(error);
  expect(host.sent[0]?.request).toMatchObject({ message: "<p>Un acte <b>IFA</b> de A &amp; B</p>" });
  expect(error.toMessageBoxInfo().message).toContain("Un acte <b>IFA</b> de A &amp; B");
});

test.each([
  ["can't be shown", "TheConfirmPopupManager", null],
  [
    "is answered at once",
    "WebViewBridge",
    { callHandler: (_name: string, _request: unknown, reply: (data: object) => void) => reply({ selectedIndex: 0 }) },
  ],
])("where the box %s, the flow goes on once and nothing is thrown", (_case, name, singleton) => {
  vi.stubGlobal(name, singleton);
  // The continuation throws on purpose. `reportError` marks it as called before running it, so its
  // own failure can't lead to a second call, and the error ends up in the log.
  const then = vi.fn(() => {
    throw new Error("second");
  });
  reportError(undefined, then);
  expect(then).toHaveBeenCalledOnce();
  expect(log).toHaveBeenCalledWith(expect.stringContaining("second"));
});
