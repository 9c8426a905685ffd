/*
 * Checks how a formula is chosen, kept, dropped, looked up by default and given other parameters.
 * The two pricing phases are replaced by doubles, while the loading, the trial invoice and the
 * storing are the real code. The helper select starts a choice, answers the requests it sends and
 * returns the invoices that the first phase received. Each test then looks at the support, at the
 * calls of done, or at both. The practice is made anew before each test.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { AmcFormulaParamCode } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { patientSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { AmcFormulaParam } from "../../../records/amc/formulas/AmcFormulaParam.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aNurse, aPatient } from "../../../records/people/people.fixture.js";
import { anAmoSupport } from "../../../records/prescriptions/prescriptions.fixture.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { PopupDouble } from "../../../records/settings/PopupDouble.fixture.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import type { EditFormulaParamsModel } from "../../../rules/amc/pricing/EditFormulaParamsModel.js";
import { ScreenDouble } from "../../../wizard/screens/ScreenDouble.fixture.js";
import {
  displayAMC,
  editAmcSupportFormulaParams,
  getDefaultAmcSupportFormula,
  selectAmcSupportFormula,
} from "../AmcSupportManager.js";
import type { EditAmcSupportModelBase } from "../edition/EditAmcSupportModelBase.js";

/**
 * A function, because practice is replaced before each test and its list of requests grows during
 * one.
 */
const tableRequests = () => practice.server.sent.filter(({ url }) => url.endsWith("FormulaSelectionContext"));
const tables = { Data: { amcFormulas: [{ Code: "052", Text: "CMU" }] } };
const chosen = Object.assign(new AmcFormula(), { Code: "010", Text: "Forfait", Expression: "F" });
/**
 * Made anew on each call, because storing a choice writes into the existing record.
 */
const former = () => Object.assign(new AmcSupportFormula(), { Id: "S1", TimeStampDatas: "7", FormulaCode: "020" });
/**
 * An ordinary mutual with neither an imposed formula nor the ACS refusal. The given fields come
 * last and override the defaults.
 */
const mutual = (fields: object = {}) =>
  patientSupport({ Id: "S1", mutnum: "12345678", CmuOrAmeType: CmuOrAmeType.None, ...fields }, anAmoSupport());

let practice: Practice;
const done = vi.fn();
beforeEach(() => {
  practice = newPractice();
  done.mockClear();
});

interface Outcomes {
  /**
   * When set, the first phase stops with it and the second never runs.
   */
  ruleFailure?: CdcSvRuleException;
  /** False where the user gives up. */
  formula?: AmcFormula | null | false;
  /** What the user does before she chooses. */
  meanwhile?: () => void;
}

/** The first phase hands back another instance, on which the second chooses. `withAmoPhase.test.ts` runs the real ones. */
function select(support: AmcSupportBase, { ruleFailure, formula = chosen, meanwhile }: Outcomes = {}): Invoice[] {
  // Holds the invoices as they were built, before the first phase clones them, so what the second
  // phase writes on its clone isn't seen on them.
  const trials: Invoice[] = [];
  class SchemaPhaseAmo {
    applyRules(invoices: Invoice[], callback: (...results: unknown[]) => void) {
      trials.push(...invoices);
      // Runs once the tables and the professionals are there but before a formula is chosen.
      meanwhile?.();
      const result = ruleFailure ? CdcSvRuleApplyResult.Stopped : CdcSvRuleApplyResult.Success;
      // The convention key is written on this clone only. Code that stored the result from the
      // invoice it had passed in would miss it.
      callback(0, result, ruleFailure, [first(invoices).clone()]);
    }
  }
  class PhaseAmcManager {
    selectAmcSupportFormula(invoice: Invoice, callback: (success: boolean) => void) {
      Object.assign(invoice, { SelectedConventionCompositeKey: "KEY", AmcFlowType: AmcFlowType.InFse });
      // Written on the trial's own support. The tests of failures expect the flag to be still
      // false on the edited one.
      Object.assign(invoice.AmcSupport ?? {}, { RightsPeriodForcing: true });
      first(invoice.InvoiceItems).amcFormula = formula || null;
      // Null is a success without a formula, and only false means that the user gave up.
      callback(formula !== false);
    }
  }
  stubEngine({ SchemaPhaseAmo, PhaseAmcManager });
  // Counted before the call, so that a second selection in one test answers only its own requests.
  // With the tables in memory, the professionals are the first thing it asks for.
  const requests = practice.server.sent.length;
  selectAmcSupportFormula(support, aPatient(), SecureType.SV_Degraded, done);
  // The logged hp-1 stands second, so simply taking the first holder would fail the test that
  // expects it.
  const hps = { Data: [aNurse({ Id: "hp-0" }), aNurse()] };
  // The reply with the tables brings the request for the professionals.
  for (let i = requests; i < practice.server.sent.length; i++) {
    const request = practice.server.sent[i];
    request?.reply(request.url === "Hp/GetAllHp" ? hps : tables);
  }
  return trials;
}

