/*
 * Turns each function of the services into a typed method: it puts the arguments in the order the
 * service expects, sends them and hands the caller a result object. Arguments go through send to
 * the inherited _executeQuery, which picks the way to the services; the reply comes back as a
 * plain object and is read into its result class before the callback runs. Groups travel as
 * Base64, while texts, numbers and flags go as they are. The one state kept between calls is the
 * list of professionals, used to correct the numbers of substitutes on a portable reader.
 */
import { type eTlaDataType, eTlaDataTypeHelper } from "../../codes/cards/eTlaDataType.js";
import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { toFsvDateTimeString } from "../../foundation/dates/formatDate.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { buildBase64 } from "../../foundation/objects/Json.js";
import { pageAddress } from "../../platform/page.js";
import { LireCartePSResult } from "../../records/groups/cps/LireCartePSResult.js";
import { FormaterLotResult } from "../../records/groups/lots/FormaterLotResult.js";
import { LireDateLecteurResult } from "../../records/groups/lots/LireDateLecteurResult.js";
import { SSVLireConfigResult } from "../../records/groups/lots/SSVLireConfigResult.js";
import { FormaterFacturesResult } from "../../records/groups/output/FormaterFacturesResult.js";
import { SecuriserFactureResult } from "../../records/groups/output/SecuriserFactureResult.js";
import { ChargerFacturesPdTResult } from "../../records/groups/reader/ChargerFacturesPdTResult.js";
import { DechargerBeneficiairesResult } from "../../records/groups/reader/DechargerBeneficiairesResult.js";
import { DechargerFSEPdtResult } from "../../records/groups/reader/DechargerFSEPdtResult.js";
import { DechargerFSETLAResult } from "../../records/groups/reader/DechargerFSETLAResult.js";
import { IdentifierTlaResult } from "../../records/groups/reader/IdentifierTlaResult.js";
import { TraduireFSEResult } from "../../records/groups/reader/TraduireFSEResult.js";
import { HttpResult } from "../../records/groups/results/HttpResult.js";
import { STSLireVersionResult } from "../../records/groups/sts/STSLireVersionResult.js";
import { STSResult } from "../../records/groups/sts/STSResult.js";
import { LireDroitsVitaleResult } from "../../records/groups/vitale/LireDroitsVitaleResult.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { getAllHp } from "../professionals/hpRequests.js";
import type { SvCall, SvReplyCallback } from "./CoreManager.js";
import {
  type ChargerAppliInputs,
  cardArguments,
  type FormaterFacturesInputs,
  type FormaterLotInputs,
  formattingArguments,
  type MajDateLecteurInputs,
  type ReaderInputs,
  type SecuriserFactureInputs,
  type SSVInputs,
} from "./inputs.js";
import * as LireCarteInputs from "./LireCarteInputs.js";
import { oldActsBox } from "./oldActsBox.js";
import { readDataResult, readResult } from "./readResult.js";
import { StrManager } from "./StrManager.js";
import { correctInvoicingNumber, substituteSituations } from "./substituteNumbers.js";
import { type SvFunction, toSvCall } from "./svFunctions.js";

type Callback<R> = (result: R) => void;
/**
 * The raw reply, which is null when the services gave none.
 */
type Reply = Parameters<SvReplyCallback>[0];

/**
 * Makes the reply handler for functions whose result may come without data. A null reply becomes a
 * ServerError, but a reply that merely lacks Data counts as a success. Use readDataResult, as the
 * card reads do, where the caller can't go on without the data.
 */
const reading =
  <R extends HttpResult>(Class: Constructor<R>, callback: Callback<R>): SvReplyCallback =>
  (reply) =>
    callback(readResult(reply, Class));

/** The client of the SESAM-Vitale services: one method a function, named after it. A failure is in the result. */
export class SanteApiManager extends StrManager {
  /** The practice's professionals, loaded when a correction first needs them. */
  HpInfos: Hp[] | null = null;

  // The cards.

