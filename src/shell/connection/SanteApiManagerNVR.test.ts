import { beforeEach, expect, test, vi } from "vitest";
import { SsvInvoiceFormatMode } from "../../codes/invoices/SsvInvoiceFormatMode.js";
import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { SsvInvoiceSecureMode } from "../../codes/secureTypes/SsvInvoiceSecureMode.js";
import { decodeBase64 } from "../../platform/base64.js";
import { FSVGroup } from "../../records/groups/core/FSVGroup.js";
import { FSVInvoiceContent } from "../../records/groups/core/FSVInvoiceContent.js";
import { HostDouble } from "../bridge/HostDouble.fixture.js";
import { SanteApiManagerNVR } from "./SanteApiManagerNVR.js";

let host: HostDouble;
beforeEach(() => {
  host = HostDouble.install();
});

const groups = () => {
  const shared = Object.assign(new FSVGroup(), { P02: "l’acte", P01: "1", rightDate: new Date() });
  return Object.assign(new FSVInvoiceContent(), { G1910: shared, G1110: shared });
};

function format() {
  const callback = vi.fn();
  const inputs = {
    cpsResourceName: "CPS",
    readerResourceName: "Lecteur",
    cp: "1234",
    ssvFormatMode: SsvInvoiceFormatMode.FseAndDre,
    ssvSecureMode: SsvInvoiceSecureMode.SV_Vitale,
    zDonneesEntree: groups(),
  };
  new SanteApiManagerNVR().SSV_FormaterFactures(inputs, callback);
  const reply = (data: unknown) => {
    host.sent.at(-1)?.reply(data);
    return callback.mock.calls[0]?.[0];
  };
  return reply;
}

test("a SESAM-Vitale function becomes one request to the host", () => {
  const callback = vi.fn();
  const call = { library: "STS", action: "STS_Tarification", data: [0, "e30="], timeout: 20_000 } as const;
  new SanteApiManagerNVR()._executeQuery(call, callback);
  const { library, action, data } = call;
  const request = { library, action, data, str: "1.40.11", inputData: "", url: "https://localhost:12127/" };
  expect(host.sent).toMatchObject([{ name: "SV-Api", request }]);

  host.sent[0]?.reply({ Result: 0 });
  expect(callback).toHaveBeenCalledExactlyOnceWith({ Result: 0 });
});

test("an invoice's groups reach the host once, as a text of their own", () => {
  format();
  expect(host.sent[0]?.request).toMatchObject({
    action: "SSV_FormaterFactures",
    data: ["CPS", "Lecteur", "1234", String(SsvInvoiceFormatMode.FseAndDre), String(SsvInvoiceSecureMode.SV_Vitale)],
    inputData: '{"G1110":{"P01":"1","P02":"l’acte"}}',
  });
});

test("the formatted DRE keeps what it was made from", () => {
  const { Data } = format()({ Result: 0, ApiResult: 0, Data: { G150: { P01: "fse" }, G161: { P01: "dre" } } });
  expect(Data.G150.inputData).toBeNull();
  expect(JSON.parse(decodeBase64(Data.G161.inputData))).toEqual({ G1110: { P01: "1", P02: "l'acte" } });
});

test("a failure reaches the caller as it is, and so does a missing answer", () => {
  const failure = format()({ Result: HttpQueryResult.Timeout, Data: { G160: {} } });
  expect(failure.Result).toBe(HttpQueryResult.Timeout);
  expect(failure.Data.G160.inputData).toBeNull();
  expect(format()(null).isSuccess()).toBe(false);
});

test.each([
  {},
  { status: "KO" },
  { error: "no reader" },
  { Result: 0, Data: "x" },
  { Result: 9 },
  { Result: null },
  { Result: "0", Data: { G160: {} } },
  { Result: 0, ApiResult: null, Data: { G160: {} } },
  { Result: 1, Error: 5 },
  { Result: 5, Data: "x" },
  { Data: { G160: "x" } },
  { Data: { G16X0: [null] } },
])("the reply %j is a server error, which can be shown", (reply) => {
  const result = format()(reply);
  expect(result.Result).toBe(HttpQueryResult.ServerError);
  const callback = vi.fn();
  result.displayError(callback);
  host.press("Ok");
  expect(callback).toHaveBeenCalledOnce();
});

test("a refusal of the function needs no data", () => {
  expect(format()({ Result: 0, ApiResult: 61441 })).toMatchObject({ Result: 0, ApiResult: 61441 });
});