describe("choosing a formula", () => {
  it("prices one act of the logged professional, at a date within the rights", () => {
    // This speciality makes the act an AMK, where the others get an AMI.
    Object.assign(practice.config, { logedHpId: "hp-1", specialityCode: SpecialityCode.MasseurKine });
    const [invoice] = select(mutual(rightsOfYear(2090)));
    expect(first(tableRequests()).params._allowanceCodes).toEqual(["AMK"]);
    // The rights begin on 1 January 2090, and the act is dated on that day, not today.
    expect(invoice).toMatchObject({
      HpId: "hp-1",
      InvoiceItems: [{ AllowanceCode: "AMK", RdvDate: new Date(2090, 0, 1) }],
    });
  });

  it("tries it on an invoice that the STS can be asked about", () => {
    // The flow type that the double sets lands on the clone, so this invoice still lacks it and is
    // given it by hand.
    const invoice = first(select(mutual(rightsOfYear(2090))));
    // What the phases settle before they ask.
    Object.assign(invoice, { pmssAmount: 3864, AmcFlowType: AmcFlowType.InFse, FlowType: InvoicingFlowType.Fse_Only });
    expect(invoice.toStsGroups().G16X0).toHaveLength(1);
  });

  // The columns are the title, the support's fields, the formula chosen and the one expected. In
  // the second row the time stamp 7 of the former record stays while its code goes from 020 to
  // 010. In the third the former formula gives way to null.
  it.each<[string, object, AmcFormula | null, object | null]>([
    ["gives a support its first formula", {}, chosen, { Id: "S1", FormulaCode: "010", FormulaLabel: "Forfait" }],
    [
      "keeps the record of a former one",
      { AmcSupportFormula: former() },
      chosen,
      { TimeStampDatas: "7", FormulaCode: "010" },
    ],
    ["without one still keeps the convention", { AmcSupportFormula: former() }, null, null],
  ])("%s", (_, fields, formula, AmcSupportFormula) => {
    const support = mutual(fields);
    select(support, { formula });
    expect(support).toMatchObject({ SelectedConventionCompositeKey: "KEY", AmcSupportFormula });
    // The flow is the one that the second phase settled, and the caller hears of it once.
    expect(done.mock.calls).toEqual([[true, AmcFlowType.InFse]]);
  });

  it.each<Outcomes>([{ formula: false }, { ruleFailure: new CdcSvRuleException() }])(
    "leaves the support alone after a failure",
    (outcomes) => {
      const support = mutual();
      select(support, outcomes);
      // The failure of a rule is shown in a box, and done is called only when that is closed. A
      // user who gives up sees none.
      if (outcomes.ruleFailure) practice.host.press("Ok");
      expect(support).toMatchObject({ SelectedConventionCompositeKey: "", RightsPeriodForcing: false });
      expect(done.mock.calls).toEqual([[false, AmcFlowType.None]]);
    },
  );

  it("leaves the support alone once its form was left", () => {
    const popups = PopupDouble.install();
    // The form and the selection must get the very same observable, because the form is found by
    // the identity of its support.
    const support = toObservable(mutual({ AmcSupportFormula: former() }));
    displayAMC(support.amcSupportType, support, null, aPatient(), null, SecureType.SV_Degraded, false, vi.fn());
    // Cancelling during the first phase leaves a choice that succeeds but has no form to go to.
    // The former code 020 must survive.
    select(support, { meanwhile: () => popups.cancel() });
    expect(support).toMatchObject({ SelectedConventionCompositeKey: "", AmcSupportFormula: { FormulaCode: "020" } });
    expect(done.mock.calls).toEqual([[false, AmcFlowType.None]]);
  });

  it("is asked for again once the form names another insurer, and kept for the one that it was chosen for", () => {
    // Outside a web page the formula is neither dropped nor asked for.
    practice.config.isInHtml = true;
    const popups = PopupDouble.install();
    // Open rights keep the last question of the validation from appearing.
    const support = toObservable(mutual({ AmcSupportFormula: former(), RightsPeriodOpened: true }));
    displayAMC(support.amcSupportType, support, null, aPatient(), null, SecureType.SV_Degraded, false, vi.fn());
    // Names an insurer, validates the form, answers the search with no organisation and returns
    // the code that the support is left with.
    const validate = (mutnum: string) => {
      setPropertyValue(support, "uiMutnum", mutnum);
      const { model } = popups.getCurrentContext() ?? {};
      (model as EditAmcSupportModelBase).validateInputs(() => {});
      practice.request().reply({ Data: [] });
      return support.AmcSupportFormula?.FormulaCode;
    };
    // The insurer is named before the choice, which is remembered together with it.
    setPropertyValue(support, "uiMutnum", "87654321");
    select(support);
    // The formula 010 belongs to 87654321, so it is cleared and the question about a missing
    // formula opens.
    expect(validate("11112222")).toBeUndefined();
    // Closes that question without a choice, so the next validation starts with no formula.
    practice.host.press("Annuler");
    // The code comes back although nothing was chosen in between.
    expect(validate("87654321")).toBe("010");
  });

  it("is refused for an ACS without an insurer under the standard procedure", () => {
    // All three are needed for the refusal: this setting, an ACS and an empty insurer number.
    practice.config.invoicingParams = Object.assign(new InvoicingParameter(), {
      AcsTpiFlow: eAcsTpiFlowType.StandardSvProcedure,
    });
    select(mutual({ mutnum: "", CmuOrAmeType: CmuOrAmeType.AcsTpiA }));
    // The refusal comes before the tables are loaded, and done waits for this button.
    practice.host.press("Ok");
    expect([practice.alert().title, done.mock.calls]).toEqual([
      "Sélection de la formule impossible",
      [[false, AmcFlowType.None]],
    ]);
  });

  it("loads the tables again only for another date; a default formula takes those of any", () => {
    // The second 2090 is answered from memory, and 2091 then takes the place of 2090.
    for (const year of [2090, 2090, 2091]) select(mutual(rightsOfYear(year)));
    // Passes no date, so the tables of 2091 serve and no third request is sent.
    getDefaultAmcSupportFormula(mutual({ CmuOrAmeType: CmuOrAmeType.CmuC }), done);
    expect(tableRequests()).toHaveLength(2);
    expect(done.mock.lastCall).toMatchObject([true, { FormulaCode: "052" }]);
  });
});

