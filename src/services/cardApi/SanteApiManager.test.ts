/*
 * Checks the client of the services from the method call to the typed result: what is sent, and
 * what the caller gets for good, empty and missing answers. A double of the host records the
 * requests, replies to them and presses the buttons of message boxes; a second double plays the
 * server that the professionals are loaded from. One table of calls drives the general test, and
 * the special cases come after it. Before each test the callback is reset and the simulation mode
 * is set, in which requests reach the host as "JavaServer".
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { eTlaDataType } from "../../codes/cards/eTlaDataType.js";
import { SsvInvoiceFormatMode } from "../../codes/invoices/SsvInvoiceFormatMode.js";
import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { SsvInvoiceSecureMode } from "../../codes/secureTypes/SsvInvoiceSecureMode.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { encodeBase64 } from "../../platform/base64.js";
import { FSVInvoiceContent } from "../../records/groups/core/FSVInvoiceContent.js";
import { vitaleReadReply } from "../../records/groups/vitale/vitaleRead.fixture.js";
import { engine, globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import type { SanteApiManager } from "./SanteApiManager.js";
import { getSanteApiManagerInstance } from "./SanteApiManagerFactory.js";

let host: HostDouble;
let client: SanteApiManager;
const callback = vi.fn();
const { tsRuntimeMode } = globals.KelmConfig;

/**
 * The mode is set before the client is fetched, because the client depends on it: on the phone the
 * same call reaches the host as "SV-Api" instead of "JavaServer".
 */
function runIn(mode: TsRuntimeMode) {
  globals.KelmConfig.tsRuntimeMode = mode;
  client = getSanteApiManagerInstance();
}

beforeEach(() => {
  host = HostDouble.install();
  callback.mockReset();
  runIn(TsRuntimeMode.HtmlSimulationBridge);
});
// A clock that a test has set is taken away again, so that later tests don't run on 1 March 2024.
afterEach(() => void Object.assign(globals.KelmConfig, { tsRuntimeMode, dateNow: null }));

/** Answers the newest request, and gives the one result that the caller gets. */
function answer(reply: unknown) {
  // If nothing was sent there is nothing to reply to, and the next line fails because the callback
  // wasn't called.
  host.sent.at(-1)?.reply(reply);
  expect(callback).toHaveBeenCalledOnce();
  return callback.mock.calls[0]?.[0];
}

const cards = { cpsResourceName: "CPS", readerResourceName: "L", cp: "1234" };
/**
 * What the inputs above become at the head of the arguments: the card's resource, the reader's,
 * then the code.
 */
const card = ["CPS", "L", "1234"];
const group = { P01: "1" };
/**
 * The expected form of a group among the arguments: its JSON as Base64. A new FSVInvoiceContent is
 * expected to come out as {}, so its unset groups are left out.
 */
const b64 = (value: unknown) => encodeBase64(JSON.stringify(value));
const formatting = (zDonneesEntree = new FSVInvoiceContent()) => ({
  ...cards,
  ssvFormatMode: SsvInvoiceFormatMode.FseAndDre,
  ssvSecureMode: SsvInvoiceSecureMode.SV_Vitale,
  zDonneesEntree,
});
/**
 * The two modes are sent as text, not as numbers.
 */
const modes = [String(SsvInvoiceFormatMode.FseAndDre), String(SsvInvoiceSecureMode.SV_Vitale)];
/**
 * Months count from 0, so this is 1 March 2024, 08:30. A Vitale read sends it as "202403010000",
 * without the time, while setting the reader's clock sends "202403010830".
 */
const time = new Date(2024, 2, 1, 8, 30);

/**
 * Builds one tuple type for each method that ends with a callback, and joins them into a union.
 * The callback is matched as never, which can be passed for a parameter of any type, so Args holds
 * just the arguments before it. Members that aren't functions, such as HpInfos, drop out. A row
 * whose arguments don't fit its method therefore doesn't compile.
 */
type Call = {
  [A in keyof SanteApiManager]: SanteApiManager[A] extends (...args: [...infer Args, never]) => void
    ? [action: A, args: Args, data: unknown[] | null, result: keyof typeof engine, needsData?: true]
    : never;
}[keyof SanteApiManager];

/**
 * A row ends with true where the method reads its reply with readDataResult. A new method of the
 * client needs its row here, with the arguments in the order in which the service takes them.
 */
