/**
 * The scripts of the host package, in the order in which the page asks for them. A script only delivers source
 * files; the order decides nothing but that of the `install()`s.
 */
export interface Module {
  /** Path below `Scripts/kelm/`, without its ending. */
  readonly script: string;
  /** Paths below `src/`. A file rides in the script that names the longest start of its path. */
  readonly carries: readonly string[];
}

/**
 * Each row is a script followed by the paths that it carries, so the first text is split off and
 * the rest, however many, becomes `carries`. `["kelm.tools", "platform",
 * "foundation/identifiers/Guid"]` yields two carried paths. A row with a script alone, such as
 * `["kelm.extensions"]`, yields an empty `carries`: that script takes no file by its path, yet
 * keeps its place in the list. The rows stay in their order, on which the order of the
 * `install()`s rests.
 */
const list = (rows: readonly (readonly [script: string, ...carries: string[]])[]): Module[] =>
  rows.map(([script, ...carries]) => ({ script, carries }));

/** What the host page loads itself, once; loading the engine again leaves these as they are. */
export const hostPageModules = list([
  ["kelm.tools", "platform", "foundation/identifiers/Guid"],
  ["mobile/kelm.mobile.bridge", "shell/bridge"],
  ["mobile/kelm.mobile.main", "shell/loader"],
  ["mobile/kelm.mobile.testing", "shell/testPage"],
]);

/** The configuration script of each service name. */
export const configurationModules: Readonly<Record<string, Module>> = {
  TarvoOlvaMobile: { script: "mobile/kelm.mobile.tarvo.config", carries: ["shell/config/tarvo"] },
  QuinelOlvaMobile: { script: "mobile/kelm.mobile.quinel.config", carries: ["shell/config/quinel"] },
};

/**
 * The scripts that come before the service's configuration. A short path is a catch-all for what
 * no longer path claims, in whichever list that stands: `foundation/dates/Dates` rides in
 * `kelm.management`, but `foundation/model/ModelObject` in `kelm.tools.reflection` and
 * `foundation/identifiers/Guid` in the host page's `kelm.tools`. Removing a longer path therefore
 * moves its files to the script of the shorter one, and their `install()` with them.
 * `shell/config` is in the last row, so the files that it carries come directly before those of
 * the service.
 */
const beforeConfiguration = list([
  ["platform/kelm.dates"],
  ["platform/kelm.timezones"],
  ["kelm.tools.reflection", "foundation/model"],
  ["kelm.management", "foundation"],
  ["kelm.classes", "foundation/messages", "foundation/iterators"],
  ["kelm.classes.ui"],
  ["kelm.tools.type"],
  ["kelm.ajax", "foundation/requests"],
  ["mobile/kelm.mobile.network"],
  ["kelm.extensions"],
  ["kelm.exceptions", "foundation/exceptions"],
  ["kelm.enums.next"],
  ["kelm.widgets", "services/widgets"],
  ["invoicing/kelm.svenums", "codes/amo", "codes/amc", "codes/secureTypes"],
  ["kelm.enums", "codes"],
  ["kelm.admin.enums", "codes/products"],
  ["mobile/kelm.mobile.attachBridge", "shell/connection"],
  ["medicalobjects/kelm.mo.core", "records"],
  ["medicalobjects/kelm.mo.speciality"],
  ["medicalobjects/kelm.mo.person", "records/people"],
  ["medicalobjects/kelm.mo.publicholiday"],
  ["medicalobjects/kelm.mo.vitale", "records/vitale"],
  ["medicalobjects/kelm.mo.normedfile"],
  ["medicalobjects/kelm.mo.scor", "records/documents"],
  ["medicalobjects/kelm.mo.parameter", "records/settings"],
  ["medicalobjects/kelm.mo.cdcSvTables"],
  ["medicalobjects/kelm.mo.ngap", "records/acts"],
  ["medicalobjects/kelm.mo.amo", "records/amo"],
  ["medicalobjects/kelm.mo.amc", "records/amc"],
  ["medicalobjects/kelm.mo.amosupport"],
  ["medicalobjects/kelm.mo.treatment", "records/prescriptions"],
  ["medicalobjects/kelm.mo.invoice", "records/invoices"],
  ["medicalobjects/kelm.mo.flow.common"],
  ["medicalobjects/kelm.mo.flow", "records/flows"],
  ["medicalobjects/kelm.mo.pathology"],
  ["medicalobjects/kelm.mo.rdv", "records/planning"],
  ["medicalobjects/kelm.mo.treatmentSingleAllowance"],
  ["medicalobjects/kelm.mo.bdk"],
  ["kelm.results"],
  ["apis/kelm.api.installer"],
  ["apis/kelm.api.core", "services/cardApi"],
  ["apis/kelm.api.fsv"],
  ["nelvor/kelm.api.fsv"],
  ["apis/kelm.api.fsv.factory"],
  ["fsvs/kelm.fsv.core", "records/groups"],
  ["fsvs/kelm.fsv.sts"],
  ["fsvs/kelm.fsv.ps"],
  ["fsvs/kelm.fsv.vitale"],
  ["fsvs/kelm.fsv.facture"],
  ["fsvs/kelm.fsv.file"],
  ["fsvs/kelm.fsv.tla"],
  ["popups/kelm.popup.pagecontroller", "services/pageControllers", "shell/config"],
]);

