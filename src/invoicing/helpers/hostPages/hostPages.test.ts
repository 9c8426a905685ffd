/*
 * Exercises what the host's pages use: the loaders of attachments, the restoring of archived acts
 * and the list of professionals. Requests go to a doubled host, which the tests answer in the
 * order of the posts, while popups and the list control have doubles of their own. The checks made
 * between two steps matter as much as the final ones, since they show that nothing closes or calls
 * back too early.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { first } from "../../../foundation/lists/elements.js";
import type { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { Ged } from "../../../records/documents/Ged.js";
import { aNurse } from "../../../records/people/people.fixture.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { march } from "../../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../../records/settings/PopupDouble.fixture.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { alertsOf, answerPost, postsOf } from "../../contexts/contexts.fixture.js";
import { restoreArchivedActs } from "./archivedActs.js";
import { loadPrescriptionMedias, loadPrescriptionsDocuments } from "./attachments.js";
import { InvoicingHpExecuteManager } from "./InvoicingHpExecuteManager.js";

let host: HostDouble;
const onSuccess = vi.fn();
const onError = vi.fn();
beforeEach(() => {
  host = HostDouble.install();
  // Clears the recorded calls but keeps implementations, which the `close` double below relies on.
  vi.clearAllMocks();
});

/**
 * Gives `p0` with holder `a`, `p1` with `b` and `p2` with `a`, so choosing `a` must find two pairs
 * that aren't adjacent.
 */
const pairs = () => ["a", "b", "a"].map((HolderHpId, i) => Object.assign(new HpExecute(), { Id: `p${i}`, HolderHpId }));

test("documents are loaded typed; a failure or a missing identifier is shown first", () => {
  loadPrescriptionsDocuments("p", onSuccess, onError);
  answerPost(host, { Data: [{ Id: "g" }] });
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith([expect.any(Ged)]);
  loadPrescriptionMedias("p", onSuccess, onError);
  // No content, hence a failed request: its message is shown, and `onError` waits until the box is
  // closed.
  answerPost(host);
  expect(onError).not.toHaveBeenCalled();
  host.press("Ok");
  // Without an identifier nothing is posted, which is why two posts are expected below for three
  // calls.
  loadPrescriptionMedias(null, onSuccess, onError);
  host.press("Ok");
  expect(postsOf(host)).toMatchObject([
    { url: "Ged/GetPrescriptionsDocuments", params: { _idPrescription: "p" } },
    { url: "Media/GetPrescriptionMedias" },
  ]);
  expect(alertsOf(host)[1]?.title).toBe("Récupération des médias de la prescription");
  expect(onError).toHaveBeenCalledTimes(2);
});