  SSV_LireDroitsVitale(inputs: LireCarteInputs.LireCarteInputs, callback: Callback<LireDroitsVitaleResult>): void {
    // Fixed before sending, so that the result carries the date that was asked for and not the
    // moment at which the reply came.
    const rightDate = LireCarteInputs.getConsultationDate(inputs);
    const virtualCardNumber = inputs.virtualCardNumber ?? "";
    const isTest = isCndaMode();
    // The order is the service's: card arguments, date, test flag, card number. On 1 March 2024
    // with a real card that gives "CPS", "L", "1234", "202403010000", false, "".
    const data = [
      ...cardArguments(inputs),
      LireCarteInputs.getDateConsultationFormatted(inputs),
      isTest,
      virtualCardNumber,
    ];
    this.send("SSV_LireDroitsVitale", data, (reply) => {
      const result = readDataResult(reply, LireDroitsVitaleResult);
      // Runs before the callback, and on failed results too, so it has to cope with a result
      // without data. An empty number means a real card.
      result.applyInputDatas(virtualCardNumber !== "", rightDate);
      callback(result);
    });
  }

  SSV_LireCartePS(inputs: SSVInputs, callback: Callback<LireCartePSResult>): void {
    // Called through this, so that a subclass which overrides the reply method gets the reply.
    this.send("SSV_LireCartePS", cardArguments(inputs), (reply) => this.SSV_LireCartePSCallback(callback, reply));
  }

  SSV_LireCartePSCallback(callback: Callback<LireCartePSResult>, reply: Reply): void {
    // A reply without data is a failure here, even if it reports no error itself.
    callback(readDataResult(reply, LireCartePSResult));
  }

  // Invoices and lots.

  /** No result means that nothing was sent, because the acts are too old; the user has been told. */
  SSV_FormaterFactures(inputs: FormaterFacturesInputs, callback: Callback<FormaterFacturesResult | null>): void {
    // Checked before anything is encoded or sent. The caller has to expect null as well as a
    // failed result.
    const refusal = oldActsBox(inputs.zDonneesEntree);
    if (refusal) {
      // Must be set before the box is shown. The caller goes on when the user closes the box, not
      // before.
      refusal.dialogResultCallback = () => callback(null);
      showAndCallback(refusal);
      return;
    }
    // Encoded once, so that the text kept with the DRE is exactly the text that was sent.
    const groups = buildBase64(inputs.zDonneesEntree);
    this.send("SSV_FormaterFactures", [...formattingArguments(inputs), groups], (reply) =>
      this.SSV_FormmaterFacturesCallback(groups, callback, reply),
    );
  }

  /** Keeps with the formatted DRE the groups that it was made from, as Base64. */
  SSV_FormmaterFacturesCallback(inputData: string, callback: Callback<FormaterFacturesResult>, reply: Reply): void {
    const result = readDataResult(reply, FormaterFacturesResult);
    // The DRE is in one of three groups, and the first one present is taken. A reply with none of
    // them passes through unchanged.
    const dre = result.Data?.G160 ?? result.Data?.G161 ?? result.Data?.G162;
    if (result.Result === HttpQueryResult.Success && dre) dre.inputData = inputData;
    callback(result);
  }

  SSV_FormaterLot(inputs: FormaterLotInputs, callback: Callback<FormaterLotResult>): void {
    // An empty list of agreements is still sent, as an encoded [], because the groups after it
    // must keep their place.
    const data = [...cardArguments(inputs), buildBase64(inputs.agreements), buildBase64(inputs.zDonneesEntree)];
    this.send("SSV_FormaterLot", data, (reply) => callback(readDataResult(reply, FormaterLotResult)));
  }

  SSV_SecuriserFacture(inputs: SecuriserFactureInputs, callback: Callback<SecuriserFactureResult>): void {
    // The situation and the invoicing mode go unencoded between the card arguments and the groups:
    // "CPS", "L", "1234", 1, "2", then Base64.
    const data = [
      ...cardArguments(inputs),
      inputs.situationPS,
      inputs.facturationPS,
      buildBase64(inputs.zDonneesEntree),
    ];
    this.send("SSV_SecuriserFacture", data, (reply) => callback(readDataResult(reply, SecuriserFactureResult)));
  }

