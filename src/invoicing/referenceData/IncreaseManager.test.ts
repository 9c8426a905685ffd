/*
 * Checks on which days the increase may be invoiced, and how the holidays and Saturday permissions
 * behind that answer are loaded. The first tests pass both lists to the constructor or leave them
 * out. The others answer the requests of a simulated practice one by one, including failures and
 * the user's reply to the offer to try again.
 */
import { describe, expect, it, vi } from "vitest";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { day } from "../../records/acts/acts.fixture.js";
import { SpecialitySaturdayIncrease } from "../../records/acts/increases/SpecialitySaturdayIncrease.js";
import { PublicHolidayInfosForPlanning } from "../../records/planning/PublicHolidayInfosForPlanning.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { IncreaseManager } from "./IncreaseManager.js";

const { Infirmier, MasseurKine, Orthoptiste } = SpecialityCode;

// Both dates are Saturdays. On the 14th the holiday wins over the refusal for `MasseurKine`; on
// the 21st the permissions decide, and a speciality without a row is allowed.
it.each([
  ["a holiday", "14/07/2018", MasseurKine, true],
  ["forbidden", "21/07/2018", MasseurKine, false],
  ["allowed", "21/07/2018", Infirmier, true],
  ["without a row", "21/07/2018", Orthoptiste, true],
])("decides on a Saturday that is %s", (_name, date, speciality, isAllowed) => {
  // The second argument is the refusal, so `true` forbids the increase on Saturdays.
  const rows = [new SpecialitySaturdayIncrease(MasseurKine, true), new SpecialitySaturdayIncrease(Infirmier, false)];
  const manager = new IncreaseManager(Date, [day("14/07/2018")], rows);
  expect(manager.isPublicHolidayIncreaseAllowed(day(date, 9), speciality)).toBe(isAllowed);
});

it("knows only Sundays in a year that isn't loaded, and only where that is allowed", () => {
  const manager = new IncreaseManager(Date);
  expect(() => manager.isHoliday(day("05/05/2024"))).toThrow("2024");
  expect(manager.isHoliday(day("05/05/2024"), true)).toEqual({ isHoliday: true });
  // The first of May 2024 is a Wednesday, so without the year's list nothing marks it as a
  // holiday.
  expect(manager.isHoliday(day("01/05/2024"), true)).toEqual({ isHoliday: false });
  expect(manager.informationPublicHoliday(day("01/05/2024"), true)).toBe("");
  // The 4th is a Saturday. Accepting a year that isn't loaded doesn't excuse missing Saturday
  // permissions.
  expect(() => manager.isPublicHolidayIncreaseAllowed(day("04/05/2024"), Infirmier, true)).toThrow(
    "Les spécialités autorisés à majorer le samedi n'ont pas été chargées.",
  );
});

describe("loading a year", () => {
  it("brings the planning's labels, which a Sunday hasn't", () => {
    const { request } = newPractice();
    // The empty list of permissions counts as loaded, so the holidays are the one thing requested.
    const manager = new IncreaseManager(PublicHolidayInfosForPlanning, [], []);
    manager.loadForYear(day("01/01/2024"), () => {});
    expect(request().url).toBe("PublicHoliday/GetActivatedPublicHolidayDatesWithLibelle");
    request().reply({ Data: [{ RealDate: "2024-05-01T00:00:00", Label: 'Fête "<1>"' }] });
    expect(manager.informationPublicHoliday(day("01/05/2024"), false)).toBe('Fête "<1>"');
    expect(manager.informationPublicHoliday(day("01/05/2024"), true)).toBe(
      '<i class="help-bt qfx qfx-ferie" title="Fête &quot;&lt;1&gt;&quot;" style="font-size: 12px; top: 0px;"/>',
    );
    expect(manager.informationPublicHoliday(day("05/05/2024"), true)).toBe("");
  });

  it("takes the day of a whole holiday record", () => {
    const { request } = newPractice();
    const manager = new IncreaseManager(Date, [], []);
    manager.loadForYear(day("01/01/2016"), () => {});
    request().reply({ Data: [{ Name: "Ascension", Date: "2016-05-05T00:00:00" }] });
    // A Thursday, so the answer must come from the record's `Date` and not from the rule for
    // Sundays. The name is lost, because a plain date has no label.
    expect(manager.isHoliday(day("05/05/2016"))).toEqual({ isHoliday: true, label: "" });
  });

  it("offers to try each request again, and keeps what it has when the user gives up", () => {
    const { server, host, request, alert } = newPractice();
    const callback = vi.fn();
    // The server's error has to be closed with "Ok" before the question about trying again
    // appears.
    const failAndAnswer = (button: string) => {
      request().fail(500, "KO");
      host.press("Ok");
      host.press(button);
      return alert();
    };
    const manager = new IncreaseManager(Date);
    manager.loadForYear(day("01/01/2024"), callback);
    expect(failAndAnswer("Oui")).toMatchObject({
      title: "Erreur lors du chargement des jours fériés",
      message:
        "<p>Une erreur est survenue lors du chargement des jours fériés pour l'année 2024 depuis le serveur.Désirez-vous recommencer (recommandé) ?</p>",
    });
    // "Oui" has sent the request again, but the year doesn't count as loaded before a successful
    // reply.
    expect(manager.isYearLoaded(2024)).toBe(false);
    request().reply({ Data: [] });
    expect(failAndAnswer("Non").title).toBe("Erreur lors du chargement des autorisations de jours fériés le Samedi");
    expect(callback.mock.calls).toEqual([[false]]);

    // The holidays were kept when the user gave up, so this load goes straight to the permissions.
    manager.loadForYear(day("01/01/2024"), callback);
    expect(request()).toMatchObject({
      url: "SpecialitySaturdayIncrease/ReadDatas",
      params: { _loadedCount: 0 },
    });
    request().reply({ Data: [{ SpecialityCode: Infirmier, IsIncreaseOnSaturdayUnallowable: true }] });
    manager.loadForYear(day("01/01/2024"), callback);
    // Four requests: two for the holidays and two for the permissions. The last load finds both
    // present and calls back without a request.
    expect([server.sent.length, callback.mock.calls]).toEqual([4, [[false], [true], [true]]]);
    expect(manager.isPublicHolidayIncreaseAllowed(day("04/05/2024"), Infirmier)).toBe(false);
  });
});
