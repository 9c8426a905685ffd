/*
 * Copies a beneficiary's address onto a patient, street first, then the locality named by
 * Address5. The locality is looked up on the server from a postal code and a town, and the user is
 * asked when the result needs a choice. The callback gets false when the request fails or the
 * handling of its result throws, and true when there was nothing to fill or no locality was
 * chosen.
 */
import { eLocalitySelectionContext } from "../../../codes/cards/eLocalitySelectionContext.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { engine, globals } from "../../../shared.js";
import type { Patient } from "../../people/patients/Patient.js";
import { Locality } from "../../places/Locality.js";
import type { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";
import { endingOnce } from "./endingOnce.js";

/** The width of the server's column. */
const addressLength = 50;

/** A patient who has a locality keeps it and the address: care may be given elsewhere than where the card says. */
export function fillAddress(
  beneficiary: VitaleBeneficiaryGeneric,
  patient: Patient,
  callback: (success: boolean) => void,
): void {
  // The id alone counts too, as the Locality object may be absent while LocalityId is set.
  const keepsAddress = patient.Locality || !Guid.isNullOrEmpty(patient.LocalityId) || patient.doNotSetLocality;
  if (!keepsAddress) fillStreet(beneficiary, patient);
  if (keepsAddress || Strings.isNullOrWhiteSpace(beneficiary.Address5)) callback(true);
  else fillLocality(beneficiary.Address5, patient, callback);
}

function fillStreet({ Address1, Address2, Address3, Address4 }: VitaleBeneficiaryGeneric, patient: Patient): void {
  // One filled line is enough to leave both alone, so that two addresses never mix.
  if (!Strings.isNullOrWhiteSpace(patient.Address1) || !Strings.isNullOrWhiteSpace(patient.Address2)) return;
  const complement = [Address2, Address4, Address1].filter(Boolean).join(" - ");
  patient.Address1 = Address3;
  // Two parts of 30 characters joined by the separator make 63, cut to 50; trim drops a space left
  // at the cut.
  patient.Address2 = complement.length > addressLength ? complement.slice(0, addressLength).trim() : complement;
}

function fillLocality(line: string, patient: Patient, callback: (success: boolean) => void): void {
  const done = engine.WaitPopupMessageStackManager.pushAndUpdateWaitPopupMessage(
    "Renseignement de la localité...",
    callback,
  );
  const url = "Locality/GetDistinctLocalitiesFromNameOrCreateIt";
  // Some cards bring the town alone, and its first word is no postal code.
  const [, _localityCp = "", town = line] = /^\s*(\S*\d\S*)\s+(.*)/.exec(line) ?? [];
  // "75001 PARIS" gives the code "75001" and the town "PARIS"; "PARIS" does not match, so the code
  // stays empty and the whole line is the town.
  const params = { _localityName: town.trim(), _localityCp };
  globals.KelmTools.Ajax.getItemResult({ url, params, dataClass: [Locality] }, (result) => {
    if (result.isSuccess()) endingOnce(done, (end) => chooseLocality(result.Data ?? [], patient, () => end(true)));
    else result.showError(() => done(false));
  });
}

/** Kilometres are invoiced, so the user confirms a locality that has some. Choosing none is no failure. */
function chooseLocality(localities: Locality[], patient: Patient, then: () => void): void {
  const [locality, other] = localities;
  // None assigns nothing, and a single one without kilometres is assigned unasked; two or more go
  // to the selector.
  if (!locality || (!other && !locality.hasKilometers())) {
    if (locality) assignLocality(patient, locality);
    then();
    return;
  }
  const { ManyLocalities, SingleLocalityWithKilometers } = eLocalitySelectionContext;
  const selector = engine.Factory.build().getShowUiManager().buildFromVitaleDataLocalitySelector();
  // The second handler covers only a rejected selection, and finally ends the filling either way.
  selector
    .select(patient.getFriendlyFullName(), localities, other ? ManyLocalities : SingleLocalityWithKilometers)
    .then(
      (chosen) => assignLocality(patient, chosen),
      () => globals.TheNotifier.warning("Aucune localité n'a été affectée"),
    )
    .finally(globals.TheRunTracker.bind(then));
}

function assignLocality(patient: Patient, locality: Locality): void {
  // The object and its copied fields change together, or the patient would mix two localities.
  patient.Locality = locality;
  patient.LocalityId = locality.Id;
  patient.LocalityName = locality.Name;
  patient.LocalityZC = locality.ZipCode;
  globals.TheNotifier.success(`La localité <strong>${escapeText(locality.getFilterValue())}</strong> a été affectée`);
}
