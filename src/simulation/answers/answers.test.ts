/*
 * Checks the simulation's canned answers by running the application's own code against them. Where
 * a bridge is needed, openSimulation gives one whose performPost and alertOpen lists take further
 * mocks, and outcomeOf turns a function with a callback into an awaited result. A failed call
 * shows as undefined together with a message in errors. Other tests call the mock helpers
 * directly.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { PublicHolidayType } from "../../codes/planning/PublicHolidayType.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import { getOrCreateAmoByAmoCodes } from "../../invoicing/amo/AmoSupportManager.js";
import { savePatient } from "../../invoicing/patients/saving.js";
import { IncreaseManager } from "../../invoicing/referenceData/IncreaseManager.js";
import { Amo } from "../../records/amo/Amo.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { CndaParameter } from "../../records/settings/CndaParameter.js";
import { GalssParameter } from "../../records/settings/machine/GalssParameter.js";
import { chosenCard } from "../../records/vitale/vitale.fixture.js";
import { DoctorPrescriberRequiredForNgapChecker } from "../../rules/ngap/checks/DoctorPrescriberRequiredForNgapChecker.js";
import { buildIncompatibilityWithOtherNgapMessageBoxInfo } from "../../rules/ngap/checks/incompatibilityMessages.js";
import { NursePrescriberRequiredForNgapChecker } from "../../rules/ngap/checks/NursePrescriberRequiredForNgapChecker.js";
import { openSimulation } from "../bridge/simulation.fixture.js";
import * as invoiceMockOptions from "./invoiceMockOptions.js";
import { getMockLocality } from "./localityMockOptions.js";
import { getGalssParameterMockOptions, getSaveCndaParameterMockOptions } from "./parameterMockOptions.js";
import { getPatientSaveItemMockOptions } from "./patientMockOptions.js";
import { assertDatas, getDatasFor } from "./publicHolidayMockOptionsBig.js";

test("all options share one counter of invoice numbers, which starts again after 999999", () => {
  // Builds new options at every call, so a number that carries over must be kept outside them. The
  // answer is the counter as it stood before the reservation.
  const reserve = (_count: number) =>
    (
      invoiceMockOptions.getLockNextInvoiceCountMockOptions().response({ url: "", params: { _count } }) as {
        Data: number;
      }
    ).Data;
  // Reserving 0 reads the counter without moving it. The difference then brings it to 999991,
  // whatever was reserved before.
  reserve(999_991 - reserve(0));
  // 999991 plus 12 is 1000003, which is 4 past 999999, so the next answer is 4. Reserving 0 leaves
  // it at 4, and reserving 2 moves it to 6.
  expect([12, 0, 2, 1].map(reserve)).toEqual([999_991, 4, 4, 6]);
});

test("the last locality is remembered", () => {
  const idOf = (_localityName: string) => getMockLocality({ _localityName, _localityCp: "34000" }).Id;
  const first = idOf("MONTPELLIER");
  // The same name and postcode must give the same identifier again, as a caller may ask twice for
  // one locality.
  expect(idOf("MONTPELLIER")).toBe(first);
  expect(idOf("LATTES")).not.toBe(first);
});

test("funds come in the order of their codes, and a short code gets no answer", async () => {
  const { errors, outcomeOf } = openSimulation();
  const codesOf = (codes: string[]) =>
    outcomeOf((done) => getOrCreateAmoByAmoCodes(codes, (_, funds) => done(funds?.map((amo) => amo.getAmoCode()))));
  // The codes are deliberately not in ascending order, so an answer that sorted them would fail.
  expect(await codesOf(["023410000", "013499881"])).toEqual(["023410000", "013499881"]);
  // Eight digits instead of nine: the callback brings no funds and the reason goes to errors.
  expect(await codesOf(["01349988"])).toBeUndefined();
  expect(errors).toEqual([expect.stringContaining("9 chiffres")]);
});

test.each([
  ["OK", "FLUX CNDA 01 349 9881"],
  ["KO", undefined],
])(
  "a new patient is saved with identifiers, unchanged dates and a whole card (reference data %s)",
  async (status, name) => {
    const { bridge, outcomeOf, acceptAlerts } = openSimulation();
    acceptAlerts();
    // This must come before the push below: only the reference data fail in the "KO" row, while
    // the patient can still be saved.
    for (const mock of bridge.performPost.mocks) mock.status = status;
    bridge.performPost.mocks.push(getPatientSaveItemMockOptions());
    const support = Object.assign(new AmoSupport(), { Amo: new Amo("013499881") });
    // The reading date has a time of 9:30, so a loss of the hours on the way would be noticed as
    // well as a shifted day.
    const dates = { DeathDate: new Date(2020, 4, 1), VitaleReadDate: new Date(2020, 3, 1, 9, 30) };
    const patient = Object.assign(new Patient(), { AmoSupport: support }, dates);
    patient.setVitale(chosenCard());
    const result = await outcomeOf<SaveResult<Patient>>((done) => savePatient(patient, null, done));
    expect(result?.isSuccess()).toBe(true);
    expect(result?.Item).toMatchObject({ Id: expect.any(String), AmoSupportId: support.Id, ...dates });
    // The card is taken from the list when the saved patient has one, and from getVitale
    // otherwise.
    const [card] = result?.Item?.Vitales ?? [result?.Item?.getVitale()];
    expect([card?.VitaleBeneficiary?.FirstName, card?.VitaleBeneficiaries?.[0]?.FirstName]).toEqual(["MARIE", "MARIE"]);
    // Read from the fund that was passed in: the reference data fill its name in place, and when
    // they fail it stays undefined without stopping the save.
    expect(support.Amo.Name).toBe(name);
  },
);

test("the settings of the simulated workstation load and save", async () => {
  const { bridge, outcomeOf } = openSimulation();
  bridge.performPost.mocks.push(getGalssParameterMockOptions(), getSaveCndaParameterMockOptions());
  const galss = new GalssParameter();
  // init hands null to its callback when it succeeds, unlike the save below, which hands over
  // true.
  expect(await outcomeOf((done) => galss.init(done))).toBeNull();
  expect([galss.MachineName, galss.UseSsvLireConfig, galss.getAvailableRessources()]).toEqual([
    "POSTE-SIMULE",
    true,
    [{ readerResourceName: "log_SV", cpsResourceName: "CPS" }],
  ]);
  const cnda = Object.assign(new CndaParameter(), { PrescriptionDate: new Date(2020, 4, 1) });
  expect(await outcomeOf((done) => CndaParameter.save(cnda, done))).toBe(true);
  // The save writes the new identifier onto the object it was given, and leaves the date as it
  // was.
  expect([cnda.Id, cnda.PrescriptionDate]).toEqual([expect.any(String), new Date(2020, 4, 1)]);
});

test("the holidays of 2012 to 2020 reach the engine as days, and later years are refused", async () => {
  const { errors, outcomeOf } = openSimulation();
  // The manager is given this array and fills it in place, so the test can look at the days it has
  // loaded.
  const days: Date[] = [];
  const load = (year: number) =>
    outcomeOf((done) => new IncreaseManager(Date, days, []).loadForYear(new Date(year, 5), done));
  expect(await load(2016)).toBe(true);
  expect(days).toHaveLength(13);
  // 8 May stands before 5 May: the days don't come in calendar order, and nothing may rely on it.
  expect(days.slice(4, 6)).toEqual([new Date(2016, 4, 8), new Date(2016, 4, 5)]);
  expect(await load(2021)).toBeUndefined();
  expect(errors).toEqual([expect.stringContaining("pour l'année 2021 n'est pas l'implémentée")]);
});

test("a list of holidays must be complete and of its year, west of Greenwich too", () => {
  // Set before any date is made. West of Greenwich, midnight UTC of 1 January 2016 is still 31
  // December 2015, so a holiday built in UTC would fall in the wrong year.
  vi.stubEnv("TZ", "America/Guadeloupe");
  // Registered at once, so that the time zone is restored even if an assertion fails.
  onTestFinished(() => void vi.unstubAllEnvs());
  const holidays = getDatasFor(2016);
  assertDatas(holidays, 2016, "U");
  const incomplete = holidays.filter(({ Type }) => Type !== PublicHolidayType.LundiPentecote);
  expect(() => assertDatas(incomplete, 2016, "U")).toThrow("à « U » pour l'année 2016:\nLundi de Pentecôte");
  // Checked against 2015, the days of 2016 are foreign ones, and the message lists them by date.
  expect(() => assertDatas(holidays, 2015, "U")).toThrow("de l'année 2015 :\n01/01/2016, 25/03/2016, ");
});

test.each([
  ["PINJ19", invoiceMockOptions.getNursePrescriberRequiredAlertOpenMockOptions, NursePrescriberRequiredForNgapChecker],
  ["INJ19", invoiceMockOptions.getDoctorPrescriberRequiredAlertOpenMockOptions, DoctorPrescriberRequiredForNgapChecker],
])("the warning that another prescriber is required for %s is answered", async (ngapName, getMockOptions, Checker) => {
  const { bridge, settle } = openSimulation();
  const onAnswered = vi.fn();
  bridge.alertOpen.mocks.push(getMockOptions({ ok: vi.fn(), equal: vi.fn() }, onAnswered, ngapName));
  // The text comes from the real checker. If its wording and the one the mock expects drift apart,
  // the alert isn't recognised and onAnswered isn't called.
  showAndCallback(new Checker([ngapName]).buildPrescriberIncompatibilityMessageBoxInfo(ngapName));
  await settle();
  expect(onAnswered).toHaveBeenCalledOnce();
});

test("an NGAP warning is known by its title and its text, whatever follows it, and is reported", async () => {
  const { bridge, settle } = openSimulation();
  const [assert, onAnswered] = [{ ok: vi.fn(), equal: vi.fn() }, vi.fn()];
  const times = [new Date(2021, 2, 1, 8)];
  const mock = invoiceMockOptions.getIncompatibilityWithOtherNgapAlertOpenMockOptions(assert, onAnswered, "TLS", times);
  bridge.alertOpen.mocks.push(mock);
  const { message, title } = buildIncompatibilityWithOtherNgapMessageBoxInfo("TLS", times);
  // Title and message must both match: one right half is not enough.
  expect(mock.filter({ title: "Autre", message, buttonsText: [] })).toBe(false);
  expect(mock.filter({ title, message: "Autre", buttonsText: [] })).toBe(false);
  // Text added after the known message must not prevent the match.
  showAndCallback(`${message}<br/><b>Suite</b>`, title);
  await settle();
  expect(onAnswered).toHaveBeenCalledOnce();
  // The report turns the line break tag into a real one and keeps the bold tags. The s flag lets
  // the dots of the pattern run across lines.
  expect(assert.ok).toHaveBeenCalledExactlyOnceWith(
    true,
    expect.stringMatching(
      /^Message : Acte TLS incompatible .* - L'acte TLS ne peut pas .*\n<b>Suite<\/b> => Réponse : Ok$/s,
    ),
  );
});