/**
 * The scripts that follow the service's configuration, so their `install()`s run after its own.
 * Wide paths such as `invoicing`, `services`, `shell` and `pages` stand here, while narrower parts
 * of them can ride elsewhere, even in an earlier list: `services/widgets` belongs to
 * `kelm.widgets` above. `invoicing/referenceData/summaries/periods` goes with
 * `Facturation/kelm.invoicing.objects` and not with `invoicing/kelm.invoicing.context`, because
 * `invoicing/referenceData` is the longer match. The position of a row has no part in which path
 * wins; it sets the order of installation.
 */
const afterConfiguration = list([
  ["prescription/kelm.prescription.objects"],
  ["Facturation/kelm.invoicing.objects", "invoicing/referenceData"],
  ["prescription/kelm.prescription.helpers", "wizard/workflows"],
  ["treatment/kelm.treatment.helpers", "pages/treatmentGrids"],
  ["invoicing/kelm.invoicing.prescription", "wizard/validation"],
  ["invoicing/kelm.invoicing.amo"],
  ["invoicing/kelm.invoicing.context", "invoicing"],
  ["invoicing/kelm.invoicing.amc", "rules/amc"],
  ["invoicing/kelm.invoicing.helpers", "invoicing/helpers"],
  ["invoicing/kelm.invoicing.manager", "rules"],
  ["invoicing/kelm.invoicing.adriSupportChecker"],
  ["invoicing/kelm.invoicing.vitaleReadChecker"],
  ["tlsi/kelm.tlsi.adr", "services/adri"],
  ["Facturation/kelm.ngap.enums"],
  ["popups/kelm.popup.model"],
  ["popups/kelm.popup.context", "services"],
  ["popups/kelm.popup.edition.common"],
  ["popups/kelm.popup.edition", "services/edition"],
  ["mobile/kelm.mobile.popups", "shell/popups"],
  ["managers/kelm.patient.manager", "invoicing/patients"],
  ["managers/kelm.hp.manager", "services/professionals", "pages/professional"],
  ["managers/kelm.amo.manager", "invoicing/amo"],
  ["managers/kelm.amc.manager", "invoicing/amc"],
  ["Facturation/kelm.ngap", "rules/ngap"],
  ["Facturation/kelm.ngap.derogations"],
  ["invoicing/schemas/kelm.cdcsv.schema", "rules/amo"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSC1"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSB_SF"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaST"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSP1"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_CF99"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_VF05"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_VF06"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaPhaseAmo"],
  ["invoicing/jumpers/kelm.jump.core", "wizard"],
  ["invoicing/jumpers/kelm.jump.core.ctrl"],
  ["invoicing/jumpers/kelm.jump.wizard"],
  ["invoicing/jumpers/kelm.jump.invoicing"],
  ["invoicing/jumpers/kelm.jump.workflow", "wizard/routing"],
  ["invoicing/jumpers/kelm.jump.model"],
  ["invoicing/jumpers/kelm.jump.selectsecuretype"],
  ["invoicing/jumpers/kelm.jump.selectpatient"],
  ["invoicing/jumpers/kelm.jump.selectamo"],
  ["invoicing/jumpers/kelm.jump.selectamc"],
  ["invoicing/jumpers/kelm.jump.prescription", "wizard/steps"],
  ["invoicing/jumpers/kelm.jump.allowance"],
  ["mobile/kelm.mobile.prescriptionwizard", "shell/wizardDriver"],
  ["invoicing/kelm.invoicing.ui", "wizard/screens"],
  ["mobile/kelm.mobile.interop", "shell"],
  ["lists/kelm.list.context", "pages"],
  ["nelvor/kelm.daxowrapper"],
  ["factory/kelm.factory", "shell/factory"],
  ["mobile/kelm.mobile.factory"],
  ["managers/kelm.ui.manager"],
  ["mobile/kelm.mobile.uimanager", "shell/operations"],
]);

