import { vi } from "vitest";
import { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import { eAccountancyTaxReturnReportType } from "../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import type { ValidateCallback } from "../../services/popups/inputsValidation.js";
import type { AccountancyProxies, AccountancyServices, CurrentFiscalYear } from "./pageServices.js";

/** The identity of a record that the server knows. */
export const stored = { Id: "R1", TimeStampDatas: "v1" };

class ElementDouble {
  required = false;
  hidden = false;
  addEventListener = vi.fn();
}

/** An accountancy page in the fiscal year 2021. It has every element that is asked for, and no service yet. */
export function openAccountancyPage() {
  const practice = newPractice();
  const fiscalYear: CurrentFiscalYear = {
    accountancyId: "A1",
    accountancyType: eAccountancyType.Liberal,
    taxReturnReportType: eAccountancyTaxReturnReportType.Report2035,
    beginDate: new Date(2021, 0, 1),
    endDate: new Date(2021, 11, 31),
  };
  practice.config.fiscalYear = fiscalYear;

  const elements = new Map<string, ElementDouble>();
  const element = (id: string) => {
    const found = elements.get(id) ?? new ElementDouble();
    elements.set(id, found);
    return found;
  };
  vi.stubGlobal("document", { querySelectorAll: (selector: string) => [element(selector.slice(1))] });

  const proxy: Partial<AccountancyProxies> = {};
  const services: Partial<AccountancyServices> = {};
  vi.stubGlobal("kelm", { proxy, accountancy: services });
  const notifier = { success: vi.fn(), error: vi.fn() };
  vi.stubGlobal("TheNotifier", notifier);

  const requiredInputs = () => [...elements].flatMap(([id, { required }]) => (required ? [id] : []));
  return { ...practice, fiscalYear, proxy, services, notifier, element, requiredInputs };
}

export type AccountancyPage = ReturnType<typeof openAccountancyPage>;

/** Every result so far and to come: "valid", "refused" without a box, or the field, the title and the message. */
export function resultsOf(editor: { validateInputs(callback: ValidateCallback): void }): string[] {
  const results: string[] = [];
  editor.validateInputs(({ success, invalidModelProperty, invalidMsgBoxInfo: box }) => {
    if (box) results.push(`${invalidModelProperty} | ${box.title} | ${box.message}`);
    else results.push(success ? "valid" : "refused");
  });
  return results;
}