  // The reader.

  SSV_LireConfig(callback: Callback<SSVLireConfigResult>): void {
    // Null, not an empty list, stands for a function without arguments.
    this.send("SSV_LireConfig", null, (reply) => this.SSV_LireConfigCallbak(callback, reply));
  }

  SSV_LireConfigCallbak(callback: Callback<SSVLireConfigResult>, reply: Reply): void {
    callback(readResult(reply, SSVLireConfigResult));
  }

  SSV_LireDateLecteur({ readerResourceName }: ReaderInputs, callback: Callback<LireDateLecteurResult>): void {
    // The clock belongs to the reader, so its name is sent alone, without card or code.
    this.send("SSV_LireDateLecteur", [readerResourceName], (reply) =>
      this.SSV_LireDateLecteurCallback(callback, reply),
    );
  }

  SSV_LireDateLecteurCallback(callback: Callback<LireDateLecteurResult>, reply: Reply): void {
    // The result class turns the text "202403010830" into the Date of 1 March 2024, 08:30. A reply
    // without Data still counts as a success, so the caller must check that there is a date.
    callback(readResult(reply, LireDateLecteurResult));
  }

  SSV_MajDateLecteur(inputs: MajDateLecteurInputs, callback: Callback<HttpResult>): void {
    // Unlike a consultation date, this one keeps its time: 08:30 on 1 March 2024 is sent as
    // "202403010830".
    const data = [inputs.readerResourceName, toFsvDateTimeString(inputs.dateHeureLecteur)];
    this.send("SSV_MajDateLecteur", data, reading(HttpResult, callback));
  }

  SSV_ChargerAppli({ readerResourceName, group51 }: ChargerAppliInputs, callback: Callback<HttpResult>): void {
    // The group is wrapped under its name before it is encoded: { P01: "1" } becomes { G51: { P01:
    // "1" } }.
    this.send("SSV_ChargerAppli", [readerResourceName, buildBase64({ G51: group51 })], reading(HttpResult, callback));
  }

  // The portable reader (TLA).

  SSV_IdentifierTLA(readerResourceName: string, callback: Callback<IdentifierTlaResult>): void {
    this.send("SSV_IdentifierTLA", [readerResourceName], (reply) => {
      const result = readResult(reply, IdentifierTlaResult);
      // Without a substitute's number the result goes on as it was read; that includes a reply
      // whose Data is empty. The correction then finds nothing to do and calls back at once,
      // without loading professionals.
      if (substituteSituations(result).length === 0) {
        this.CorrectInvoicingNumberForSubstitudeWithCPS(result, () => callback(result));
        return;
      }
      const error =
        "L'utilisation du TLA est impossible actuellement car il contient une carte CPS d'un remplaçant dont le n° de facturation contient une lettre.";
      // A new result takes the place of the one that was read, so the caller gets the refusal
      // without the reader's data. The number 7560000A leads here, 75612345 doesn't.
      callback(new IdentifierTlaResult(HttpQueryResult.ClientError, error, "CPS Remplaçante"));
    });
  }

  /** The reader's functions only take numbers made of digits. What can't be corrected stays as it was read. */
  CorrectInvoicingNumberForSubstitudeWithCPS(identification: IdentifierTlaResult, callback: () => void): void {
    const situations = substituteSituations(identification);
    if (situations.length === 0 || pageAddress().includes("_skipCorrection=True")) {
      callback();
      return;
    }
    // The callback is also the way out when loading fails, so the caller goes on in either case,
    // with the numbers as they were.
    this.loadProfessionals(callback, (professionals) =>
      guarded(callback, [], (done) => {
        for (const situation of situations) correctInvoicingNumber(situation, professionals);
        done();
      }),
    );
  }

