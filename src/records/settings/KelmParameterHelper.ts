/*
 * Loads several kinds of settings with one request and merges them into the records that the
 * configuration holds. The Type of each received record selects its target, so the order of the
 * reply doesn't have to match the request. The callback gets null after a success and a message
 * otherwise. The builders for the machine's own settings are shared from here too.
 */
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toMessageBoxInfo } from "../../foundation/exceptions/toMessageBoxInfo.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { addProperties } from "../../foundation/model/Prototype.js";
import { globals } from "../../shared.js";
import { CndaParameter } from "./CndaParameter.js";
import { InvoicingParameter } from "./InvoicingParameter.js";
import { GalssBuilder, ScanBuilder } from "./machine/ParameterBuilder.js";
import type { LoadCallback, ParameterBase } from "./ParameterBase.js";
import { PrescriptionParameter } from "./PrescriptionParameter.js";

/**
 * Created once with the module, so callers of the getters below share the same two instances.
 */
const galssBuilder = new GalssBuilder();
const scanBuilder = new ScanBuilder();

export const getGalssBuilder = (): GalssBuilder => galssBuilder;

export const getScanBuilder = (): ScanBuilder => scanBuilder;

/**
 * The entries are functions, so a missing record is created when its type arrives and not before.
 * A type without an entry makes the lookup throw.
 */
const configuredRecord = chooseBy<ParameterType, ParameterBase>("KelmEnums.ParameterType", {
  [ParameterType.InvoicingParameter]: () => InvoicingParameter.current(),
  [ParameterType.PrescriptionParameter]: () => PrescriptionParameter.current(),
  [ParameterType.CndaParameter]: () => CndaParameter.current(),
  [ParameterType.StsParameter]: () => globals.KelmConfig.stsParams,
});

/** Loads several settings at once into the records of the configuration, which stay the same objects. */
export function refreshOnConfig(types: readonly ParameterType[], callback: LoadCallback): void {
  // The records differ in class, so they are received as plain objects and sorted out by merge.
  const request = { url: "Parameter/GetParameters", params: { _types: types }, dataClass: [Object] } as const;
  globals.KelmTools.Ajax.getItemResult(request, (result) =>
    callback(result.isSuccess() ? merge(result.Data ?? []) : result.toMessageBoxInfo()),
  );
}

export function refreshNelvorOnConfig(callback: LoadCallback): void {
  // Within this function these names are the enum's values and hide the imported classes.
  const { StsParameter, PrescriptionParameter, InvoicingParameter } = ParameterType;
  refreshOnConfig([StsParameter, PrescriptionParameter, InvoicingParameter], callback);
}

/** What was merged before a failure stays merged. */
function merge(received: readonly object[]): MessageBoxInfo | null {
  // With the types 6, 4 and 5, the first is merged, 4 has no entry and throws, and 5 is not
  // reached. The error becomes the message for the callback.
  try {
    for (const record of received) addProperties(record, configuredRecord(Reflect.get(record, "Type")));
    return null;
  } catch (error) {
    return toMessageBoxInfo(error);
  }
}
