import { CategoryCode } from "../../codes/people/professionals/CategoryCode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { eLogicielType } from "../../codes/products/eLogicielType.js";
import { UserBetaTestStatus } from "../../codes/products/UserBetaTestStatus.js";
import { UserStatus } from "../../codes/products/UserStatus.js";
import { UserType } from "../../codes/products/UserType.js";
import type { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { datePart } from "../../foundation/dates/arithmetic.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getName } from "../../foundation/enums/Enum.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import type { CurrentFiscalYear } from "../../pages/accountancy/pageServices.js";
import type { CndaParameter } from "../../records/settings/CndaParameter.js";
import type { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import type { GalssParameter } from "../../records/settings/machine/GalssParameter.js";
import type { ScanParameter } from "../../records/settings/machine/ScanParameter.js";
import type { PlanningSlotParameter } from "../../records/settings/PlanningSlotParameter.js";
import type { PointingParameter } from "../../records/settings/PointingParameter.js";
import type { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import type { ScorParameter } from "../../records/settings/ScorParameter.js";
import { StsParameter } from "../../records/settings/StsParameter.js";
import type { AcquisitionServer } from "./AcquisitionServer.js";
import { FsvServer } from "./FsvServer.js";
import { professionName } from "./professionName.js";

/** All that tells one app from the other. */
type AppIdentity = Pick<
  KelmConfigCls,
  | "logicielType"
  | "softwareName"
  | "shortSoftwareName"
  | "softwareNameWithDescription"
  | "mobileAppName"
  | "appSoinsName"
  | "appSoinsUrl"
  | "appProcedureAbsence"
  | "appProcedureInvoicingRules"
  | "appProcedureChromePdfViewer"
>;

/** What a user of the free-time offer ("Sket") is in it; null outside the offer. */
const sketRole = chooseBy<UserType, "client" | "invoicer" | null>("kelm.enums.UserType", {
  [UserType.Client]: null,
  [UserType.TarvoTempsLibre]: "client",
  [UserType.Internal]: null,
  [UserType.TarvoTempsLibreFacturant]: "invoicer",
});

/** The engine's settings. The host changes a few of them through `initParams`. */
export class KelmConfigCls {
  // The app.
  logicielType!: eLogicielType;
  softwareName!: string;
  shortSoftwareName!: string;
  softwareNameWithDescription!: string;
  mobileAppName!: string;
  /** The maker's app for care records. */
  appSoinsName!: string;
  appSoinsUrl!: string;
  appProcedureAbsence!: string;
  appProcedureInvoicingRules!: string;
  appProcedureChromePdfViewer!: string;
  /** Given to the software by the social network; each deployment sets its own. */
  facebookApplicationId = "";
  specialityCode = SpecialityCode.Infirmier;
  nelvor = false;

  // Runtime.
  tsRuntimeMode = TsRuntimeMode.NativeSimulationBridge;
  /** Chooses the web page's variant wherever the phone has its own. */
  isInHtml = false;
  isDebug = false;
  isBridgeWrapperLogActive = true;

  // Addresses.
  rootUrl = "https://olva.example/v1/";
  serverName = "olva-dev";
  SmtpServer = "";
  dmpServiceUrl = "http://localhost:8733/";
  dmpServiceVersion = "true";
  /** Where nurses draw up their assessments (BSI). */
  healthInsuranceSiteName = "ameli.fr";
  /** The support articles on updating the workstation's SESAM-Vitale services; each deployment sets its own. */
  installerHelpUrlWindows = "";
  installerHelpUrlMac = "";

  // Logged user and practice.
  login = "";
  password = "";
  logedUserId = "dev";
  logedUserType = UserType.Client;
  logedUserBetaTestStatus = UserBetaTestStatus.NoTester;
  userStatus = UserStatus.Titulaire;
  logedHpId: string | null = null;
  existingHpCategories = [CategoryCode.Infirmier, CategoryCode.Etablissement, CategoryCode.MasseurKine];

  // SESAM-Vitale.
  fsvServer = new FsvServer();
  acquisitionServer: AcquisitionServer | null = null;
  isKelmServerUpToDate = false;
  /** Version of the SESAM-Vitale components; below 1.40.11 the AMO and AMC rights share one date. */
  STR = "1.40.11";
  /** 200 act lines of three groups each: above that the SSV component mishandles its memory. */
  svInvoiceItemsMaxCount = 600;
  svInvoiceTotalAmountMax = 9999.99;
  dbInvoiceTotalAmountMax = 9999.99;
  dreInvoiceItemsMaxCount?: number;
  isCndaEnabled = false;
  cndaMode?: eCndaMode;

  // Rights service (ADRi). Messages name it even while it is off.
  isADRiFeatureActivated = false;
  adriName = "ADR";
  adriServiceName = "service ADR";
  adriServiceNameArticle = "le";
  adriServiceNamePreposition = "du";
  adriServiceNameWithArticle = "le service ADR";
  adriServiceNameWithPreposition = "du service ADR";

  // Settings records.
  stsParams = new StsParameter();
  prescriptionParams: PrescriptionParameter | null = null;
  invoicingParams: InvoicingParameter | null = null;
  agendaPlanning: PlanningSlotParameter | null = null;
  galssParams: GalssParameter | null = null;
  scorParams: ScorParameter | null = null;
  scanParams: ScanParameter | null = null;
  cndaParams?: CndaParameter;
  pointingParams?: PointingParameter;

  // Dates.
  /** The date that replaces today, once one is set. */
  __dateNow: Date | null = null;
  ehpadSupplementEndApplicationDate = new Date(2020, 5, 10);
  ngapApplicationDates = { obspIncompatibilityWithDiabeteEndDate: new Date(2019, 10, 30) };

  // Web pages.
  fiscalYear?: CurrentFiscalYear | null;
  unreadNewsNumber?: number;
  showConnectionByCPSConfig = false;
  showYrselIntroductionWizard = false;
  showMajWizard = false;
  isNeedMajVersion = false;
  isTeletransmissionNeededForMajVersion = false;
  isMinVersionServerKelmNeeded = false;
  minVersionForServerKELM: string | null = null;

  constructor(app: AppIdentity) {
    Object.assign(this, app);
  }

  /** The engine's current date: today at midnight unless another one is set. */
  get dateNow(): Date {
    return this.__dateNow ?? datePart(new Date());
  }

  set dateNow(date: Date | null) {
    this.__dateNow = date;
  }

  /** The address of a controller, an action ("Invoice/SaveInvoices") or a file of the server. */
  buildUrlFromController(controller: string): string {
    const root = this.rootUrl.endsWith("/") ? this.rootUrl : `${this.rootUrl}/`;
    const url = controller.includes(this.rootUrl) ? controller : root + controller;
    return /^(\/|https?:\/\/)/i.test(url) ? url : `/${url}`;
  }

  /** One of the three waiting images of the product line, at random. */
  getWaitingGifUrl(): string {
    const folder = getName(eLogicielType, this.logicielType);
    const number = Math.floor(Math.random() * 3);
    return this.buildUrlFromController(`Content/images/${folder}/waiting${number}_croped.gif`);
  }

  getProfessionName(shortName?: boolean | null, lowerCase = false, plural = false, withPronoun = false): string {
    const name = professionName(this.logicielType, shortName ?? true, plural, withPronoun);
    return lowerCase ? name.toLowerCase() : name;
  }

  isOnlyCentreSanteHps(): boolean {
    return this.hasOnlyHpsOf(CategoryCode.Etablissement);
  }

  isOnlyInfirmierHps(): boolean {
    return this.hasOnlyHpsOf(CategoryCode.Infirmier);
  }

  private hasOnlyHpsOf(category: CategoryCode): boolean {
    return this.existingHpCategories.length === 1 && this.existingHpCategories[0] === category;
  }

  isModeReadOnly(): boolean {
    return this.logedUserType === UserType.TarvoTempsLibre;
  }

  isSketUser(): boolean {
    return sketRole(this.logedUserType) !== null;
  }

  isSketClient(): boolean {
    return sketRole(this.logedUserType) === "client";
  }

  isSketInvoicer(): boolean {
    return sketRole(this.logedUserType) === "invoicer";
  }
}
