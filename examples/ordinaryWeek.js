/**
 * A nurse's ordinary week: a dressing and an injection each morning from Monday to Sunday, at the home of a patient who
 * lives 5 km away and has a mutual. The simulation stands in for the host, the server and the user.
 *
 * It is a plain script for the host page. `onStep` hears the name of each step; the promise gives the saved invoices.
 */
globalThis.playScenario = async (onStep) => {
  globalThis.MOCKING_MOBILE_LEVEL = "ON";
  await new Promise((ready) => DaxoEngineInit("TarvoOlvaMobile", ready));
  const { engine } = daxoModules.importFile("shared");

  KelmConfig.tsRuntimeMode = engine.TsRuntimeMode.HtmlSimulationBridge;
  const operations = MobileUiProvider.singleton.ui2engine;
  operations.initParams({
    dateNow: "2021-03-15",
    prescription: { AutomaticMauAddingAllowed: true, AutomaticMciAddingAllowed: true },
    invoicing: { AllowancePriceLocation: engine.AllowancePriceLocation.Metropolitan },
  });

  const saved = [];
  simulateServer(engine, saved);
  simulateUser(engine, onStep);
  await new Promise((done, fail) => {
    const onEndView = ({ view }) => (view === "PW_PrescriptionSaved" ? done() : fail(new Error(view)));
    WebViewBridge.showUi.mocks.push({ filter: () => true, response: onEndView });
    operations.startInvoicing(patientOf(engine));
  });
  return saved;
};

function patientOf(engine) {
  const patient = new engine.PatientBuilder().buildSvDegradedPatient(engine.Guid.newGuid());
  patient.Locality = new engine.LocalityBuilder().buildLocalityWithIk(engine.Guid.newGuid(), 10);
  patient.LocalityId = patient.Locality.Id;
  return patient;
}

/** The tariffs and tables are answered by default. */
function simulateServer({ PrescriptionSaverMocker, invoiceMockOptions }, saved) {
  const save = invoiceMockOptions.getSaveInvoicesMockOptions();
  const keepAndSave = (request) => {
    saved.push(...request.params._invoices);
    return save.response(request);
  };
  WebViewBridge.performPost.mocks.push(
    new PrescriptionSaverMocker().getPerformPostMockOptions(),
    invoiceMockOptions.getLockNextInvoiceCountMockOptions(),
    { ...save, response: keepAndSave },
    invoiceMockOptions.getAssertInvoicesExistenceMockOptions(),
  );
}

/** What the nurse enters on each screen. A screen or an alert that has no answer here stops the run. */
function simulateUser(engine, onStep) {
  const { Mockers } = engine;
  const [nurse] = engine.invoiceMockOptionsBig.getTreatmentEditingContext().hpExecutes;
  const [monday, sunday] = [new Date(2021, 2, 1), new Date(2021, 2, 7)];
  const atEight = (ngapName) => ({ ngapName, hour: new Date(1901, 0, 1, 8), counting: 1 });
  const screens = [
    Mockers.selectSecureType.build({ secureType: engine.SecureType.Paper }),
    Mockers.editPrescriptionHeader.build({
      type: engine.ePrescriptionType.Standard,
      prescriptionDate: monday,
      prescriber: new engine.PrescriberBuilder().getDefaultLiberalPrescriber(),
      isolatedCares: false,
      preventionFlag: false,
      preventionQualifier: "",
    }),
    Mockers.selectAmoDataToEdit.build(null),
    Mockers.selectAmcSupportAction.build({
      amcSupportAction: engine.AmcSupportAction.EditPrescriptionAmcSupport,
      attestationAmcOptions: {
        managementType: engine.AmcManagementType.Single,
        mutnum: "12345678",
        effectiveGuaranties: "OOOOOOOO",
        rightsPeriodOpened: true,
        rightsPeriodBegin: new Date(2021, 0, 1),
        rightsPeriodEnd: new Date(2021, 11, 31),
      },
    }),
    Mockers.editAmoSupportedCareType.build({ riskType: engine.RiskType.Disease }),
    Mockers.editThirdPayingMode.build({ amoPayingThird: true, amcPayingThird: true }),
    Mockers.editTreatment.build({
      careBeginHp: nurse,
      careBeginHpId: nurse.Id,
      careLocation: engine.CareLocationType.Domicile,
      careDurationType: engine.CareDurationType.Days,
      careDuration: 7,
      careBeginDate: monday,
      careEndDate: sunday,
      careOnPublicHoliday: true,
      treatmentIntervalOptions: [{ intervalType: engine.CareIntervalType.AllDays, intervalInDays: 1 }],
      treatmentCareOptions: [atEight("PLU"), atEight("IM")],
    }),
    // This formula pays all that the AMO leaves.
    engine.AmcPhaseUiStepMockersMockers.selectAmcFormula.build({ toSelectAmcFormulaCode: "052" }),
    Mockers.showInvoices.build(),
  ];
  WebViewBridge.jumpToUiStep.mocks = screens.map((screen) => {
    const mock = screen.getMock();
    const updateModel = (model, report) => {
      onStep(engine.InvoiceStep[screen.getStep()] ?? screen.getStep());
      mock.updateModel(model, report);
    };
    return { ...mock, updateModel };
  });
}
