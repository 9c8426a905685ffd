/*
 * Checks how the simulated bridge picks a mock for a request, when it replies and what it does
 * when it can't. The tests open a fresh simulation and then send requests either straight to the
 * bridge's handlers or through the engine's own Ajax and interruption code. The fixture's
 * outcomeOf gives what a callback received, or undefined if it was never called, and its errors
 * list holds the failures shown to the user. Tests that expect silence must let pending work
 * settle first.
 */
import { expect, test, vi } from "vitest";
import { eNgapType } from "../../codes/acts/eNgapType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { last } from "../../foundation/lists/elements.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { PromptType } from "../../foundation/messages/PromptType.js";
import type { ItemResult } from "../../foundation/requests/ItemResult.js";
import { showInterruption } from "../../foundation/requests/interruptions.js";
import { ResultBase } from "../../foundation/requests/ResultBase.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { Ngap } from "../../records/acts/ngap/Ngap.js";
import { globals } from "../../shared.js";
import { answerTo } from "../answers/answerTo.js";
import { getNgaps } from "../referenceData/ngapMockOptionsBig.js";
import { Mockers } from "../user/Mockers.js";
import { MockException } from "./MockException.js";
import { openSimulation } from "./simulation.fixture.js";
import { toServerJson } from "./toServerJson.js";

/**
 * The description reads buttonsText even when there is no button, so an empty list is the default.
 */
const alert = (members: object) => ({ buttonsText: [], ...members });

/**
 * Goes through the engine's request code rather than the bridge's handler, so the way to the mock
 * and the reading of its answer are tested together.
 */
const requestActs = (callback: (result: ItemResult<Ngap[]>) => void) =>
  globals.KelmTools.Ajax.getItemResult(
    { url: "Ngap/ReadDatas", params: { Type: eNgapType.All }, dataClass: [Ngap] },
    callback,
  );

// Each row gives a handler, a request that nothing answers and the description expected in the
// message. The alert rows follow the order of preference: the URL hides the title, title and
// message are joined by a line break, and the buttons serve only when there is no text.
test.each([
  ["PerformPost", { url: "Ged/Scan" }, "Ged/Scan"],
  ["ShowUi", { view: "PW_PrescriptionSaved" }, "PW_PrescriptionSaved"],
  ["JavaServer", { action: "SSV_FormaterFactures" }, "SSV_FormaterFactures"],
  ["JumpToUiStep", { step: InvoiceStep.EditTreatment }, "EditTreatment"],
  ["JumpToUiStep", { step: "EditParams", isAmc: true }, "EditParams"],
  ["AlertOpen", alert({ url: "Ged/Scan", title: "T" }), "Ged/Scan"],
  ["AlertOpen", alert({ title: "T", message: "M" }), "T\nM"],
  ["AlertOpen", alert({ message: "M" }), "M"],
  ["AlertOpen", alert({ buttonsText: ["Oui", "Non"] }), "boutons du message : Oui, Non"],
  ["AlertOpen", alert({}), "Aucune information sur le message : pas de titre, ni de message ni de bouton !"],
])("%s %j without a mock is refused at once", (handler, request, description) => {
  const { bridge } = openSimulation("ON_WHIT_NATIVE_PERFORM_POST");
  // The server mocks present at the start are removed, so that the refusal doesn't depend on which
  // URLs they cover.
  bridge.performPost.clearMocks();
  expect(() => bridge.callHandler(handler, request)).toThrow(
    `No Mocker found for handler ${handler} and input «${description}»`,
  );
});

