/**
 * The scripts of the host package, in the order in which the page loads them, each with the source
 * folders that it carries. The order is also the order in which the engine initialises itself: a
 * script may only extend classes of the scripts above it.
 */
export interface Module {
  /** Path below `Scripts/kelm/`, without its ending. */
  readonly script: string;
  /** Folders below `src/`; a folder that does not exist yet gives an empty script. */
  readonly folders: readonly string[];
}

const list = (rows: readonly (readonly [script: string, ...folders: string[]])[]): Module[] =>
  rows.map(([script, ...folders]) => ({ script, folders }));

/** What the host page loads itself, once; loading the engine again leaves these as they are. */
export const hostPageModules = list([
  ["kelm.tools", "platform", "foundation/tools"],
  ["mobile/kelm.mobile.bridge", "shell/bridge"],
  ["mobile/kelm.mobile.main", "shell/main"],
  ["mobile/kelm.mobile.testing", "shell/testing"],
]);

/** The configuration script of each service name. */
export const configurationModules: Readonly<Record<string, Module>> = {
  TarvoOlvaMobile: { script: "mobile/kelm.mobile.tarvo.config", folders: ["shell/config", "shell/configTarvo"] },
  QuinelOlvaMobile: { script: "mobile/kelm.mobile.quinel.config", folders: ["shell/config", "shell/configQuinel"] },
};

const beforeConfiguration = list([
  // The platform layer carries dates and time zones; these two keep their places in the order.
  ["platform/kelm.dates"],
  ["platform/kelm.timezones"],
  ["kelm.tools.reflection", "foundation/reflection", "foundation/building"],
  ["kelm.management", "foundation/lists", "foundation/texts", "foundation/dates", "foundation/objects"],
  ["kelm.classes", "foundation/classes"],
  ["kelm.classes.ui", "foundation/ui"],
  ["kelm.tools.type"],
  ["kelm.ajax", "foundation/ajax"],
  ["mobile/kelm.mobile.network", "shell/network"],
  ["kelm.extensions", "foundation/comparing"],
  ["kelm.exceptions", "foundation/exceptions"],
  ["kelm.enums.next", "codes/next"],
  ["kelm.widgets", "foundation/widgets"],
  ["invoicing/kelm.svenums", "codes/sv"],
  ["kelm.enums", "codes/application"],
  ["kelm.admin.enums", "codes/admin"],
  ["mobile/kelm.mobile.attachBridge", "shell/attachBridge"],
  ["medicalobjects/kelm.mo.core", "records/core"],
  ["medicalobjects/kelm.mo.speciality", "records/speciality"],
  ["medicalobjects/kelm.mo.person", "records/person"],
  ["medicalobjects/kelm.mo.publicholiday", "records/publicHoliday"],
  ["medicalobjects/kelm.mo.vitale", "records/vitale"],
  ["medicalobjects/kelm.mo.normedfile", "records/normedFile"],
  ["medicalobjects/kelm.mo.scor", "records/scor"],
  ["medicalobjects/kelm.mo.parameter", "records/parameter"],
  ["medicalobjects/kelm.mo.cdcSvTables", "records/cdcSvTables"],
  ["medicalobjects/kelm.mo.ngap", "records/ngap"],
  ["medicalobjects/kelm.mo.amo", "records/amo"],
  ["medicalobjects/kelm.mo.amc", "records/amc"],
  ["medicalobjects/kelm.mo.amosupport", "records/amoSupport"],
  ["medicalobjects/kelm.mo.treatment", "records/treatment"],
  ["medicalobjects/kelm.mo.invoice", "records/invoice"],
  ["medicalobjects/kelm.mo.flow.common", "records/flowCommon"],
  ["medicalobjects/kelm.mo.flow", "records/flow"],
  ["medicalobjects/kelm.mo.pathology", "records/pathology"],
  ["medicalobjects/kelm.mo.rdv", "records/rdv"],
  ["medicalobjects/kelm.mo.treatmentSingleAllowance", "records/treatmentSingleAllowance"],
  ["medicalobjects/kelm.mo.bdk", "records/bdk"],
  ["kelm.results", "foundation/results"],
  ["apis/kelm.api.installer", "services/apiInstaller"],
  ["apis/kelm.api.core", "services/apiCore"],
  ["apis/kelm.api.fsv", "services/apiFsv"],
  ["nelvor/kelm.api.fsv", "shell/apiFsv"],
  ["apis/kelm.api.fsv.factory", "services/apiFsvFactory"],
  ["fsvs/kelm.fsv.core", "records/fsvCore"],
  ["fsvs/kelm.fsv.sts", "records/fsvSts"],
  ["fsvs/kelm.fsv.ps", "records/fsvPs"],
  ["fsvs/kelm.fsv.vitale", "records/fsvVitale"],
  ["fsvs/kelm.fsv.facture", "records/fsvFacture"],
  ["fsvs/kelm.fsv.file", "records/fsvFile"],
  ["fsvs/kelm.fsv.tla", "records/fsvTla"],
  ["popups/kelm.popup.pagecontroller", "services/pageController"],
]);