it("has no default formula for an ordinary mutual, nor after a failed load", () => {
  getDefaultAmcSupportFormula(mutual(), done);
  // The first look-up ends at once, because no scheme imposes a formula on this support.
  expect(practice.server.sent).toEqual([]);
  getDefaultAmcSupportFormula(mutual({ CmuOrAmeType: CmuOrAmeType.CmuC }), done);
  practice.request().fail(500);
  // The error of the failed load must be closed before the second call of done arrives.
  practice.host.press("Ok");
  expect(done.mock.calls).toEqual(Array(2).fill([false, null]));
});

// The value is set to 80 in both cases. When the editing ends with false the stored formula must
// still give 50, which shows that the editor works on a copy.
it.each([true, false])("stores the parameters of a formula when their editing ends with %s", (isEdited) => {
  const screens = ScreenDouble.install();
  const formula = Object.assign(new AmcFormula(), {
    Code: "020",
    AmcFormulaParams: [Object.assign(new AmcFormulaParam(), { Code: AmcFormulaParamCode.TM, ValueType: "P", val: 50 })],
  }).toAmcSupportFormula();
  editAmcSupportFormulaParams(formula, done);
  const model = screens.peekModel() as EditFormulaParamsModel;
  first(model.allParams).val = 80;
  screens.answer(isEdited, model);
  expect([formula.toAmcFormula().AmcFormulaParams?.[0]?.val, done.mock.calls]).toEqual([
    isEdited ? 80 : 50,
    [[isEdited]],
  ]);
});