  /** The header has three digits, and begins the number of every FSE made on the reader. */
  SSV_ChargerDonneesTLA(readerResourceName: string, fseHeader: string, callback: Callback<IdentifierTlaResult>): void {
    // The header is a text because its leading zeros count: "007" must arrive as "007".
    this.send("SSV_ChargerDonneesTLA", [readerResourceName, fseHeader], reading(IdentifierTlaResult, callback));
  }

  SSV_DechargerBeneficiaires(
    inputs: SSVInputs,
    invoicingNumber: string,
    callback: Callback<DechargerBeneficiairesResult>,
  ): void {
    const data = [...cardArguments(inputs), invoicingNumber];
    this.send("SSV_DechargerBeneficiaires", data, reading(DechargerBeneficiairesResult, callback));
  }

  SSV_DechargerFSETLA(
    inputs: SSVInputs,
    invoicingNumber: string,
    partialUnload: unknown,
    callback: Callback<DechargerFSETLAResult>,
  ): void {
    // The flag is passed on unchanged, as the last argument after the invoicing number.
    const data = [...cardArguments(inputs), invoicingNumber, partialUnload];
    this.send("SSV_DechargerFSETLA", data, reading(DechargerFSETLAResult, callback));
  }

  SSV_DechargerFacturesPdT(
    inputs: SSVInputs,
    invoicingNumber: string,
    groups: readonly object[],
    callback: Callback<DechargerFSEPdtResult>,
  ): void {
    // The service takes a list of containers, so the groups go into a single one: [{ G1X6: groups
    // }].
    const data = [...cardArguments(inputs), invoicingNumber, buildBase64([{ G1X6: groups }])];
    this.send("SSV_DechargerFacturesPdT", data, reading(DechargerFSEPdtResult, callback));
  }

  SSV_TraduireFSE(group73: object, callback: Callback<TraduireFSEResult>): void {
    this.send("SSV_TraduireFSE", [buildBase64({ G73: group73 })], reading(TraduireFSEResult, callback));
  }

  SSV_EffacerTLA(
    inputs: SSVInputs,
    invoicingNumber: string,
    dataType: eTlaDataType,
    callback: Callback<HttpResult>,
  ): void {
    // The service has its own codes for the kinds of data: FseLogiciel is sent as "PDT".
    const data = [...cardArguments(inputs), invoicingNumber, eTlaDataTypeHelper.toSSVTlaDataType(dataType)];
    this.send("SSV_EffacerTLA", data, reading(HttpResult, callback));
  }

  /** The workstation's pages call it without types, so it checks what it is given. */
  SSV_ChargerFacturesPdT(
    readerResourceName: string | null,
    invoicingNumber: string | null,
    groups: readonly object[] | null,
    fseCountInTla: number | null,
    dreCountInTla: number | null,
    cndaMode: boolean | null,
    callback: Callback<ChargerFacturesPdTResult>,
  ): void {
    // Comes first, because the other errors are reported through the callback; without one,
    // throwing is all that is left.
    if (!callback) throw new ArgumentNullException("callback");
    // The keys are the names that the message shows, and their order decides which missing value
    // is named.
    const error = describeMissing(
      { _lectorResource: readerResourceName, _invoicingNumber: invoicingNumber },
      {
        _fseDreToLoadGroups: groups,
        _currentFseCountInTla: fseCountInTla,
        _currentDreCountInTla: dreCountInTla,
        _cndaMode: cndaMode,
      },
    );
    if (error) {
      const title = "Erreur lors de l'appel à SanteApiManager.SSV_ChargerFacturesPdT()";
      // Reported before anything is sent, and while this method is still running, so the caller's
      // code may run before the call returns.
      callback(new ChargerFacturesPdTResult(HttpQueryResult.ClientError, error, title));
      return;
    }
    // Encoded after the check, since null groups would otherwise be sent as if they were a load.
    const load = buildBase64([{ GTlaGroups: groups }]);
    const data = [readerResourceName, invoicingNumber, load, fseCountInTla, dreCountInTla, cndaMode];
    this.send("SSV_ChargerFacturesPdT", data, reading(ChargerFacturesPdTResult, callback));
  }

