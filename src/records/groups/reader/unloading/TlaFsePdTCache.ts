import { CacheType } from "../../../../codes/cards/CacheType.js";
import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { UserType } from "../../../../codes/products/UserType.js";
import { toMessageBoxInfo } from "../../../../foundation/exceptions/toMessageBoxInfo.js";
import { dateTimeNow } from "../../../../foundation/objects/Values.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { globals } from "../../../../shared.js";
import { type SyncCallback, TlaCache } from "./TlaCache.js";
import { noUnloading } from "./unloadingDriver.js";

const { CancelInvoice, ToReloadInTla, ReloadInTla, SecureDegraded, SecureDegradedDesynchro } = TlaCacheTreatment;

/** What the server knows of an invoice that is in a reader. */
interface LoadedInvoiceInfo {
  InvoiceId: string;
  PsId: string | null;
  SignatoryHpId: string | null;
  PatientId: string | null;
  InvoiceNumber: number;
  PsInvoicingNumber: string | null;
  getPatientFullName(): string;
}

/** The row of an invoice of the workstation (PdT) that comes back from a reader without having been secured. */
export class TlaFsePdTCache extends TlaCache {
  /** The page's own `TlaLoadedInvoice`, of which nothing is read. */
  invoice: object | null = null;
  hpId: string | null = null;
  signatoryHpId: string | null = null;
  patientId: string | null = null;
  invoiceNumber: number | null = null;

  constructor(source: LoadedInvoiceInfo | object) {
    super();
    if (isServerInfo(source)) this.describe(source);
    else this.invoice = source;
  }

  override isSaveable(): boolean {
    return false;
  }

  /** The server knows already what is to be reloaded. The unloading itself carries out the securings. */
  override syncWithServer(_deletesCache: boolean, callback: SyncCallback): void {
    if (this.treatment === CancelInvoice) this.cancel(callback);
    else if (this.treatment === ToReloadInTla) callback(null, true);
    else if (this.treatment === ReloadInTla) callback(null, false);
    else throw this.unhandledTreatment();
  }

  private describe(info: LoadedInvoiceInfo): void {
    this.Type = CacheType.FsePdT;
    this.id = info.InvoiceId;
    this.hpId = info.PsId;
    this.signatoryHpId = info.SignatoryHpId;
    this.patientId = info.PatientId;
    this.invoicingNumber = info.PsInvoicingNumber;
    this.invoiceNumber = info.InvoiceNumber;
    this.description = `<strong>N° ${info.InvoiceNumber}</strong> - ${escapeText(info.getPatientFullName())}`;
    this.unloadDate = dateTimeNow();
    this.setTreatmentAndCheckAndLock(firstTreatment(info));
  }

  private cancel(callback: SyncCallback): void {
    const manager = globals.InvoiceManager?.singleton;
    const waitMessage = `Annulation de la facture n° ${this.invoiceNumber}...`;
    if (manager) manager.cancelInvoice(this.id, waitMessage, (success, _, failure) => callback(failure, success));
    else callback(toMessageBoxInfo(noUnloading()), false);
  }
}

const isServerInfo = (source: object): source is LoadedInvoiceInfo =>
  !(globals.TlaLoadedInvoice && source instanceof globals.TlaLoadedInvoice) && "InvoiceId" in source;

/** A free-time user can't sign a colleague's invoices, whose securing therefore waits. */
function firstTreatment({ SignatoryHpId }: LoadedInvoiceInfo): TlaCacheTreatment {
  const { logedUserType, logedHpId } = globals.KelmConfig;
  if (logedUserType !== UserType.TarvoTempsLibre) return ToReloadInTla;
  return SignatoryHpId === logedHpId ? SecureDegraded : SecureDegradedDesynchro;
}
