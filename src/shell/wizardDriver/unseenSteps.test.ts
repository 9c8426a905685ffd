/*
 * Drives the wizard through the phone fixture and follows the alerts and views that come up. Each
 * test jumps to a view, answers it, and then compares the titles of the alerts so far with the
 * view on display. The settings and the third paying are changed directly on the objects, without
 * passing through a view.
 */
import { describe, expect, test } from "vitest";
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { eHadPsiadInvoicingMode } from "../../codes/invoices/eHadPsiadInvoicingMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { act, openPhone, prescriber } from "./phone.fixture.js";

const summary = "PW_PrescriptionSummary";

describe("the steps that a phone never shows", () => {
  test("a refused third paying is refused for the same reason at the next jump, until it is corrected", async () => {
    const phone = openPhone();
    await phone.create();
    await phone.jump("PW_EditAmoSupportedCareType");
    await phone.answer("Back");
    phone.prescription().AmcPayingThird = true;
    // The second round proves that the refusal isn't spent by being shown once: after each "Ok"
    // the summary is back, and the next jump meets the same check.
    for (const _attempt of [1, 2]) {
      await phone.jump("PW_CreateTreatment");
      await phone.press("Ok");
      expect(phone.view().view).toBe(summary);
    }
    expect(phone.titles()).toEqual(["Complémentaire non indiquée", "Complémentaire non indiquée"]);

    await phone.jump("PW_SelectAmcSupportAction");
    await phone.validate({ amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false });
    await phone.jump("PW_CreateTreatment");
    expect(phone.view().view).toBe("PW_CreateTreatment");
  });

  test.each([
    [
      "HN",
      SecureType.HorsNomenclature,
      { ngap: "HN", costQualifier: QualifierCode.NonRemboursableAMO, excessAmount: 20 },
    ],
    ["HAD", SecureType.HadSsiad, { ngap: "IM" }],
  ])("an invoicing in %s is asked for nothing that it has no screen for", async (_name, InvoicingType, care) => {
    const phone = openPhone();
    // Has to come before `startInvoicing`, so that the invoicing starts with this type already in
    // the settings.
    Object.assign(phone.config.prescriptionParams ?? {}, { InvoicingType });
    phone.operations.startInvoicing(phone.patient());
    if (InvoicingType === SecureType.HadSsiad) {
      const homeCare = { ...prescriber, IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.AllFull };
      await phone.jump("PW_EditPrescriptionHeader");
      await phone.validate({ prescriptionDate: "2021-03-01T00:00:00", prescriber: homeCare });
    }
    await phone.jump("PW_CreateTreatment");
    // Titles and view are compared together, so that a jump that fails also reports the alert that
    // stopped it.
    expect([phone.titles(), phone.view().view]).toEqual([[], "PW_CreateTreatment"]);
    const { ngap, ...values } = care;
    await phone.validate({ cares: [act(ngap, values)] });
    await phone.answer("Validate");
    expect([phone.titles(), phone.actions()]).toEqual([[], ["SavePrescription"]]);
  });
});
