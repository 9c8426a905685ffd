import { beforeEach, expect, test } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";
import { Factory } from "./Factory.js";
import { install } from "./install.js";

beforeEach(() => {
  install();
  return install;
});

test("the phone's factory is chosen once, and makes a wizard for each run", () => {
  const { config } = newPractice();
  const factory = Factory.build();
  config.tsRuntimeMode = TsRuntimeMode.FullHtml;
  expect(Factory.build()).toBe(factory);
  expect(factory.getPrescriptionEditingWizard()).toBeInstanceOf(InvoiceStepAdmWizard);
  expect(factory.getPrescriptionEditingWizard()).not.toBe(factory.getPrescriptionEditingWizard());
  expect(() => factory.getSanteUiManager()).toThrow("Non implémentée");
  Factory.dangerousForceMobileFactory();
  expect(Factory.build()).not.toBe(factory);
});

test.each([
  [TsRuntimeMode.FullHtml, "version web"],
  [TsRuntimeMode.HtmlSimulationBridge, "La simulation n'est pas chargée."],
  [9, "TsRuntimeMode"],
])("a phone without the simulation has no factory for the mode %i", (mode, message) => {
  newPractice().config.tsRuntimeMode = mode;
  stubEngine({ MockFactory: undefined });
  expect(() => Factory.build()).toThrow(message);
});

test("a simulated page gets the simulation's factory", () => {
  newPractice().config.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridgeWithJavaServer;
  class MockFactory {}
  stubEngine({ MockFactory });
  expect(Factory.build()).toBeInstanceOf(MockFactory);
});
