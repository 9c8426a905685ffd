/*
 * Checks the two AMC mockers through the same screen calls that the engine makes. Each test
 * registers one mocker with the bridge of a fresh simulation, opens the screen with a callback,
 * and compares what the callback received with the expected choice. A refusal is seen the other
 * way round: the error list holds its message and the callback's outcome is undefined.
 */
import { expect, test } from "vitest";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import { UiProvider } from "../../../wizard/screens/UiProvider.js";
import { openSimulation } from "../../bridge/simulation.fixture.js";
import type { StepMock } from "../StepMockerBaseG.js";
import { Mockers } from "./Mockers.js";

/**
 * The mocks must be set before a screen is opened, because the bridge answers from them.
 */
function openScreens(mocker: { getMock(): StepMock }) {
  const simulation = openSimulation();
  simulation.bridge.jumpToUiStep.setMocks([mocker]);
  return { ...simulation, screens: UiProvider.singleton.engine2ui };
}

// In the third row `selectFirstAmcConvention` lifts the demand for a single convention, so two are
// accepted and the first is taken. The fourth row has the same two without it and is refused.
test.each([
  [null, 3, []],
  [{ selectSingleAmcConvention: true }, 1, []],
  [{ selectSingleAmcConvention: true, selectFirstAmcConvention: true }, 2, []],
  [{ selectSingleAmcConvention: true }, 2, ["Le nombre de conventions AMC attendus est 1."]],
  [null, 0, ["Aucune convention trouvée"]],
])("with the options %j, the first of %i conventions is chosen unless %j", async (options, length, shown) => {
  const { errors, outcomeOf, screens } = openScreens(Mockers.selectAmcConvention.build(options));
  const conventions = Array.from({ length }, () => new AmcConvention());
  const chosen = await outcomeOf((done) =>
    screens.openRelevantConventionsRequired(conventions, [], (_, convention) => done(convention)),
  );
  expect(errors).toEqual(shown);
  // `toBe` compares identity: the conventions are all built alike, so equality alone couldn't tell
  // the first from the others.
  expect(chosen).toBe(shown.length ? undefined : conventions[0]);
});

test.each([
  ["052", true, 1],
  ["099", false, -1],
])("the formula %s is chosen where it is offered", async (toSelectAmcFormulaCode, success, index) => {
  const { outcomeOf, screens } = openScreens(Mockers.selectAmcFormula.build({ toSelectAmcFormulaCode }));
  // The code 052 is there twice, at 1 and 2, so the expected index 1 also shows that the first
  // match wins.
  const formulas: AmcFormula[] = ["010", "052", "052"].map((Code) => Object.assign(new AmcFormula(), { Code }));
  const answer = await outcomeOf((done) =>
    screens.openSelectAmcFormulaRequired(formulas, "", (isChosen, formula) =>
      done([isChosen, formula ? formulas.indexOf(formula) : -1]),
    ),
  );
  expect(answer).toEqual([success, index]);
});
