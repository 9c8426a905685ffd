import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { EditingAldQuestionResponse } from "../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../codes/amo/EditingDiseaseSpecificity.js";
import { RiskType } from "../../codes/amo/RiskType.js";
import { globals } from "../../shared.js";
import { Mockers } from "../user/Mockers.js";
import { MobileMockBridge } from "./MobileMockBridge.js";

/** At the level "MOCK" the host keeps its bridge: the simulation is only made when it declines a request. */
export function install(): void {
  if (globals.MOCKING_MOBILE_LEVEL === "ON") {
    globals.WebViewBridge = new MobileMockBridge(true);
    globals.TheInputManager = {};
    globals.ThePromptManager = {};
  } else if (globals.MOCKING_MOBILE_LEVEL === "ON_WHIT_NATIVE_PERFORM_POST") {
    const bridge = new MobileMockBridge(false);
    bridge.jumpToUiStep.setMocks(presetSteps());
    globals.WebViewBridge = bridge;
  }
}

/** An ordinary disease with the AMO's third paying. A whole run also needs a secure type and a treatment. */
const presetSteps = () => [
  Mockers.selectPatient.degraded.build({}),
  Mockers.selectAmoDataToEdit.build(null),
  Mockers.selectAmcSupportAction.build({ amcSupportAction: AmcSupportAction.IgnoreAmcSupport }),
  Mockers.editPrescriptionHeader.empty,
  Mockers.editAmoSupportedCareType.build({
    riskType: RiskType.Disease,
    maternityRelatedResponse: false,
    aldRelatedResponse: EditingAldQuestionResponse.NoAldCare,
    diseaseSpecificity: EditingDiseaseSpecificity.Other,
    workAccidentContext: () => null,
  }),
  Mockers.editThirdPayingMode.build({ amoPayingThird: true, amcPayingThird: false }),
];
