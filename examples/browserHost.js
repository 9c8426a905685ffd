/**
 * The smallest host: it shows each message of the engine on the page with a reply that you may edit, and leaves the
 * server to the simulation. `npm run serve` adds it to the test page. The proposed replies lead to a saved invoice.
 */
(() => {
  const classes = () => daxoModules.importFile("shared").engine;
  const add = (parent, tag, values) => parent.appendChild(Object.assign(document.createElement(tag), values));
  const boxes = add(document.body, "div");

  /** The views to which the summary proposes to jump, before it proposes to save. */
  const tour = [
    "PW_EditPrescriptionHeader",
    "PW_SelectAmoDataToEdit",
    "PW_SelectAmcSupportAction",
    "PW_EditAmoSupportedCareType",
    "PW_CreateTreatment",
  ];
  const visited = new Set();

  /** The page's own start has neither settings nor a patient, so it could never be saved. An app starts like this. */
  function startInvoicing() {
    const { SecureType, AllowancePriceLocation, PatientBuilder, invoiceMockOptionsBig } = classes();
    const [nurse] = invoiceMockOptionsBig.getTreatmentEditingContext().hpExecutes;
    const operations = MobileUiProvider.singleton.ui2engine;
    boxes.replaceChildren();
    visited.clear();
    simulateSaves();
    operations.initParams({
      dateNow: "2021-03-15",
      prescription: { InvoicingType: SecureType.Paper, HpExecuteId: nurse.Id },
      invoicing: { AllowancePriceLocation: AllowancePriceLocation.Metropolitan },
    });
    operations.startInvoicing(new PatientBuilder().getDefaultSvDegradedPatient());
  }

  /** The simulation only answers the tariffs and tables by default. */
  function simulateSaves() {
    const { PrescriptionSaverMocker, invoiceMockOptions } = classes();
    const save = invoiceMockOptions.getSaveInvoicesMockOptions();
    const showAndSave = (request) => {
      for (const { InvoiceNumber, TotalAmount } of request.params._invoices) {
        showBox("Server", `Invoice ${InvoiceNumber} is stored: ${TotalAmount.toFixed(2)} euros`);
      }
      return save.response(request);
    };
    // The one of an earlier start holds these mocks already, and two for one request are an error.
    TheWebBridgeWrapper.mockBridge = null;
    TheWebBridgeWrapper.getMockBridge().performPost.mocks.push(
      new PrescriptionSaverMocker().getPerformPostMockOptions(),
      invoiceMockOptions.getLockNextInvoiceCountMockOptions(),
      { ...save, response: showAndSave },
      invoiceMockOptions.getAssertInvoicesExistenceMockOptions(),
      { filter: ({ url }) => url === "Prescription/DeleteItem", response: {} },
    );
  }

  const day = "2021-03-01T00:00:00";
  const validate = (changes) => (shown) => ({ action: "Validate", data: { ...shown, ...changes(classes()) } });

  /** By view, from its data. */
  const proposals = {
    PW_PrescriptionSummary() {
      const view = tour.find((name) => !visited.has(name));
      return view ? { action: "Jump", data: { view } } : { action: "Validate" };
    },
    PW_EditPrescriptionHeader: validate(({ PrescriberBuilder }) => ({
      prescriptionDate: day,
      isolatedCare: false,
      prescriber: new PrescriberBuilder().getDefaultLiberalPrescriber(),
    })),
    PW_SelectAmoDataToEdit: validate(() => ({})),
    PW_SelectAmcSupportAction: validate(({ AmcSupportAction }) => ({ amc: AmcSupportAction.IgnoreAmcSupport })),
    PW_EditAmoSupportedCareType_SpecificMaternity: validate(() => ({ maternitySpecificQuestionResponse: false })),
    PW_EditAmoSupportedCareType_SpecificAld: validate(({ EditingAldQuestionResponse }) => ({
      aldSpecificQuestionResponse: EditingAldQuestionResponse.NoAldCare,
    })),
    PW_EditAmoSupportedCareType: validate(({ EditingRiskType, EditingDiseaseSpecificity }) => ({
      editingRiskType: EditingRiskType.Disease,
      editingDiseaseSpecificity: EditingDiseaseSpecificity.Other,
    })),
    PW_EditWorkAccidentInfos: validate(() => ({
      atDate: day,
      amoCodeExists: true,
      regimeCode: "01",
      caisseCode: "349",
      centreCode: "9881",
      atNumberExists: false,
    })),
    PW_EditFreeCareInfos: validate(() => ({ smgAmount: 100 })),
    PW_CreateTreatment: validate(({ ngapMockOptionsBig }) => {
      const ngap = ngapMockOptionsBig.getNgaps().find(({ NgapName }) => NgapName === "IM");
      const care = { id: null, hour: "08:00:00", ngap, costQualifier: "", excessAmount: 0, ap: false, ald: false };
      return { careBeginDate: day, careEndDate: day, careDuration: 1, cares: [care] };
    }),
    PW_EditTreatment: validate(() => ({})),
    PW_EditTreatmentAgreement: validate(({ TreatmentCareAgreementResponse }) => ({
      sentDate: day,
      response: TreatmentCareAgreementResponse.Favorable,
    })),
    SelectBeneficiary: () => ({ success: true, index: 0 }),
    SelectBirthdayCentury: ({ correctedBirthday }) => ({ birthday: correctedBirthday }),
    SelectLocalityFromVitaleRead: ({ localities }) => ({ success: true, locality: localities[0] }),
  };

  /** Dates leave the engine as UTC and are read as local time, so each date of a reply is turned into local text. */
  function toLocalText(_name, value) {
    if (typeof value !== "string" || !/^\d{4}-\d\d-\d\dT[\d:.]+Z$/.test(value)) return value;
    // The Swedish form is that of ISO 8601.
    return new Date(value).toLocaleString("sv").replace(" ", "T");
  }

  function showBox(title, text) {
    const box = add(boxes, "fieldset");
    add(box, "legend", { textContent: title });
    add(box, "pre", { textContent: text, style: "max-height: 20em; overflow: auto" });
    return box;
  }

  function addButton(box, textContent, reply, readAnswer) {
    const onclick = () => {
      const answer = readAnswer?.();
      box.remove();
      reply(answer);
    };
    add(box, "button", { textContent, onclick });
  }

  function showAlert({ title, message, buttonsText }, reply) {
    const box = showBox(title, message);
    for (const [selectedIndex, text] of buttonsText.entries()) addButton(box, text, reply, () => ({ selectedIndex }));
  }

  /** A screen of the invoices has no proposal of its own, and is cancelled. */
  function showMessage(name, request, reply) {
    const box = showBox(request?.view ?? name, JSON.stringify(request, null, 2));
    if (!reply) return;
    visited.add(request?.view);
    const proposal = proposals[request?.view]?.(request.data) ?? { success: false };
    const value = JSON.stringify(JSON.parse(WebViewBridge.stringify(proposal), toLocalText));
    const input = add(box, "textarea", { value, cols: 100, rows: 6 });
    addButton(box, "Reply", reply, () => JSON.parse(input.value));
  }

  let invoicesBox;

  /** These steps send no message, and may come on a timer of the engine: so the host polls. */
  function lookForInvoices() {
    const step = globalThis.TheStepJumper?.getStep();
    if (![350, 400, 410, 411].includes(step) || boxes.querySelector("button")) return;
    const { totalAmount, totalAmo, totalAmc, totalPatient } = TheInvoiceStepContext;
    const totals = JSON.stringify({ totalAmount, totalAmo, totalAmc, totalPatient }, null, 2);
    invoicesBox = showBox(classes().InvoiceStep[step], totals);
    const goOn = (isValid) => isValid && InvoiceStepWizard.terminateCurrentStep({ goBack: false });
    addButton(invoicesBox, "Reply", () => TheStepJumper.validateUiInput(TheInvoiceStepContext, goOn));
    addButton(invoicesBox, "Cancel", () => InvoiceStepWizard.cancel());
  }

  globalThis.NativeHost = {
    handle(name, json, callbackId) {
      const request = JSON.parse(json);
      const reply = callbackId && ((answer) => setTimeout(() => WebViewBridge.invokeCallback(callbackId, answer)));
      invoicesBox?.remove();
      if (name === "PerformPost") reply({ status: "MOCK" });
      else if (name === "AlertOpen") showAlert(request, reply);
      else showMessage(name, request, reply);
    },
  };
  globalThis.alert = (text) => showBox("alert", text);
  document.querySelector("button").onclick = () => DaxoEngineInit("TarvoOlvaMobile", startInvoicing);
  setInterval(lookForInvoices, 200);
  setMockingMobileLevelToMock();
})();
