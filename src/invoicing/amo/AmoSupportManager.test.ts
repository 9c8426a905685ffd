/*
 * Checks what the callbacks of the AMO manager receive when the server succeeds, finds nothing or
 * fails. The tests install a fake practice, start a call, play the server's reply through
 * `request()` and compare the recorded arguments.
 */
import { expect, it, vi } from "vitest";
import { Amo } from "../../records/amo/Amo.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { storedFund } from "../patients/patients.fixture.js";
import * as AmoSupportManager from "./AmoSupportManager.js";

type Call = (done: () => void) => void;
const getOrCreate: Call = (done) => AmoSupportManager.getOrCreateAmoByAmoCode("017510001", done);
const getByCode: Call = (done) => AmoSupportManager.getAmoByAmoCode("017510001", done);

it("gets or creates funds by their codes", () => {
  const [{ request }, done] = [newPractice(), vi.fn()];
  getOrCreate(done);
  expect(request().request).toMatchObject({
    params: { _amoCodes: ["017510001"] },
    waitPopupMessage: "Chargement de l'AMO...",
  });
  request().reply({ Item: [storedFund] });
  expect(done.mock.calls).toEqual([[true, expect.any(Amo)]]);
  // Two codes are enough to turn the message into the plural. No reply is needed, since the text
  // is fixed when the request is sent.
  AmoSupportManager.getOrCreateAmoByAmoCodes(["017510001", "027510001"], done);
  expect(request().request.waitPopupMessage).toBe("Chargement des AMO...");
});

it("takes an unknown code for no failure", () => {
  const [{ request }, done] = [newPractice(), vi.fn()];
  getByCode(done);
  request().reply({ Data: null });
  expect(done.mock.calls).toEqual([[true, null]]);
});

// Each row holds a name, the call, the reply and the expected arguments; a null reply stands for
// an HTTP error 500.
it.each<[string, Call, object | null, unknown[]]>([
  ["a failed creation", getOrCreate, null, [false, null]],
  ["no fund", getOrCreate, { Item: [] }, [false, null]],
  ["two funds", getOrCreate, { Item: [storedFund, { Id: "A2" }] }, [false, null]],
  ["no list", getOrCreate, { Item: storedFund }, [false, null]],
  ["a failed search", getByCode, null, [false, null]],
  ["a failed load", (done) => AmoSupportManager.getAmoSupport("S1", done), null, [null]],
])("shows one box for %s, then answers", (_, call, reply, answer) => {
  const [{ host, request, alerts }, done] = [newPractice(), vi.fn()];
  call(done);
  if (reply) request().reply(reply);
  else request().fail(500);
  // The answer must wait until the box is closed, and there must be just one box.
  expect(done).not.toHaveBeenCalled();
  host.press("Ok");
  expect([alerts().length, done.mock.calls]).toEqual([1, [answer]]);
});