const afterConfiguration = list([
  ["prescription/kelm.prescription.objects", "invoicing/prescriptionObjects"],
  ["Facturation/kelm.invoicing.objects", "invoicing/invoicingObjects"],
  ["prescription/kelm.prescription.helpers", "wizard/prescriptionHelpers"],
  ["treatment/kelm.treatment.helpers", "wizard/treatmentHelpers"],
  ["invoicing/kelm.invoicing.prescription", "wizard/prescriptionValidation"],
  ["invoicing/kelm.invoicing.amo", "rules/amo"],
  ["invoicing/kelm.invoicing.context", "invoicing/context"],
  ["invoicing/kelm.invoicing.amc", "rules/amc"],
  ["invoicing/kelm.invoicing.helpers", "invoicing/helpers"],
  ["invoicing/kelm.invoicing.manager", "rules/securing"],
  ["invoicing/kelm.invoicing.adriSupportChecker", "rules/adriSupportChecker"],
  ["invoicing/kelm.invoicing.vitaleReadChecker", "rules/vitaleReadChecker"],
  ["tlsi/kelm.tlsi.adr", "services/adr"],
  ["Facturation/kelm.ngap.enums", "codes/ngap"],
  ["popups/kelm.popup.model", "services/popupModel"],
  ["popups/kelm.popup.context", "services/popupContext"],
  ["popups/kelm.popup.edition.common", "services/editionCommon"],
  ["popups/kelm.popup.edition", "services/edition"],
  ["mobile/kelm.mobile.popups", "shell/popups"],
  ["managers/kelm.patient.manager", "invoicing/patientManager"],
  ["managers/kelm.hp.manager", "invoicing/hpManager"],
  ["managers/kelm.amo.manager", "invoicing/amoManager"],
  ["managers/kelm.amc.manager", "invoicing/amcManager"],
  ["Facturation/kelm.ngap", "rules/ngap"],
  ["Facturation/kelm.ngap.derogations", "rules/ngapDerogations"],
  ["invoicing/schemas/kelm.cdcsv.schema", "rules/schema"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSC1", "rules/schemaSC1"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSB_SF", "rules/schemaSB_SF"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaST", "rules/schemaST"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSP1", "rules/schemaSP1"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG", "rules/schemaSMG"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_CF99", "rules/schemaSMG_CF99"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_VF05", "rules/schemaSMG_VF05"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaSMG_VF06", "rules/schemaSMG_VF06"],
  ["invoicing/schemas/kelm.cdcsv.a1.schemaPhaseAmo", "rules/schemaPhaseAmo"],
  ["invoicing/jumpers/kelm.jump.core", "wizard/core"],
  ["invoicing/jumpers/kelm.jump.core.ctrl", "wizard/coreCtrl"],
  ["invoicing/jumpers/kelm.jump.wizard", "wizard/wizard"],
  ["invoicing/jumpers/kelm.jump.invoicing", "wizard/invoicing"],
  ["invoicing/jumpers/kelm.jump.workflow", "wizard/workflow"],
  ["invoicing/jumpers/kelm.jump.model", "wizard/model"],
  ["invoicing/jumpers/kelm.jump.selectsecuretype", "wizard/selectSecureType"],
  ["invoicing/jumpers/kelm.jump.selectpatient", "wizard/selectPatient"],
  ["invoicing/jumpers/kelm.jump.selectamo", "wizard/selectAmo"],
  ["invoicing/jumpers/kelm.jump.selectamc", "wizard/selectAmc"],
  ["invoicing/jumpers/kelm.jump.prescription", "wizard/prescription"],
  ["invoicing/jumpers/kelm.jump.allowance", "wizard/allowance"],
  ["mobile/kelm.mobile.prescriptionwizard", "shell/prescriptionWizard"],
  ["invoicing/kelm.invoicing.ui", "wizard/ui"],
  ["mobile/kelm.mobile.interop", "shell/interop"],
  ["lists/kelm.list.context", "services/listContext"],
  ["nelvor/kelm.daxowrapper", "shell/daxoWrapper"],
  ["factory/kelm.factory", "shell/factory"],
  ["mobile/kelm.mobile.factory", "shell/mobileFactory"],
  ["managers/kelm.ui.manager", "invoicing/uiManager"],
  ["mobile/kelm.mobile.uimanager", "shell/uiManager"],
]);