  // The pricing of the complementary part (STS).

  STS_LireVersion(callback: Callback<STSLireVersionResult>): void {
    this.send("STS_LireVersion", null, (reply) => this.STS_LireVersionCallback(callback, reply));
  }

  STS_LireVersionCallback(callback: Callback<STSLireVersionResult>, reply: Reply): void {
    callback(readResult(reply, STSLireVersionResult));
  }

  /** The scope is the line number of one act, or 0 for the whole invoice. */
  STS_Assistance(callReason: string | number, scope: number, groups: object, callback: Callback<STSResult>): void {
    // The scope stays a plain number between the reason and the groups: "P", 3, then Base64.
    const data = [callReason, scope, buildBase64(groups)];
    this.send("STS_Assistance", data, (reply) => this.STS_AssistanceCallback(callback, reply));
  }

  STS_AssistanceCallback(callback: Callback<STSResult>, reply: Reply): void {
    callback(readDataResult(reply, STSResult));
  }

  STS_Tarification(callReason: string | number, groups: object, callback: Callback<STSResult>): void {
    // The same arguments as for the assistance but without a scope: "E", then Base64.
    const data = [callReason, buildBase64(groups)];
    this.send("STS_Tarification", data, (reply) => this.STS_TarificationCallback(callback, reply));
  }

  STS_TarificationCallback(callback: Callback<STSResult>, reply: Reply): void {
    // Pricing without data is a failure: an empty reply must not pass for a price.
    callback(readDataResult(reply, STSResult));
  }

  /** Appends ("ab") to the trace file the calls (level 2) of all STS modules (6). */
  STS_InitTrace(callback: Callback<HttpResult>): void {
    this.send("STS_InitTrace", ["sts_trace.log", "ab", 6, 2], (reply) => this.STS_InitTraceCallback(callback, reply));
  }

  STS_InitTraceCallback(callback: Callback<HttpResult>, reply: Reply): void {
    callback(readResult(reply, HttpResult));
  }

  /**
   * The methods above all send through here. The function's name is enough for toSvCall to add the
   * library and the timeout; the inherited _executeQuery then chooses the way, so a subclass can
   * change it for every function at once.
   */
  private send(action: SvFunction, data: SvCall["data"], callback: SvReplyCallback): void {
    this._executeQuery(toSvCall(action, data), callback);
  }

  /**
   * Calls exactly one of its two functions. When the list is already there, onLoaded runs before
   * this method returns; otherwise it waits for the server.
   */
  private loadProfessionals(onFailure: () => void, onLoaded: (professionals: Hp[]) => void): void {
    if (this.HpInfos) {
      onLoaded(this.HpInfos);
      return;
    }
    getAllHp(true, true, (box, professionals) => {
      if (box) {
        // The list stays null after a failure, so the next correction asks the server again. The
        // caller goes on once the user has closed the box.
        box.dialogResultCallback = () => onFailure();
        return showAndCallback(box);
      }
      // An empty list counts as loaded too, so it isn't requested a second time.
      this.HpInfos = professionals ?? [];
      onLoaded(this.HpInfos);
    });
  }
}

/** Names the first text that is empty, or else the first value that is missing; 0 and false are values. */
function describeMissing(texts: Record<string, string | null>, values: Record<string, unknown>): string | null {
  // Names come in the order in which the caller wrote them. Null and "" both count as empty here,
  // so a reader without a name is refused before any null value is looked at.
  const empty = Object.keys(texts).find((name) => !texts[name]);
  if (empty) return `Le paramètre « ${empty} » n'est pas valorisé.`;
  // The loose comparison catches undefined as well as null, which untyped callers may leave. With
  // a count of 0 followed by a null one, the null one is named.
  const missing = Object.keys(values).find((name) => values[name] == null);
  return missing ? `Le paramètre « ${missing} » vaut null.` : null;
}
