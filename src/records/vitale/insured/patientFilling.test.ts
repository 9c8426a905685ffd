/*
 * Checks what `fillPatient` writes into a patient from a card or a rights-service answer, and how
 * it ends when something fails. `setUp` installs doubles for server, host and engine; its `fill`
 * starts the work and then serves the funds, insurers and tables until nothing it can answer is
 * left. A locality request therefore stays open for the test to answer or fail. `expectEnd` closes
 * most cases by checking the callback and the wait popup. Later groups fill a patient who already
 * has a support, to see what a new reading keeps.
 */
import { describe, expect, it, vi } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eLocalitySelectionContext } from "../../../codes/cards/eLocalitySelectionContext.js";
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { KindType } from "../../../codes/people/patients/KindType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { last } from "../../../foundation/lists/elements.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import { engine, globals } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { AmcSupportFormula } from "../../amc/formulas/AmcSupportFormula.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import type { VitaleAmcSupport } from "../../amc/support/VitaleAmcSupport.js";
import { Amo } from "../../amo/Amo.js";
import { AmoSupport } from "../../amo/support/AmoSupport.js";
import { Patient } from "../../people/patients/Patient.js";
import type { LocalitySelector } from "../patientFile/LocalitySelector.js";
import { adriAnswer, chosenCard, day, mutualGroup, setToday } from "../vitale.fixture.js";
import type { VitaleGeneric } from "./VitaleGeneric.js";

const localityUrl = "Locality/GetDistinctLocalitiesFromNameOrCreateIt";
const paris = { Id: "L1", Name: "PARIS", ZipCode: "75011" };
/**
 * Makes a new fund at each call, so no two patients share one. Its code is that of the default
 * card, so a patient who already has this fund needs no fund request.
 */
const fund = () => Object.assign(new Amo("017510001"), { Id: "A1", Name: "CPAM", TimeStampDatas: "1" });

