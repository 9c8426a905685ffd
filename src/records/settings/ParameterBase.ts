import type { ParameterType } from "../../codes/runtime/ParameterType.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { closeThen, closeTopPage, untilClosed } from "../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { addProperties, buildWithProperties } from "../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../foundation/objects/Type.js";
import { ResultStatusHelper } from "../../foundation/requests/ResultStatus.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { engine, globals } from "../../shared.js";
import { type InputProblem, toValidationResult } from "../core/InputProblem.js";
import { MedicalObject } from "../core/MedicalObject.js";

export interface MachineInfos {
  machineName: string | null;
  /** Of the workstation's SESAM-Vitale services. */
  version: string | null;
}

export type LoadCallback = (failure: MessageBoxInfo | null) => void;

export type EditionCallback = (isSaved: boolean) => void;

/** Base of the practice's settings. The server keeps one record of each type, and of some types one a machine. */
export abstract class ParameterBase extends MedicalObject {
  MachineName: string | null = null;
  /** Set by the server alone, like the owner. */
  Type?: ParameterType;
  ParameterOwner?: unknown;
  serverJavaVersion?: string;

  abstract getParameterType(): ParameterType;

  /** Opens the settings' page; each class that has one says how. */
  static show(..._options: unknown[]): void {
    throw new NotImplementedException("La méthode doit être implémenté par les héritiers de ParameterBase");
  }

  /** The record itself stays as it is: the result's item holds the server's values. */
  static _saveParams<P extends ParameterBase>(url: string, record: P, callback: (result: SaveResult<P>) => void): void {
    const dataClass = getInstanceOf<ParameterBase>(record);
    const request = { url, params: { _parameter: record }, dataClass, waitPopupMessage: "Enregistrement..." };
    globals.KelmTools.Ajax.saveItem(request, (result) => callback(result as SaveResult<P>));
  }

  /** Lets the user edit and save a record, which only changes once a save has succeeded. */
  static _showParamsPopup(
    url: string,
    saveUrl: string,
    record: ParameterBase,
    onEdited?: EditionCallback | null,
  ): void {
    const end: EditionCallback = (isSaved) => onEdited?.(isSaved);
    record.loadMachineName(({ machineName }, failure) => {
      if (failure) {
        failure.dialogResultCallback = () => end(false);
        return showAndCallback(failure);
      }
      record.MachineName = machineName;
      openEditor(url, saveUrl, record, end);
    });
  }

  /** Loads the stored values into this instance. Where nothing is stored yet, the defaults stay. */
  init(callback: LoadCallback): void {
    this.loadMachineName(({ machineName, version }, failure) => {
      if (failure) return callback(failure);
      if (version) this.serverJavaVersion = version;
      const params = { _type: this.getParameterType(), _machineName: machineName };
      globals.KelmTools.Ajax.getItemResult({ url: this.getParameterUrl(), params, dataClass: Object }, (result) => {
        if (!result.isSuccess()) return callback(result.toMessageBoxInfo());
        addProperties(result.Data, this);
        this.MachineName = machineName;
        callback(null);
      });
    });
  }

  /** Once somebody else has saved these settings, each save would be refused until theirs are loaded. */
  reloadIfOutdated({ Status }: SaveResult, callback: () => void): void {
    if (ResultStatusHelper.isOutdated(Status)) this.init(() => callback());
    else callback();
  }

  getParameterUrl(): string {
    return "Parameter/GetParameter";
  }

  /** Most settings hold for every machine. */
  loadMachineName(callback: (machine: MachineInfos, failure: MessageBoxInfo | null) => void): void {
    callback({ machineName: null, version: null }, null);
  }

  /** The page asks before it saves. */
  validateInputs(onValidated: (result: ModelInputsValidationResult) => void): void {
    onValidated(toValidationResult(this._findInputProblem()));
  }

  protected _findInputProblem(): InputProblem | null {
    return null;
  }
}

function openEditor(url: string, saveUrl: string, record: ParameterBase, onEdited: EditionCallback): void {
  const copy = toObservable(buildWithProperties(record, getInstanceOf(record)));
  const context = new engine.PopupSavePageContext();
  context.url = url;
  context.height = 0;
  context.model = copy;
  // A click while the popup closes would answer again, and an invoicing that asked for the setting would go on twice.
  context.onCanceled = untilClosed(
    closeThen(() => onEdited(false)),
    context.showing,
  );
  const save = untilClosed((close) => {
    ParameterBase._saveParams(saveUrl, copy, (result) => {
      if (!result.isSuccess()) {
        // The popup stays open for another try.
        close(false);
        return result.showError(() => record.reloadIfOutdated(result, () => {}));
      }
      addProperties(result.Item ?? copy, record);
      close(true, () => onEdited(true));
    });
  }, context.showing);
  context.onSave = () => save(closeTopPage);
  globals.ThePopupManager.openPopup(context);
}
