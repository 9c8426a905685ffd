/** What is done with a complementary beyond its own data: finding its insurer, merging, editing and saving it. */
export { selectAmcSupportFormula } from "./formulas/formulaSelection.js";
export { editAmcSupportFormulaParams, getDefaultAmcSupportFormula } from "./formulas/storedFormula.js";
export { buidDisplayAmcPopupContext, displayAMC } from "./supports/editPopup.js";
export { fillAmcSupportWithAmc, getConventionedAmcs } from "./supports/organisations.js";
export {
  askToRemoveAmcSupport,
  getPatientAmcSupportForEdition,
  getVitaleCardAmcSupportForEdition,
  saveOnPatient,
  updatePatientAfterSave,
} from "./supports/patientFile.js";
export { buildAmcSupportFromVitaleADRi, buildMergedAmcSupport, getAmcSupportType } from "./supports/vitaleSupports.js";
