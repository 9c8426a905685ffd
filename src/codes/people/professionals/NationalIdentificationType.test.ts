import { expect, test } from "vitest";
import { NationalIdentificationType, NationalIdentificationTypeHelper } from "./NationalIdentificationType.js";

const { ADELI, CabinetADELIAndEmployNumber, DRASS, SIRENAndEmploy, SIRETAndEmploy, RPPSAndEmploy, RPPS } =
  NationalIdentificationType;

test.each([
  [ADELI, "", "Veuillez saisir le numéro 0 - ADELI du professionnel."],
  [ADELI, "75600123", "Le n° 0 - ADELI est incomplet."],
  [ADELI, "000000000", "Le n° 0 - ADELI est incorrect."],
  [ADELI, "756001236", null],
  [RPPS, "1000123456", "Le n° 8 - RPPS est incomplet."],
  [RPPS, "10001234569", "Le n° 8 - RPPS est incorrect."],
  [RPPS, "10001234565", null],
  [DRASS, "A sample 11", null],
  [CabinetADELIAndEmployNumber, "7A6001236/1", null],
  [CabinetADELIAndEmployNumber, "AA6001236/1", "Le n° 1 - ADELI + N° d'employé est incorrect."],
  [SIRENAndEmploy, "123456789/", "Le n° 4 - SIREN + N° d'employé est incorrect."],
  [SIRENAndEmploy, "123456789/A", null],
  [SIRETAndEmploy, "123456789/A", "Le n° 5 - SIRET + N° d'employé est incorrect."],
  [RPPSAndEmploy, "10001234565/12", null],
])("a number of type %i, %j: %j", (type, number, problem) => {
  expect(NationalIdentificationTypeHelper.validate(type, number)).toBe(problem);
});