/** The tables, and the server about funds and insurers, answer only when `answer` is called. */
function setUp({ hasFund = true, hasTables = true, hasAmcs = true } = {}) {
  // Fixes the day on which coverages and rights are judged; the periods further down are laid
  // around it.
  setToday("2024-06-15");
  const [server, host] = [ServerDouble.install(), HostDouble.install()];
  const waiting: (() => void)[] = [];
  const tables = { getCoverageTextFromCoverageCode: (code: number) => `coverage ${code}` };
  const failure = { Status: ResultStatus.Error };
  const replies: Record<string, object> = {
    "Amo/GetOrCreateItems": hasFund ? { Item: [{ ...fund() }] } : failure,
    "Amc/GetConventionedAmcs": hasAmcs ? { Data: [] } : failure,
  };
  /** The requests that `answer` has answered and taken off `server.sent`. */
  const answered: typeof server.sent = [];
  const select = vi.fn<LocalitySelector["select"]>();
  stubEngine({
    AmoRateGettingContext: {
      // Queues the reply instead of giving it at once, so the code under test really has to wait.
      // `hasTables` is the success flag that it receives.
      waitOnSingletonLoading: (reply: (...results: unknown[]) => void) => waiting.push(() => reply(hasTables, tables)),
    },
    Factory: {
      // Builds just the chain of calls that leads to the locality selector, whose `select` each
      // test can program.
      build: () => ({ getShowUiManager: () => ({ buildFromVitaleDataLocalitySelector: () => ({ select }) }) }),
    },
  });
  const answer = () => {
    // A reply may set off the next request or wait, hence the loop. It stops when the newest
    // request has no prepared reply and no wait is queued, which is how a locality request remains
    // in `server.sent`.
    for (;;) {
      const reply = replies[server.sent.at(-1)?.url ?? ""];
      if (reply) {
        // The request is removed before it is answered: its reply may send another one at once,
        // and `splice(-1)` would then take that one away.
        answered.push(...server.sent.splice(-1));
        last(answered).reply(reply);
      } else if (waiting.length) waiting.shift()?.();
      else return;
    }
  };
  // New for each `setUp`, so a test that fills twice checks the end of its second filling alone.
  const callback = vi.fn();
  const fill = (vitale: VitaleGeneric, patient = new Patient(), updateNames = true) => {
    vitale.fillPatient(patient, updateNames, callback);
    answer();
    return patient;
  };
  // Expects exactly one call with exactly one argument; a callback called twice fails here too.
  // The popup has to be closed after a failure as well.
  const expectEnd = (success: boolean) => {
    expect(callback.mock.calls).toEqual([[success]]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  };
  // Answers the newest request, so the filling must already have reached its locality request.
  const replyLocalities = (Data: object[]) => last(server.sent).reply({ Status: ResultStatus.Success, Data });
  return {
    server,
    host,
    answered,
    select,
    answer,
    callback,
    fill,
    expectEnd,
    replyLocalities,
  };
}

/** Has a locality, so that none is asked for. */
const settled = (fields: Partial<Patient> = {}) => Object.assign(new Patient(), { LocalityId: "L0" }, fields);

describe("filling a patient", () => {
  it("gives a new patient the card's fund, identity and address", () => {
    const { server, answered, fill, expectEnd, replyLocalities } = setUp();
    // P04 and P05 share one address line, with P05 in front of P04.
    const patient = fill(chosenCard({ P04: "APPT 3", P05: "RESIDENCE DU PARC" }));
    expect(answered).toMatchObject([{ url: "Amo/GetOrCreateItems", params: { _amoCodes: ["017510001"] } }]);
    // The locality is asked for after the fund has been answered, and the popup stays open until
    // its reply.
    expect(server.sent).toMatchObject([{ url: localityUrl, params: { _localityName: "PARIS", _localityCp: "75011" } }]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
    replyLocalities([paris]);
    expectEnd(true);
    expect(patient).toMatchObject({
      VitaleRead: true,
      SocialSecurityNumber: "255081416802538",
      LastName: "DUPONT",
      FirstName: "MARIE",
      Birthday: "14/08/1955",
      Gender: Gender.Female,
      KindType: KindType.Mrs,
      Address1: "12 RUE DES LILAS",
      Address2: "RESIDENCE DU PARC - APPT 3",
      LocalityId: "L1",
      LocalityName: "PARIS",
      LocalityZC: "75011",
      AmoSupport: {
        AmoId: "A1",
        AmoRightsDocumentType: AmoRightsDocumentType.VitaleCard,
        AmoCoverageText: "coverage 20105",
        LocalPlan: true,
        AldBeneficiary: true,
      },
    });
  });

  it("shows a failed locality request and keeps the identity", () => {
    const { server, host, callback, fill, expectEnd } = setUp();
    const patient = fill(chosenCard());
    last(server.sent).fail(500);
    // The end is held back until the user has closed the alert, so this must be checked before the
    // button is pressed.
    expect(callback).not.toHaveBeenCalled();
    host.press("Ok");
    expect(host.alerts()).toHaveLength(1);
    expectEnd(false);
    // The identity is written before the locality is asked for, and a failure there doesn't take
    // it back.
    expect(patient.LastName).toBe("DUPONT");
  });

  it.each([{ hasFund: false }, { hasTables: false }])("stops before the identity with %j", (failure) => {
    const { host, fill, expectEnd } = setUp(failure);
    // An empty birthday shows that nothing of the identity has been written yet.
    expect(fill(chosenCard()).Birthday).toBeFalsy();
    // A failed fund request waits for its alert to be closed, while a failed loading of the tables
    // ends the filling without one.
    if ("hasFund" in failure) host.press("Ok");
    expectEnd(false);
  });

  // The first patient has the id of a support but no support object. The second card has two
  // coverages given without dates, which both apply to the same day.
  it.each([
    ["a lost support", {}, { VitaleAmcSupportId: "S1" }, "VitaleSupportAmc n'est pas présent"],
    ["overlapping coverages", { G106: [{ P04: "0100" }, { P04: "0102" }] }, {}, InvalidOperationException],
  ])("closes the wait popup before the exception of %s goes on", (_, beneficiary, fields, error) => {
    const { fill, expectEnd } = setUp();
    expect(() => fill(chosenCard(beneficiary), settled(fields))).toThrow(error);
    // The callback still gets its single false, although the exception also reaches the caller.
    expectEnd(false);
  });

  it("keeps the names, the address, the certified NIR and the support of a known patient", () => {
    const { server, answered, fill, expectEnd } = setUp();
    const AmoSupport = Object.assign(new engine.AmoSupport(), { Amo: fund(), AldBeneficiary: true });
    // The names aren't to be updated, so Durand stays, but the first name, which the patient
    // lacks, comes from the card. The empty `Address1` is kept like a filled one.
    const known = { LastName: "Durand", CertifiedNir: "255081416802538", Address1: "", AmoSupport };
    const patient = fill(
      chosenCard({ G106: [{ P04: "0100" }] }),
      settled({ ...known, Situation: ePatientSituation.Inactive }),
      false,
    );
    expect(patient).toMatchObject({ ...known, FirstName: "MARIE", Situation: ePatientSituation.Active });
    // The support must be the same object, not an equal copy; its coverage text is renewed in
    // place, with "0100" read as the number 100.
    expect(patient.AmoSupport).toBe(AmoSupport);
    expect(AmoSupport).toMatchObject({ AmoCoverageText: "coverage 100", AldBeneficiary: true });
    // The fund has the card's code and the locality is set, so nothing is left to ask the server.
    expect([...server.sent, ...answered]).toEqual([]);
    expectEnd(true);
  });

  it("takes an answer of the rights service for no card read, and its lack of a complementary for no news", () => {
    const attestation = Object.assign(new PatientAmcSupport(), { Id: "S1" });
    const patient = setUp().fill(
      adriAnswer(),
      settled({ CertifiedNir: "255081416802538", AttestationAmcSupport: attestation }),
    );
    expect(patient.VitaleRead).toBeFalsy();
    // The certified NIR is cleared, though a card read keeps an equal one, while the attestation
    // support stays.
    expect(patient).toMatchObject({ CertifiedNir: null, AttestationAmcSupportId: "S1" });
    expect(patient.AmoSupport?.AmoRightsDocumentType).toBe(AmoRightsDocumentType.SocialInsuranceCard);
  });

  it.each([
    [{ P12: `${new Date().getFullYear() - 16}01010000` }, Gender.Female, KindType.Miss],
    [{ P14: "06" }, Gender.Unknown, KindType.Child],
    [{ P14: "02" }, Gender.Unknown, KindType.None],
    [{ P14: "02", P09: "1550814168025", P10: "88" }, Gender.Male, KindType.Mr],
  ])("finds gender and civility for %j", (beneficiary, Gender, KindType) => {
    // With P14 "02" alone the gender stays unknown: the insured's number, which begins with 2,
    // isn't used for another person. A number of the beneficiary's own, beginning with 1, gives
    // male.
    expect(setUp().fill(chosenCard(beneficiary), settled())).toMatchObject({ Gender, KindType });
  });

  it("hands over a support or a patient only when it is whole", async () => {
    const { answer } = setUp({ hasTables: false });
    const callback = vi.fn();
    chosenCard().toAmoSupport(callback);
    // Both calls must be under way before `answer`, which then serves the two waits for the
    // tables.
    const patient = chosenCard().toPatientIncludingCoverageText();
    answer();
    // The support already exists at this point but is withheld, and the promise resolves to null
    // instead of rejecting.
    expect(callback.mock.calls).toEqual([[false, null]]);
    expect(await patient).toBeNull();
  });
});

describe("the locality", () => {
  // A postal code counts only at the start of the line, so the 11 after CEDEX stays in the town.
  // Spaces around either part are dropped, and either part may be empty.
  it.each([
    ["97400 SAINT DENIS", "97400", "SAINT DENIS"],
    [" 75011  PARIS ", "75011", "PARIS"],
    ["75011 ", "75011", ""],
    ["SAINT DENIS", "", "SAINT DENIS"],
    ["PARIS CEDEX 11", "", "PARIS CEDEX 11"],
  ])("of the address line %j has the postal code %j and the town %j", (P08, _localityCp, _localityName) => {
    const { server, fill, replyLocalities } = setUp();
    fill(chosenCard({ P08 }));
    expect(last(server.sent).params).toEqual({ _localityName, _localityCp });
    // Ends the filling, which would otherwise be left waiting with its popup open.
    replyLocalities([]);
  });

  const { ManyLocalities, SingleLocalityWithKilometers } = eLocalitySelectionContext;

  // Two localities lead to a choice, and so does a single one that has kilometres; the null case
  // is a user who chooses nothing.
  it.each([
    [[paris, { ...paris, Id: "L2" }], ManyLocalities, "L2"],
    [[{ ...paris, KilometersNumberMontain: 3 }], SingleLocalityWithKilometers, "L1"],
    [[{ ...paris, KilometersNumberMontain: 3 }], SingleLocalityWithKilometers, null],
  ])("is the user's choice among several, or with kilometres", async (localities, context, chosenId) => {
    const { select, callback, fill, expectEnd, replyLocalities } = setUp();
    // Takes the last locality offered, so L2 can't come from simply using the first. The rejection
    // plays a selector closed without a choice.
    select.mockImplementation((_name, offered) => (chosenId ? Promise.resolve(last(offered)) : Promise.reject()));
    const patient = fill(chosenCard());
    replyLocalities(localities);
    // The choice arrives through a promise, so the end comes after `fill` has returned.
    await vi.waitFor(() => expect(callback).toHaveBeenCalled());
    expect(select.mock.calls[0]?.[2]).toBe(context);
    // Without a choice the patient has no locality, yet the filling still ends with success.
    expect(patient.LocalityId ?? null).toBe(chosenId);
    expectEnd(true);
  });

  it("may be a town alone, which the server may not know", () => {
    const { server, fill, expectEnd, replyLocalities } = setUp();
    // P05 and P07 joined by " - " would take 47 + 3 + 8 = 58 characters. The line is cut after the
    // dash, at 49, and has no space at its end.
    const patient = fill(chosenCard({ P08: "PARIS", P05: "R".repeat(47), P07: "LIEU-DIT" }));
    expect(last(server.sent).params).toEqual({ _localityName: "PARIS", _localityCp: "" });
    // An empty list is a valid reply: it leads to no selection and no failure.
    replyLocalities([]);
    expect(patient.Address2).toBe(`${"R".repeat(47)} -`);
    expectEnd(true);
  });
});

describe("the patient's support from the card", () => {
  // Gives a patient whose support comes from a first card and is then completed as if it had been
  // saved, with an id, a time stamp, an organisation and a formula. A test reads a second card
  // into this patient and compares.
  function patientWith(G107: object, entered: Partial<VitaleAmcSupport> = {}) {
    const patient = setUp().fill(chosenCard({ G107 }), settled());
    const Amc = Object.assign(new engine.Amc(), { Id: "O1" });
    Object.assign(patient.VitaleAmcSupport ?? {}, {
      Id: "S1",
      TimeStampDatas: "7",
      Amc,
      AmcSupportFormula: new AmcSupportFormula(),
      ...entered,
    });
    return patient;
  }

  it("keeps its record and its settings for the same complementary", () => {
    const patient = patientWith(mutualGroup(), { SelectedConventionCompositeKey: "KEY" });
    const { fill, answered } = setUp();
    // Only P03 differs from the first card, so it is still the same complementary: the new
    // indicator is taken over and the rest of the support stays.
    expect(fill(chosenCard({ G107: mutualGroup({ P03: "01" }) }), patient)).toMatchObject({
      VitaleAmcSupportId: "S1",
      VitaleAmcSupport: {
        ProcessingIndicator: "01",
        TimeStampDatas: "7",
        AmcId: "O1",
        AmcSupportFormula: { Id: "S1" },
        SelectedConventionCompositeKey: "KEY",
      },
    });
    // Fund and organisation are already known from the first reading, so neither is asked for
    // again.
    expect(answered).toEqual([]);
  });

  it("keeps only its record for another, and shows a failed search of the organisation", () => {
    const patient = patientWith(mutualGroup());
    const { host, fill, expectEnd } = setUp({ hasAmcs: false });
    // Another number in P01 makes it another complementary. Id and time stamp stay, so it is still
    // the same record, but the former organisation and formula are dropped.
    const support = fill(chosenCard({ G107: mutualGroup({ P01: "87654321" }) }), patient).VitaleAmcSupport;
    expect(support).toMatchObject({ Id: "S1", TimeStampDatas: "7", AmcId: null, AmcSupportFormulaId: null });
    // The organisation has to be searched for again; the failure shows an alert, and the filling
    // ends with false once it is closed.
    host.press("Ok");
    expectEnd(false);
  });

  it("keeps a forced period and forced guaranties while the card has none", () => {
    // Without G108 the card gives the complementary no period that could replace the forced one.
    const G107 = mutualGroup({ P02: "NNNNNNNN", G108: null });
    const period = {
      RightsPeriodForcing: true,
      RightsPeriodOpened: true,
      RightsPeriodBegin: day("2024-01-01"),
      RightsPeriodEnd: day("2024-12-31"),
    };
    const patient = patientWith(G107, { ...period, GuarantiesForcing: true, EffectiveGuaranties: "OOOOOOOO" });
    const support = setUp().fill(chosenCard({ G107 }), patient).VitaleAmcSupport;
    expect(support).toMatchObject({ ...period, GuarantiesForcing: true });
    // 15 June lies within the forced period of 2024, and that alone opens the rights.
    expect(support?.isRightsOpened(day("2024-06-15"))).toBe(true);
  });

  it("goes when the card no longer holds a complementary", () => {
    const patient = patientWith(mutualGroup());
    // A card without a complementary removes both the support and its id, whereas an answer of the
    // rights service without one leaves the patient's support alone.
    expect(setUp().fill(chosenCard(), patient)).toMatchObject({ VitaleAmcSupport: null, VitaleAmcSupportId: null });
  });
});

describe("an ALD on the file, when the coverage of the day is none", () => {
  // Seen from 15 June 2024, this ALD is over, `usual` is the coverage of the day without ALD, and
  // `toCome` is an ALD that starts in 2025.
  const ended = { P01: "202201010000", P02: "202312310000", P03: "1", P04: "0100" };
  const usual = { P01: "202401010000", P02: "202412310000", P03: "0", P04: "0100" };
  const toCome = { P01: "202501010000", P03: "1", P04: "0100" };
  const card = (...G106: object[]) => chosenCard({ G106 });
  // The same history as an answer of the rights service gives it, with the current coverage left
  // open.
  const VitaleCoverages = [
    { CoverageBegin: "2022-01-01T00:00:00", CoverageEnd: "2023-12-31T00:00:00", AldCode: 1, ContextCode: 100 },
    { CoverageBegin: "2024-01-01T00:00:00", AldCode: 0, ContextCode: 100 },
  ];
  const fromADRi = { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi };
  const until = (end: string) => ({ AldBeneficiaryEnd: day(end) });
  // The same begin as `ended` but an earlier end, so the two readings disagree on when the ALD
  // stopped.
  const shortened = { ...ended, P02: "202306300000" };

  // The flag tells whether the ALD stays, `former` is a coverage of the reading already on the
  // patient, and `support` overrides the support's fields. The ALD goes if its begin matches an
  // ended one of either reading and its end, where set, is one that a reading gave. An end typed
  // as 2026-01-01 against 2023-12-31 keeps it, and so does a begin of 2024-02-01 against
  // 2022-01-01. A null begin matches only a coverage that has none either.
  it.each<[string, boolean, begin: string | null, () => VitaleGeneric, { former?: object; support?: object }?]>([
    ["that the card has ended", false, "2022-01-01", () => card(ended, usual)],
    ["that the card no longer lists", false, "2022-01-01", () => card(usual), { former: ended }],
    ["with the card's end", false, "2022-01-01", () => card(ended, usual), { support: until("2023-12-31") }],
    [
      "with the end of the former reading",
      false,
      "2022-01-01",
      () => card(shortened, usual),
      { former: ended, support: until("2023-12-31") },
    ],
    [
      "that the user has extended",
      true,
      "2022-01-01",
      () => card(ended, usual),
      { former: ended, support: until("2026-01-01") },
    ],
    ["without a begin, as on the card", false, null, () => card({ ...ended, P01: "" }, usual)],
    ["typed with another begin", true, "2024-02-01", () => card(ended, usual), { former: ended }],
    ["typed without dates", true, null, () => card(ended, usual)],
    ["that is still to come", true, "2025-01-01", () => card(usual, toCome)],
    ["read without a coverage of the day", true, "2022-01-01", () => card(ended)],
    ["on a support from ADRi", true, "2022-01-01", () => card(ended, usual), { support: fromADRi }],
    ["that only ADRi has ended", true, "2022-01-01", () => adriAnswer({ VitaleCoverages })],
  ])("%s stays: %s", (_name, stays, begin, read, { former, support } = {}) => {
    const ald = { AldBeneficiary: true, AldBeneficiaryBegin: begin ? day(begin) : null };
    const patient = settled({ AmoSupport: Object.assign(new AmoSupport(), { Amo: fund() }, ald, support) });
    // The earlier reading must be on the patient before the filling, which compares the support
    // with it.
    if (former) patient.setVitale(card(former));
    const { fill, expectEnd } = setUp();
    // `read` is called here, after `setUp` has fixed the day. An ALD that goes loses its begin
    // along with its flag.
    expect(fill(read(), patient).AmoSupport).toMatchObject(
      stays ? ald : { AldBeneficiary: false, AldBeneficiaryBegin: null },
    );
    expectEnd(true);
  });
});