/** Loaded after the engine at the mocking levels that simulate the host or the server. */
export const simulationModules = list([
  ["mock/kelm.mock.prescriptionwizard", "simulation/prescriptionWizard"],
  ["mock/kelm.mock.amcPhaseUiStepMockers", "simulation/amcPhaseUiStepMockers"],
  ["mock/kelm.mock.amoMockOptions", "simulation/amoMockOptions"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getAmcNormedTablesManagerMockOptions", "simulation/amcNormedTables"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getAmoRateGettingContextMockOptions", "simulation/amoRateGettingContext"],
  ["mock/kelm.mock.invoiceMockOptionsBig.getTreatmentEditingContextMockOptions", "simulation/treatmentEditingContext"],
  ["mock/kelm.mock.invoiceMockOptions", "simulation/invoiceMockOptions"],
  ["mock/kelm.mock.localityMockOptions", "simulation/localityMockOptions"],
  ["mock/kelm.mock.ngapMockOptionsBig.getNgapsMockOptions", "simulation/ngaps"],
  ["mock/kelm.mock.ngapMockOptions", "simulation/ngapMockOptions"],
  ["mock/kelm.mock.patientMockOptions", "simulation/patientMockOptions"],
  [
    "mock/kelm.mock.publicHolidayMockOptionsBig.getActivatedPublicHolidayDatesMockOptions",
    "simulation/publicHolidayDates",
  ],
  ["mock/kelm.mock.publicHolidayMockOptions", "simulation/publicHolidayMockOptions"],
  ["mock/kelm.mock.parameterMockOptions", "simulation/parameterMockOptions"],
  ["mock/kelm.mock.statsMockOptions", "simulation/statsMockOptions"],
  ["mock/kelm.mock.fsvMockOptions", "simulation/fsvMockOptions"],
  ["mock/kelm.mock.helper.amcFormulas", "simulation/amcFormulas"],
  ["mock/kelm.mock.helper.WorkAccidentSvTables", "simulation/workAccidentSvTables"],
  ["mock/kelm.mock.helper", "simulation/helper"],
  ["mock/kelm.mock.factory", "simulation/factory"],
  ["mock/kelm.mock.bridge.mobileMocker", "simulation/mobileMocker"],
  ["mock/kelm.mock.bridge.javaServerMocker", "simulation/javaServerMocker"],
  ["mock/kelm.mock.bridge", "simulation/bridge"],
]);

/**
 * The engine's scripts for a service name. An unknown service has no configuration script: the
 * engine can't run without one, so there is nothing to load.
 */
export function engineModules(serviceName: string): readonly Module[] | null {
  const configuration = Object.hasOwn(configurationModules, serviceName)
    ? configurationModules[serviceName]
    : undefined;
  return configuration ? [...beforeConfiguration, configuration, ...afterConfiguration] : null;
}