const calls: Call[] = [
  [
    "SSV_LireDroitsVitale",
    [{ ...cards, consultationDate: time }],
    [...card, "202403010000", false, ""],
    "LireDroitsVitaleResult",
    true,
  ],
  ["SSV_LireCartePS", [cards], card, "LireCartePSResult", true],
  ["SSV_FormaterFactures", [formatting()], [...card, ...modes, b64({})], "FormaterFacturesResult", true],
  [
    "SSV_FormaterLot",
    [{ ...cards, agreements: [], zDonneesEntree: group }],
    [...card, b64([]), b64(group)],
    "FormaterLotResult",
    true,
  ],
  [
    "SSV_SecuriserFacture",
    [{ ...cards, situationPS: 1, facturationPS: "2", zDonneesEntree: group }],
    [...card, 1, "2", b64(group)],
    "SecuriserFactureResult",
    true,
  ],
  ["SSV_LireConfig", [], null, "SSVLireConfigResult"],
  ["SSV_LireDateLecteur", [cards], ["L"], "HttpResult"],
  ["SSV_MajDateLecteur", [{ ...cards, dateHeureLecteur: time }], ["L", "202403010830"], "HttpResult"],
  ["SSV_ChargerAppli", [{ ...cards, group51: group }], ["L", b64({ G51: group })], "HttpResult"],
  ["SSV_IdentifierTLA", ["L"], ["L"], "IdentifierTlaResult"],
  ["SSV_ChargerDonneesTLA", ["L", "007"], ["L", "007"], "IdentifierTlaResult"],
  ["SSV_DechargerBeneficiaires", [cards, "75"], [...card, "75"], "DechargerBeneficiairesResult"],
  ["SSV_DechargerFSETLA", [cards, "75", true], [...card, "75", true], "DechargerFSETLAResult"],
  [
    "SSV_DechargerFacturesPdT",
    [cards, "75", [group]],
    [...card, "75", b64([{ G1X6: [group] }])],
    "DechargerFSEPdtResult",
  ],
  ["SSV_TraduireFSE", [group], [b64({ G73: group })], "TraduireFSEResult"],
  ["SSV_EffacerTLA", [cards, "75", eTlaDataType.FseLogiciel], [...card, "75", "PDT"], "HttpResult"],
  [
    "SSV_ChargerFacturesPdT",
    ["L", "75", [group], 0, 2, false],
    ["L", "75", b64([{ GTlaGroups: [group] }]), 0, 2, false],
    "ChargerFacturesPdTResult",
  ],
  ["STS_LireVersion", [], null, "STSLireVersionResult"],
  ["STS_Assistance", ["P", 3, group], ["P", 3, b64(group)], "STSResult", true],
  ["STS_Tarification", ["E", group], ["E", b64(group)], "STSResult", true],
  ["STS_InitTrace", [], ["sts_trace.log", "ab", 6, 2], "HttpResult"],
];

test.each(calls)("%s sends its arguments in order, and takes no missing answer for a success", (...call) => {
  const [action, args, data, resultClass, needsData] = call;
  const send = vi.spyOn(client, "_executeQuery");
  const run = (reply: unknown) => {
    callback.mockReset();
    // The method is looked up by name and called on the client, because the union of all
    // signatures can't be called directly.
    Reflect.apply(Reflect.get(client, action), client, [...args, callback]);
    return answer(reply);
  };
  // A null reply must fail for every row, whether or not its result needs data.
  const result = run(null);
  // The library is the first three letters of the function's name: "STS_LireVersion" goes to
  // "STS".
  expect(host.sent).toMatchObject([{ name: "JavaServer", request: { library: action.slice(0, 3), action, data } }]);
  expect(send.mock.calls[0]?.[0].timeout).toBeGreaterThanOrEqual(20_000);
  expect(result).toBeInstanceOf(engine[resultClass]);
  expect(result.isSuccess()).toBe(false);
  // This reply has neither Result nor Data. Where data is needed that is a ServerError; elsewhere
  // the result keeps the Success that it starts with.
  expect(run({ status: "KO" }).Result).toBe(needsData ? HttpQueryResult.ServerError : HttpQueryResult.Success);
});

test.each([null, {}])("on a phone the host prices, and its answer %j is a failure that can be shown", (reply) => {
  runIn(TsRuntimeMode.NativeBridge);
  client.STS_Tarification(0, group, callback);
  const request = { library: "STS", data: [0, b64(group)], str: "1.40.11", inputData: "" };
  expect(host.sent).toMatchObject([{ name: "SV-Api", request }]);
  const shown = vi.fn();
  expect(answer(reply).displayError(shown)).toBe(true);
  // The function passed to displayError has to wait until the user has closed the box.
  expect(shown).not.toHaveBeenCalled();
  host.press("Ok");
  expect(shown).toHaveBeenCalledOnce();
});

test.each(["", "12"])("a Vitale read notes its date, and whether the card %j is virtual", (virtualCardNumber) => {
  // No consultation date is given, so the clock supplies it. The result is expected to hold
  // midnight of that day, not 08:30.
  globals.KelmConfig.dateNow = time;
  client.SSV_LireDroitsVitale({ ...cards, virtualCardNumber }, callback);
  const beneficiary = { virtualCard: virtualCardNumber === "12" };
  expect(answer(vitaleReadReply()).Data.G101).toMatchObject({
    rightDate: new Date(2024, 2, 1),
    G104: [beneficiary, beneficiary],
  });
});