/** Loaded after the engine at the mocking levels that simulate the host or the server. */
export const simulationModules = list([
  ["mock/kelm.mock.prescriptionwizard", "simulation/user"],
  ["mock/kelm.mock.amcPhaseUiStepMockers"],
  ["mock/kelm.mock.amoMockOptions"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getAmcNormedTablesManagerMockOptions"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getAmoRateGettingContextMockOptions"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getTreatmentEditingContextMockOptions"],
  ["mock/kelm.mock.invoiceMockOptions", "simulation/answers"],
  ["mock/kelm.mock.localityMockOptions"],
  ["mock/kelm.mock.ngapMockOptionsBig.getNgapsMockOptions"],
  ["mock/kelm.mock.ngapMockOptions", "simulation/referenceData"],
  ["mock/kelm.mock.patientMockOptions"],
  ["mock/kelm.mock.publicHolidayMockOptionsBig.getActivatedPublicHolidayDatesMockOptions"],
  ["mock/kelm.mock.publicHolidayMockOptions"],
  ["mock/kelm.mock.parameterMockOptions"],
  ["mock/kelm.mock.statsMockOptions"],
  ["mock/kelm.mock.fsvMockOptions", "simulation/cards"],
  ["mock/kelm.mock.helper.amcFormulas"],
  ["mock/kelm.mock.helper.WorkAccidentSvTables"],
  ["mock/kelm.mock.helper", "simulation"],
  ["mock/kelm.mock.factory"],
  ["mock/kelm.mock.bridge.mobileMocker"],
  ["mock/kelm.mock.bridge.javaServerMocker"],
  ["mock/kelm.mock.bridge", "simulation/bridge"],
]);

/**
 * The engine's scripts for a service name. An unknown service has no configuration script: the
 * engine can't run without one, so there is nothing to load.
 */
export function engineModules(serviceName: string): readonly Module[] | null {
  // The name is looked up among the record's own keys. A plain index would also find what objects
  // inherit: `"constructor"` or `"toString"` would yield a function, which counts as true below
  // and would end up in the list as if it were a module. The match is exact, so
  // `"tarvoOlvaMobile"` with a small first letter is as unknown as any other name.
  const configuration = Object.hasOwn(configurationModules, serviceName)
    ? configurationModules[serviceName]
    : undefined;
  // One configuration script stands between the two lists: for `TarvoOlvaMobile`,
  // `popups/kelm.popup.pagecontroller` is followed by `mobile/kelm.mobile.tarvo.config` and then
  // by `prescription/kelm.prescription.objects`. The other service's script, the host page's list
  // and the simulation's list aren't part of the result. Each call builds a new array, but its
  // modules are the shared objects of the lists above. An unknown service gives null and not an
  // empty array, so a caller has to test for it before going through the modules.
  return configuration ? [...beforeConfiguration, configuration, ...afterConfiguration] : null;
}