describe("restoring archived acts", () => {
  const found = { NbRdvs: 3, NbPatients: 2, Start: "2024-03-04T08:00:00", End: "2024-03-05T08:00:00" };
  // Runs the follow-up at once, as a popup that closes immediately would.
  const close = vi.fn((_success, then) => then());

  // Fills the page's model as a user would, then presses its first button, the one that restores.
  // `inputs` comes last and can replace the start date.
  function start(hp: Hp | null, patientId: string | null, inputs: object) {
    const popups = PopupDouble.install();
    restoreArchivedActs(hp, patientId, "A & B", onSuccess);
    const page = popups.getCurrentContext();
    Object.assign(page?.model ?? {}, { startDate: march(1) }, inputs);
    (first(page?.uiElementManager.elements ?? []) as ButtonInfo).callback?.(close);
  }

  test("a substitute's acts for the chosen holders, the last day included", () => {
    const substitute = aNurse({ ExecutePracticeMode: eExecutePracticeMode.Substitute, HpExecutePhysicals: pairs() });
    start(substitute, null, { endDate: march(31), selectedHpIds: ["a"] });
    answerPost(host, { Data: found });
    expect(first(alertsOf(host)).message).toMatch(
      /^Dans la période du <strong>ven.* 01 mar.* 2024<\/strong> au .*, Anne Durand a effectué <strong>3 rendez-vous<\/strong> pour 2 patients entre le/,
    );
    host.press("Oui, restaurer les actes archivés");
    // The user chose the 31st and the day after is sent. Holder `a` keeps `p0` and `p2`; `p1`
    // belongs to `b`. Both requests must carry the same values.
    const params = { _endDate: march(32).toISOString(), _hpExecuteIds: ["p0", "p2"], _patientId: null };
    expect(postsOf(host)).toMatchObject([
      { url: "Invoice/GetChargedRdvInfo", params },
      { url: "Invoice/RestoreChargedRdvsForPeriod", params },
    ]);
    // The confirmation alone doesn't close the page; the server's answer to the second request
    // does.
    expect(close).not.toHaveBeenCalled();
    answerPost(host, {});
    expect([close.mock.calls.length, onSuccess.mock.calls.length]).toEqual([1, 1]);
  });

  // One row is refused by the user, the other finds no appointment. The first also shows that a
  // chosen patient's name, escaped, replaces the number of patients.
  test.each([
    [found, "3 rendez-vous non affectés</strong> pour <strong>A &amp; B</strong>", "Non, corriger la saisie"],
    [{ NbRdvs: 0 }, "Il n'y a aucun acte archivé non affecté à restaurer", "Ok"],
  ])("the page stays open where nothing is restored: %j", (Data, text, button) => {
    start(null, "patient", {});
    answerPost(host, { Data });
    expect(first(alertsOf(host)).message).toContain(text);
    host.press(button);
    // A single post proves that the restoring request was never sent. Without a professional the
    // identifiers are null.
    expect(postsOf(host)).toMatchObject([{ params: { _endDate: null, _hpExecuteIds: null } }]);
    expect(close).not.toHaveBeenCalled();
  });
});

test("the list of professionals starts with the user's own pairs, and follows the mode", () => {
  configure({ logedHpId: "a" });
  const listed = pairs();
  let chosen: unknown[] = [];
  const list = {
    data: () => listed,
    value: (ids: unknown[]) => {
      chosen = ids;
    },
    trigger: () => {},
    // Derives the selection from the identifiers last given to `value`, as a real control would.
    dataItems: () => listed.filter(({ Id }) => chosen.includes(Id)),
  };
  const buildHpExecuteMultiSelect = ({ onDataBound }: { onDataBound(): void }) => {
    // Reports its data before it is returned, when the manager has no control to work with yet.
    // The manager must remember this and do the preselection afterwards, exactly once.
    onDataBound();
    return list;
  };
  const uiMultiSelectClear = vi.fn();
  vi.stubGlobal("kelm", { ui: { Helper: { buildHpExecuteMultiSelect, uiMultiSelectClear } } });
  const { AllHp, SelectedHp } = eInvoicingHpExecuteMode;
  const options = {
    invoicingHpExecuteMode: SelectedHp,
    selectedHpExecutes: [] as HpExecute[],
    uiHpMultiSelectEnabled: true,
  };
  const state = () => [options.uiHpMultiSelectEnabled, ...options.selectedHpExecutes.map(({ Id }) => Id)];

  new InvoicingHpExecuteManager(options, null).init(false, null, onSuccess);
  // The logged user `a` holds `p0` and `p2`, and the single call shows that the early signal
  // wasn't handled twice.
  expect([state(), onSuccess.mock.calls.length]).toEqual([[true, "p0", "p2"], 1]);
  setPropertyValue(options, "invoicingHpExecuteMode", AllHp);
  // Choosing everybody disables the list, clears it on screen and puts all three pairs in the
  // model.
  expect([state(), uiMultiSelectClear.mock.calls]).toEqual([[false, "p0", "p1", "p2"], [["hpMultiSelect"]]]);
  // Going back to a chosen selection starts from nothing: the user's own pairs aren't selected
  // again. The control's data still has its 3 pairs, because the model was given a copy.
  setPropertyValue(options, "invoicingHpExecuteMode", SelectedHp);
  expect([state(), listed.length]).toEqual([[true], 3]);
});