test("the reader's date has its time", () => {
  client.SSV_LireDateLecteur(cards, callback);
  expect(answer({ Data: "202403010830" }).Data).toEqual(time);
});

test("an invoice whose acts are too old isn't sent", () => {
  globals.KelmConfig.dateNow = time;
  // The invoice is of 1 March 2024 and its act of 2 January 2020. The message shows the invoice
  // number "000000012" as 12.
  const groups = { G1110: { P01: "000000012", P03: "202403010000" }, G16X0: [{ Id: 1610, P02: "202001020000" }] };
  client.SSV_FormaterFactures(formatting(buildWithProperties(groups, FSVInvoiceContent)), callback);
  host.press("Ok");
  const message = expect.stringMatching(
    /n° <strong>12<\/strong> du <strong>01\/03\/2024<.*02\/01\/2020.*Annulez cette facture.*Décochez cette facture/,
  );
  // The one request is the message box itself; a second one would mean that the invoice was sent
  // after all.
  expect(host.sent).toMatchObject([{ request: { title: "Actes trop anciens", message } }]);
  expect(callback).toHaveBeenCalledExactlyOnceWith(null);
});

// In the first row everything but the number of the invoice count is unset, yet the empty text is
// named first. In the second, an empty list and a count of 0 are accepted, so the first null is
// the DRE count, ahead of the mode.
test.each([
  [["", null, null, null, null, null], "Le paramètre « _lectorResource » n'est pas valorisé."],
  [["L", "75", [], 0, null, null], "Le paramètre « _currentDreCountInTla » vaut null."],
] as const)("a load of invoices with %j is refused for the first that is missing", ([a, b, c, d, e, f], error) => {
  client.SSV_ChargerFacturesPdT(a, b, c, d, e, f, callback);
  expect(host.sent).toEqual([]);
  expect(callback.mock.calls).toMatchObject([[{ Result: HttpQueryResult.ClientError, Error: error }]]);
});

/**
 * A reader's reply with one situation for each number; "3" is the key that getInvoicingNumber puts
 * after it.
 */
const identification = (...numbers: string[]) => ({
  Data: { G65: [{ G66: numbers.map((P01) => ({ P01, P02: "3" })) }] },
});

test.each([
  [identification("75612345", "7560000A"), "CPS Remplaçante"],
  [identification("75612345"), null],
  [{ Data: {} }, null],
])("a portable reader is only refused for a substitute's number (%j)", (reply, title) => {
  client.SSV_IdentifierTLA("L", callback);
  const result = answer(reply);
  // A success has no title, so the title alone tells which outcome is expected.
  expect([result.isSuccess(), result.Title]).toEqual([!title, title]);
});

const substitute = () => ({
  InvoicingNumber: "756999990",
  HpSmartcards: [{ HpSmartcardContext: { SubstituteIdentifier: "7560000A", SubstituteIdentifierKey: 3 } }],
});

/** Corrects the numbers of a reader with two substitutes, and gives them once the server has had its say. */
function correct(answerRequest?: () => void) {
  const result = buildWithProperties(identification("7560000A", "7560000B"), engine.IdentifierTlaResult);
  client.CorrectInvoicingNumberForSubstitudeWithCPS(result, callback);
  // The reply can't come before the call above has sent its request. Without a reply, the numbers
  // are read as the call has left them.
  answerRequest?.();
  return result.Data?.G65?.[0]?.G66?.map((situation) => situation.getInvoicingNumber());
}

test("a known substitute gets the practice's number, and the professionals are loaded once", () => {
  const server = ServerDouble.install();
  const first = correct(() => server.sent[0]?.reply({ Data: [{ InvoicingNumber: "756123451" }, substitute()] }));
  // The first substitute's card carries 7560000A, so that number becomes 756999990; nobody has
  // 7560000B, which stays. The second correction gets no reply from the server and still succeeds,
  // from the list kept in the client.
  expect([first, correct()]).toEqual(Array(2).fill(["756999990", "7560000B3"]));
  expect(server.sent).toMatchObject([{ params: { _withInactif: true, _withSmartcard: true } }]);

  vi.stubGlobal("location", { href: "https://olva.example/Tla?_skipCorrection=True" });
  expect(correct()).toEqual(["7560000A3", "7560000B3"]);
  expect(callback).toHaveBeenCalledTimes(3);
});

test.each([
  ["can't be loaded", { Status: "KO", Error: "Panne" }],
  ["share a card", { Data: [substitute(), substitute()] }],
])("where the professionals %s, the user is told and the numbers stay", (_case, reply) => {
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
  const server = ServerDouble.install();
  // The numbers are read while the message box is still open; the callback follows once it is
  // closed.
  expect(correct(() => server.sent[0]?.reply(reply))).toEqual(["7560000A3", "7560000B3"]);
  expect(callback).not.toHaveBeenCalled();
  host.press("Ok");
  expect(callback).toHaveBeenCalledOnce();
});