test("two mocks for one request, no step list and an unknown handler are refused too", () => {
  const { bridge } = openSimulation();
  // The simulation already answers this URL, so the added mock makes a second match. The bridge
  // refuses to choose, rather than let the order of the list decide.
  bridge.performPost.mocks.push(answerTo("Ngap/ReadDatas", () => ({})));
  expect(() => bridge.callHandler("PerformPost", { url: "/Ngap/ReadDatas" })).toThrow(
    "2 Mocker found for handler PerformPost and input «/Ngap/ReadDatas»",
  );
  // The same call is made twice: first with no step list at all, then with a list in which two
  // mocks accept the step.
  const jump = () => bridge.callHandler("JumpToUiStep", { step: InvoiceStep.ShowInvoices });
  expect(jump).toThrow("La méthode getMocks() a retourné une référence non défini pour JumpToUiStep");
  bridge.jumpToUiStep.setMocks([Mockers.showInvoices.build(), Mockers.showInvoices.build()]);
  expect(jump).toThrow(MockException);
  expect(() => bridge.callHandler("UiValidated", {})).toThrow(
    "Handler UiValidated is not yet supported in MobileMockBridge",
  );
});

/**
 * It stands for an object that must reach the engine as it is and not as JSON text.
 */
const shared = { Id: "1" };

// Each row holds a mock, the replies expected and the errors expected. Status is "OK" unless the
// mock gives another, and a null result is still written, as "null". In the last three rows the
// response rejects with an error, rejects with a bare text or throws directly: all end in a shown
// error and no reply.
test.each([
  [{ response: { Data: 1 } }, [{ status: "OK", data: '{"Data":1}' }], []],
  [{ response: async (): Promise<null> => null, status: "KO" }, [{ status: "KO", data: "null" }], []],
  [
    { response: shared, resultSerializationDisabled: true },
    [{ status: "OK", data: shared, dataDeserializationDisabled: true }],
    [],
  ],
  [{ response: () => Promise.reject(new Error("late")) }, [], ["late"]],
  [{ response: () => Promise.reject("text") }, [], ["reason"]],
  [{ response: (): object => JSON.parse("") }, [], [expect.stringContaining("JSON")]],
])(
  "a server mock answers on a later turn, or shows its failure and stays silent (%#)",
  async (mock, replies, shown) => {
    const { bridge, errors, settle } = openSimulation();
    // Assigning the list, instead of adding to it, leaves this mock as the only match for any URL.
    bridge.performPost.mocks = [{ filter: () => true, ...mock }];
    const reply = vi.fn();
    bridge.callHandler("PerformPost", { url: "A/B" }, reply);
    // One turn of the microtask queue is not enough for a reply, so an engine that sends a request
    // can finish its own step before the answer comes.
    await Promise.resolve();
    expect(reply).not.toHaveBeenCalled();
    await settle();
    // Flattening the calls gives one item per reply, so a second reply would fail the test as
    // surely as a missing one.
    expect([reply.mock.calls.flat(), errors]).toEqual([replies, shown]);
  },
);

// The same child is reached twice, through A and through B, and must be written both times. Its
// Parent leads back to an object still being written, so that member is left out; following it
// would never end.
test("an answer has wall time, repeats what is shared and drops only a link back", () => {
  const child: Record<string, unknown> = { Day: new Date(2020, 4, 1) };
  const parent = { A: child, B: [child] };
  child.Parent = parent;
  // Month 4 is May, as months count from 0. The text has no zone suffix, so local midnight stays
  // midnight whatever the zone of the machine.
  const written = { Day: "2020-05-01T00:00:00.000" };
  expect(JSON.parse(toServerJson(parent))).toEqual({ A: written, B: [written] });
});

// The request goes to the host first, and the reply with the status "MOCK" is what hands it over
// to the simulation.
test("a host that declines a request gets it answered from the stored acts, with their dates", async () => {
  const { host, outcomeOf } = openSimulation("MOCK");
  const result = await outcomeOf<ItemResult<Ngap[]>>((callback) => {
    requestActs(callback);
    // The reply is given inside the callback because the request is recorded only once requestActs
    // has sent it.
    last(host.sent).reply({ status: "MOCK" });
  });
  // Only these members are compared. The start dates are the telling ones: left as text by the
  // JSON round trip, they would not equal the dates of the stored acts.
  expect(result?.Data).toMatchObject(
    getNgaps().map(({ NgapName, NgapRules }) => ({
      NgapName,
      NgapRules: NgapRules.map(({ StartApplicationDate, Coefficient }) => ({ StartApplicationDate, Coefficient })),
    })),
  );
});

