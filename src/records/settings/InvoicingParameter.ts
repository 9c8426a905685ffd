/*
 * Holds the practice's invoicing settings, edits and validates them, and makes an invoicing wait
 * until the settings it needs exist. The checks read the record in the configuration: when a
 * setting is there they answer true at once, otherwise they ask, save and check again. The flow is
 * set on the settings page, whereas the location is chosen in the question itself and saved by
 * savePriceLocation. Both ways send the whole record to the same address, and a location saved
 * from the question puts the server's copy in the configuration. Code that keeps a record across
 * such a save would hold a stale one, so it should be fetched again through current().
 */
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { eAcsTpiFlowType } from "../../codes/amc/eAcsTpiFlowType.js";
import type { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { engine, globals } from "../../shared.js";
import type { InputProblem } from "../core/InputProblem.js";
import type { Invoice } from "../invoices/invoice/Invoice.js";
import { type EditionCallback, ParameterBase } from "./ParameterBase.js";
import { askForPriceLocation, askUntilSettingDone, type CheckCallback } from "./settingQuestions.js";

const saveUrl = "Parameter/SaveInvoicingParameter";

const acsTpiQuestion = `Le réglage initial du type de dispositif de tiers-payant à appliquer pour la complémentaire ACS n'a pas été effectué.

Ce réglage est nécessaire pour établir la facture.

Que désirez-vous faire ?`;

/**
 * A function, so that the software's name is read from the configuration when the question is
 * asked and not when the module loads.
 */
const onlyDoneActsQuestion = () =>
  `Vous avez activé l'option de facturation <strong>« Uniquement les actes réalisés »</strong>.

Cette option permet de ne <strong>facturer que les actes réellement réalisés</strong> et se base sur l'utilisation de <strong>l'application mobile</strong>.

Si vous n'utilisez pas <strong>l'application mobile ou que vous ne validez pas les actes</strong>, cette option est fortement déconseillée car aucun acte ne <strong>pourra être facturé par ${globals.KelmConfig.softwareName}</strong>.

Confirmez-vous l'activation de cette option ?
`;

// The host may leave either setting out.
const hasAcsTpiFlow = (settings: InvoicingParameter | null) =>
  (settings?.AcsTpiFlow ?? eAcsTpiFlowType.None) !== eAcsTpiFlowType.None;

/**
 * A missing record, a missing value and None all count as not set.
 */
const hasPriceLocation = (settings: InvoicingParameter | null) =>
  (settings?.AllowancePriceLocation ?? AllowancePriceLocation.None) !== AllowancePriceLocation.None;

/** The practice's invoicing settings, and the checks that hold an invoicing back until the required ones are made. */
export class InvoicingParameter extends ParameterBase {
  /** For invoices that wish for no flow of their own. */
  AcsTpiFlow: eAcsTpiFlowType | null | undefined = eAcsTpiFlowType.None;
  /** Mainland or overseas tariffs; without one, every act is priced at 0. */
  AllowancePriceLocation: AllowancePriceLocation | null | undefined = AllowancePriceLocation.None;
  ADRiFeatureLevel?: eADRiFeatureLevel;
  /** Without a CPS card, the securing is put off without a question. */
  AutomaticallyAllowDegradedDesynchro?: boolean;
  /**
   * When it is on, validateInputs wants a confirmation before it reports a success.
   */
  InvoiceOnlyDoneRdv?: boolean;
  // For the host and the server.
  GenerateAsset?: boolean;
  GenerateSingleInvoiceForCsi?: boolean;
  AlertNotInvoicedRdv?: boolean;

  /** The record of the configuration, created where there is none yet. */
  static current(): InvoicingParameter {
    globals.KelmConfig.invoicingParams ??= new InvoicingParameter();
    return globals.KelmConfig.invoicingParams;
  }

  static override show(onEdited?: EditionCallback | null): void {
    ParameterBase._showParamsPopup("Parameter/InvoicingParameter", saveUrl, InvoicingParameter.current(), onEdited);
  }

  /**
   * Reads the configuration directly, so asking doesn't create a record as current() would.
   */
  static isAcsTpiFlowSettingDone(): boolean {
    return hasAcsTpiFlow(globals.KelmConfig.invoicingParams);
  }

  /**
   * Before a flow is chosen, both this and isAcsTpiFlowBySvStandard answer false, so one being
   * false doesn't imply that the other is true.
   */
  static isAcsTpiFlowByCoordinatedPayment(): boolean {
    return globals.KelmConfig.invoicingParams?.AcsTpiFlow === eAcsTpiFlowType.AmoCoordinatedPayment;
  }

  static isAcsTpiFlowBySvStandard(): boolean {
    return globals.KelmConfig.invoicingParams?.AcsTpiFlow === eAcsTpiFlowType.StandardSvProcedure;
  }

  static isAllowancePriceLocationSettingDone(): boolean {
    return hasPriceLocation(globals.KelmConfig.invoicingParams);
  }

  /**
   * States the problem without asking anything; the check below adds its own question to this
   * text.
   */
  static getAllowanceLocationPriceCoreMessage(): MessageBoxInfo {
    return new MessageBoxInfo(
      "Le réglage des tarifs à appliquer n'a pas été effectué.\nIl est nécessaire pour calculer le tarif des actes.",
      "Quels tarifs ?",
    );
  }

  /** Only an invoice with open TPi ACS rights needs the setting. */
  static checkAcsTpiFlowTypeSettingDone(invoice: Invoice, callback: CheckCallback): void {
    // isDone and edit are handed over as bare functions. That works because they name
    // InvoicingParameter; a use of "this" in either would break here.
    const setting = {
      message: acsTpiQuestion,
      title: "Réglage du dispositif du TPi ACS requis",
      isDone: InvoicingParameter.isAcsTpiFlowSettingDone,
      edit: InvoicingParameter.show,
    };
    if (invoice.isAcsTpiRightsOpened()) askUntilSettingDone(setting, callback);
    else callback(true);
  }

  /** Answers at once, and asks nothing. */
  static checkAllowanceLocationPriceSettingDone(): boolean;
  /** Asks until a location is saved, or until the user cancels where the answer isn't mandatory. */
  static checkAllowanceLocationPriceSettingDone(
    callback: CheckCallback,
    isMandatory?: boolean,
    title?: string | null,
    message?: string | null,
  ): void;
  /**
   * The callback decides which of the two forms is meant: without one the result is a boolean,
   * with one the answer goes through the callback, which may run before this method returns.
   */
  static checkAllowanceLocationPriceSettingDone(
    callback?: CheckCallback,
    isMandatory = false,
    title?: string | null,
    message?: string | null,
  ): unknown {
    const isDone = InvoicingParameter.isAllowancePriceLocationSettingDone();
    if (!callback) return isDone;
    if (isDone) return callback(true);

    const core = InvoicingParameter.getAllowanceLocationPriceCoreMessage();
    // An empty message or title falls back to the default wording, just as a missing one does.
    const text = message || `${core.message}\n\nQuels tarifs désirez-vous appliquer ?`;
    // Repeats the whole check and not just the question. If the reload after a refused save brings
    // a location that somebody else has set, the check finds it and answers true without asking
    // again.
    const askAgain = () =>
      InvoicingParameter.checkAllowanceLocationPriceSettingDone(callback, isMandatory, title, message);
    // null stands for a cancelled question, and nothing is saved then.
    return askForPriceLocation(text, title || core.title, isMandatory, (location) =>
      location === null ? callback(false) : savePriceLocation(location, () => callback(true), askAgain),
    );
  }

  getParameterType(): ParameterType {
    return ParameterType.InvoicingParameter;
  }

  uiGetADRiSettingsFieldSetLegendText(): string {
    return `${globals.KelmConfig.adriName} / Consultation des droits sécu`;
  }

  /** With the option on, the first result is a question, and a second one follows its answer. */
  override validateInputs(onValidated: (result: ModelInputsValidationResult) => void): void {
    // This second result is a plain success or failure without a message, since the user has just
    // answered.
    const onAnswer = (answer: DialogResult) =>
      onValidated(new engine.ModelInputsValidationResult(answer === DialogResult.Yes));
    super.validateInputs((result) => {
      // Inputs that are already refused pass straight through, so the confirmation is asked for
      // otherwise valid settings.
      if (!result.success || !this.InvoiceOnlyDoneRdv) return onValidated(result);
      const question = new MessageBoxInfo(
        onlyDoneActsQuestion(),
        "Facturation des actes",
        MessageBoxButtons.YesNoSecured,
        MessageBoxIcon.Question,
        onAnswer,
      );
      // The question travels as the message of a failed result. The receiver has to show it, or
      // the second result never comes, and must be ready to be called twice.
      onValidated(new engine.ModelInputsValidationResult(question));
    });
  }

  /**
   * Stops at the first problem: with neither setting made, the flow is reported and the location
   * comes up at the next attempt.
   */
  protected override _findInputProblem(): InputProblem | null {
    if (!hasAcsTpiFlow(this)) {
      const message = "Veuillez sélectionner le type de dispositif TPi ACS à proposer par défaut.";
      return ["AcsTpiFlow", message, "Type de TPi ACS requis"];
    }
    if (hasPriceLocation(this)) return null;
    return ["AllowancePriceLocation", "Veuillez sélectionner les tarifs à appliquer.", "Tarifs à appliquer requis"];
  }
}

/**
 * Writes the choice into the live record, because the save sends that record whole, and undoes it
 * if the save fails. One of the two callbacks follows: onSaved once the configuration is up to
 * date, or onFailureShown after the error and a possible reload.
 */
function savePriceLocation(location: AllowancePriceLocation, onSaved: () => void, onFailureShown: () => void): void {
  const settings = InvoicingParameter.current();
  // Usually None, but it must be read before the next line overwrites it.
  const former = settings.AllowancePriceLocation;
  settings.AllowancePriceLocation = location;
  ParameterBase._saveParams(saveUrl, settings, (result) => {
    if (!result.isSuccess()) {
      // Has to happen before the user is asked again. With the refused choice left in place, the
      // repeated check would take the location as set and let the invoicing go on with a value
      // that wasn't stored.
      settings.AllowancePriceLocation = former;
      // The reload comes after the message is closed and before the question returns, so the next
      // save carries the newer stamp if the record was outdated.
      return result.showError(() => settings.reloadIfOutdated(result, onFailureShown));
    }
    // The server's copy has the stamp that the next save needs.
    globals.KelmConfig.invoicingParams = result.Item ?? settings;
    onSaved();
  });
}
