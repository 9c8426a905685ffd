/*
 * Drives the invoicing wizard through one complete entry with simulated user input, and records
 * what passes over the bridge. It builds a mocker for each wizard step, resets the server and view
 * mocks, wraps the bridge's callHandler() and then starts the wizard. The returned arrays fill up
 * as the run goes on, so a caller has to let the pending timers run before reading them. The
 * imports are types and vanish at run time; values have to come from the engine argument.
 */
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { StepMock } from "../user/StepMockerBaseG.js";
import type { MobileMockBridge } from "./MobileMockBridge.js";

export interface ScenarioOptions {
  act?: string;
  forcingCoefficient?: number;
  /** Gives the patient a locality. */
  kilometers?: number;
  /** In place of paper, by the second nurse. A degraded invoice is secured later. */
  desiredSecureType?: SecureType;
  /** These replace the usual mocker of their step, if there is one. */
  steps?: { getStep(): unknown; getMock(): StepMock }[];
}

/**
 * Enters and invoices an act at home at 08:00, from 1 to 3 March 2021, with the AMO's third paying. It uses nothing
 * but its arguments, so that a browser test can send its text to a page.
 */
export function startScenario({ engine, globals }: typeof import("../../shared.js"), options: ScenarioOptions = {}) {
  const { Mockers, invoiceMockOptions } = engine;
  const { Paper, SV_Degraded } = engine.SecureType;
  const { act = "IM", forcingCoefficient, kilometers, desiredSecureType, steps = [] } = options;
  // The wrapped handler below pushes into these same arrays, so they must not be replaced by new
  // ones during a run.
  const run = { steps: [] as unknown[], requests: [] as string[], saved: [] as Invoice[], views: [] as string[] };
  const bridge = globals.WebViewBridge as MobileMockBridge;
  const nurse = engine.invoiceMockOptionsBig.getTreatmentEditingContext().hpExecutes[desiredSecureType ? 1 : 0];

  const patient = Mockers.selectPatient.forDegraded.build({
    lastName: "MOREAU",
    firstName: "LOUIS",
    socialSecurityNumber: "150013417200170",
    birthday: new Date(1950, 0, 1),
    birthRank: 1,
    beneficiaryType: engine.BeneficiaryType.Assure,
    amoCode: "013499881",
    amoRightDocumentType: engine.AmoRightsDocumentType.SocialInsuranceCard,
    amoCoverageText: engine.AmoCoverageText.NoExemption,
  });
  // Kept bound to its object before the replacement, which still calls it: without this the
  // override would call itself for ever.
  const selectPatient = patient.updateModel.bind(patient);
  patient.updateModel = (model, report) =>
    selectPatient(model, (failure) => {
      // Zero kilometres count as none, and the patient then gets no locality.
      const Locality =
        kilometers && new engine.LocalityBuilder().buildLocalityWithIk(engine.Guid.newGuid(), kilometers);
      // The locality is attached after the original update has run and before report() lets the
      // wizard go on, so that later steps find it on the selected patient.
      if (Locality) Object.assign(model.getSelectedPatient() ?? {}, { Locality, LocalityId: Locality.Id });
      report(failure);
    });

  const usual = [
    patient,
    Mockers.selectSecureType.build({ secureType: desiredSecureType ?? Paper }),
    Mockers.editPrescriptionHeader.build({
      type: engine.ePrescriptionType.Standard,
      prescriptionDate: new Date(2021, 2, 1),
      prescriber: new engine.PrescriberBuilder().getDefaultLiberalPrescriber(),
      isolatedCares: false,
      preventionFlag: false,
      preventionQualifier: "",
    }),
    Mockers.selectAmoDataToEdit.build(null),
    Mockers.selectAmcSupportAction.build({ amcSupportAction: engine.AmcSupportAction.IgnoreAmcSupport }),
    Mockers.editAmoSupportedCareType.build({
      riskType: engine.RiskType.Disease,
      maternityRelatedResponse: false,
      aldRelatedResponse: engine.EditingAldQuestionResponse.NoAldCare,
    }),
    Mockers.editThirdPayingMode.build({ amoPayingThird: true, amcPayingThird: false }),
    Mockers.editTreatment.build({
      careBeginHp: nurse,
      careBeginHpId: () => nurse?.Id ?? null,
      careLocation: engine.CareLocationType.Domicile,
      careDurationType: engine.CareDurationType.Days,
      careDuration: 3,
      careBeginDate: new Date(2021, 2, 1),
      careEndDate: new Date(2021, 2, 3),
      treatmentIntervalOptions: [{ intervalType: engine.CareIntervalType.AllDays, intervalInDays: 1 }],
      treatmentCareOptions: [{ ngapName: act, forcingCoefficient, hour: new Date(1901, 0, 1, 8), counting: 1 }],
    }),
    Mockers.showInvoices.build(),
  ];
  // Steps are compared by identity. A mocker given for a step that is not in the usual list is
  // simply added.
  const replaced = steps.map((mocker) => mocker.getStep());
  bridge.jumpToUiStep.setMocks([...usual.filter((mocker) => !replaced.includes(mocker.getStep())), ...steps]);

  const saver = new engine.PrescriptionSaverMocker({ desiredSecureType });
  // The defaults are appended, so the list is emptied first. Without that, a second run on the
  // same bridge would find two mocks for one request.
  bridge.performPost.clearMocks();
  bridge.performPost.setDefaultMocks();
  bridge.performPost.mocks.push(
    saver.getPerformPostMockOptions(),
    invoiceMockOptions.getLockNextInvoiceCountMockOptions(),
    invoiceMockOptions.getSaveInvoicesMockOptions(),
    invoiceMockOptions.getAssertInvoicesExistenceMockOptions(),
  );
  // One entry accepts every view, and takes the place of the earlier ones because two matches
  // would be refused. The reply is the new length of run.views, so 1 for the first view.
  bridge.showUi.mocks = [{ filter: () => true, response: ({ view }: { view: string }) => run.views.push(view) }];

  interface Message {
    step?: unknown;
    url?: string;
    action?: string;
    params?: { _invoices?: Invoice[]; _invoicingPrescriptionSummaryInfo?: { delayedDegradedSecureType?: boolean } };
  }
  // Set on the instance, and forwarded to the prototype's method rather than to the previous
  // value. A second run on the same bridge therefore replaces the first one's recorder instead of
  // wrapping it, and the first run's arrays stop growing.
  bridge.callHandler = (name, request, callback) => {
    const { step, url, action, params } = request as Message;
    if (name === "JumpToUiStep") run.steps.push(step);
    if (name === "PerformPost" || name === "JavaServer") run.requests.push(url ?? action ?? "");
    // Whatever the handler, a request with _invoices counts as saving. The entries are the
    // sender's own objects, not copies, so a later change to an invoice shows here too.
    run.saved.push(...(params?._invoices ?? []));
    const query = params?._invoicingPrescriptionSummaryInfo;
    // Has to be set before the request is forwarded, since the mock that answers reads this same
    // object.
    if (query && desiredSecureType === SV_Degraded) query.delayedDegradedSecureType = true;
    engine.MobileMockBridge.prototype.callHandler.call(bridge, name, request, callback as never);
  };

  engine.Factory.build().getPrescriptionEditingWizard().startFacturation();
  return run;
}
