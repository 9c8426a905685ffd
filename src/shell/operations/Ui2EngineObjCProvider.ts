import { WithOperations } from "../../foundation/model/WithOperations.js";
import { Ui2EngineProviderBase } from "../../wizard/screens/Ui2EngineProviderBase.js";
import * as coverages from "./coverages.js";
import * as invoiceScreens from "./invoiceScreens.js";
import * as majorations from "./majorations.js";
import * as parameters from "./parameters.js";
import * as cards from "./vitale/cards.js";
import * as wizardStarts from "./wizardStarts.js";

/**
 * What the host evaluates on the engine. Its arguments are plain data, and results go to its callbacks. An error
 * reaches the host's evaluation, and the callback isn't called then.
 */
export class Ui2EngineObjCProvider extends WithOperations(
  Ui2EngineProviderBase,
  parameters,
  wizardStarts,
  invoiceScreens,
  cards,
  coverages,
  majorations,
) {}