// The first request is answered before mockBridge is read, and the second is sent afterwards.
// Finding the same object again shows that the simulation is kept, so what its mocks remember
// lasts from one request to the next.
test("the bridge that plays a host leaves every request to one simulation", async () => {
  const { bridge, outcomeOf } = openSimulation("ON_WHIT_NATIVE_PERFORM_POST");
  expect((await outcomeOf(requestActs))?.Data).toHaveLength(getNgaps().length);
  const { mockBridge } = globals.TheWebBridgeWrapper;
  await outcomeOf(requestActs);
  // The bridge in use doesn't count as a mock itself; the one it passes requests to does.
  expect([bridge.isMock, mockBridge?.isMock]).toEqual([false, true]);
  expect(globals.TheWebBridgeWrapper.mockBridge).toBe(mockBridge);
});

// The hooks note their calls in one shared list, which gives their order across the asynchronous
// steps.
test("an alert mock runs its hooks in order, and one that fails keeps the answer back", async () => {
  const { bridge, errors, outcomeOf } = openSimulation();
  const calls: string[] = [];
  // The updateModel hook reads this at each call, so setting it later makes the same mock fail on
  // the second alert.
  let failure: MessageBoxInfo | null = null;
  const note = async (call: string, outcome: MessageBoxInfo | null) => {
    calls.push(call);
    return outcome;
  };
  bridge.alertOpen.mocks.push({
    filter: () => true,
    onOpenPopup: () => note("open", null),
    // "Non" is second in the list, so the index is 1, and the same 1 must reach done, updateModel
    // and the reply.
    selectedIndex: ({ buttonsText }) => buttonsText.indexOf("Non"),
    done: (_request, index) => calls.push(`done ${index}`),
    updateModel: (index) => note(`update ${index}`, failure),
  });
  const ask = () => outcomeOf((reply) => bridge.callHandler("AlertOpen", { buttonsText: ["Oui", "Non"] }, reply));
  expect(await ask()).toEqual({ selectedIndex: 1 });
  expect(calls).toEqual(["open", "done 1", "update 1"]);
  failure = new MessageBoxInfo("Champ absent", "T");
  // The alert is asked again before errors is read. Undefined means that no reply came, and the
  // text of the box is shown as the error instead.
  expect([await ask(), errors]).toEqual([undefined, ["Champ absent"]]);
});

// The treatment view's mock receives the 7 sent as data and its return value becomes the reply.
// The header view's mock receives the request itself.
test("a view's mock gets its data or the whole request, and runs without a callback too", async () => {
  const { bridge, outcomeOf, settle } = openSimulation();
  const onHeader = vi.fn();
  bridge.showUi.addCreateTreatment((data) => ({ action: "Validate", data })).prescriptionHeader(onHeader);
  const answer = await outcomeOf((reply) =>
    bridge.callHandler("ShowUi", { view: "PW_CreateTreatment", data: 7 }, reply),
  );
  expect(answer).toEqual({ action: "Validate", data: 7 });
  // No callback is passed, yet the mock must still run; settle gives it the time to do so before
  // the check.
  bridge.callHandler("ShowUi", { view: "PW_EditPrescriptionHeader" });
  await settle();
  expect(onHeader).toHaveBeenCalledExactlyOnceWith({ view: "PW_EditPrescriptionHeader" });
});

// The simulation is opened for its effect on the shared globals, through which showInterruption
// finds its way. The refusal must be thrown at once, since a prompt left open would keep the
// scenario waiting.
test("a server that asks for a text is told that nobody can type one", () => {
  openSimulation();
  const result = Object.assign(new ResultBase(), {
    Status: ResultStatus.InterruptionMessage,
    PromptType: PromptType.String,
  });
  expect(() => showInterruption(result, () => {})).toThrow(NotImplementedException);
});
