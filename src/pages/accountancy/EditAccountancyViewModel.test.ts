/*
 * Checks how the accountancy editor keeps its fields, required inputs and grid items in step with
 * the type of the accountancy. A page is opened anew before each test, and the required inputs and
 * the help button are looked up on it. `edit` builds an initialized editor; the tests then change
 * the model through `setModel`, because the editor's reactions hang on that call.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import { eIntegrationMode } from "../../codes/accountancy/eIntegrationMode.js";
import { eAccountancyTaxReturnReportType } from "../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import { Accountancy } from "../../records/accountancy/Accountancy.js";
import { getWidget } from "../../services/widgets/getWidget.js";
import { Tooltip } from "../../services/widgets/menus/Tooltip.js";
import { type AccountancyPage, openAccountancyPage, stored } from "./accountancy.fixture.js";
import { EditAccountancyViewModel } from "./EditAccountancyViewModel.js";

const { Liberal, SCM, SCP } = eAccountancyType;
const personal = {
  ...stored,
  AccountancyType: Liberal,
  LastName: "Durand",
  FirstName: "Anne",
  KindType: 1,
  Initials: "XY",
  AccountancyHps: [{ Id: "H1", HpFullName: "Durand Anne", IntegrationMode: eIntegrationMode.Auto }],
  AccountancyUserRights: [{ AuthorizedUserId: "U1" }, { AuthorizedUserId: "U2" }],
};

let page: AccountancyPage;
beforeEach(() => {
  page = openAccountancyPage();
});

const helpTooltip = () => getWidget(page.element("unpaidForPersonalAccountancy-infos-help-bt"), Tooltip);

/**
 * Names to pre-fill are offered in every mode, so that a test can show that the edit mode decides
 * whether they are used.
 */
function edit(record: object | null, editMode: eEditableListAction) {
  const editor = new EditAccountancyViewModel(record, Accountancy);
  editor.editMode = editMode;
  editor.prefilledAccountancy = { LastName: "Martin", FirstName: "Luc", KindType: 0 };
  editor.initialize();
  return editor;
}

test("a stored accountancy lists its professionals and shares its user rights", () => {
  const editor = edit(personal, eEditableListAction.Edit);
  expect([...editor.AccountancyHpItems]).toMatchObject([{ ...personal.AccountancyHps[0], hpEditable: false }]);
  // `toBe` asks for the same array: a change to the editor's rights has to reach the model's.
  expect(editor.AccountancyUserRights).toBe(editor.model.AccountancyUserRights);
  expect([...editor.AuthorizedUserIds]).toEqual(["U1", "U2"]);
  expect(editor.getTitle()).toBe("Modification de compta");
});

// No type at all counts as not personal: it clears the person as SCM does, but has no report and
// leaves the professional's mode at Auto.
test.each([
  [SCM, eAccountancyTaxReturnReportType.Report2036, eIntegrationMode.Deactivated],
  [null, null, eIntegrationMode.Auto],
])("leaving the personal type for %s clears the person and asks for a company", (type, report, mode) => {
  const editor = edit(personal, eEditableListAction.Edit);
  const refresh = vi.fn();
  editor.accountancyHpGrid = { gridAccountancyHps: { refresh } };
  // Brings the required inputs into the state of a personal accountancy first. The listener is
  // bound only afterwards, so that `announced` holds the effects of the type change alone.
  editor.setRequiredField();
  expect(page.requiredInputs()).toEqual(["tbLastName", "tbFirstName"]);
  const announced: string[] = [];
  editor.bind("change", ({ field }) => announced.push(field));

  editor.setModel("AccountancyType", type);

  const cleared = { LastName: null, FirstName: null, KindType: null, Initials: "" };
  expect(editor.model).toMatchObject({ ...cleared, TaxReturnReportType: report });
  expect(editor.AccountancyHpItems[0]?.IntegrationMode).toBe(mode);
  expect(refresh).toHaveBeenCalledOnce();
  expect(announced).toEqual([
    "isAccountancyTypeSelected()",
    "isPersonalAccountancyVisible()",
    "getUnpaidFieldsetName()",
  ]);
  expect(page.requiredInputs()).toEqual(["tbStructureName"]);
  expect(editor.getUnpaidFieldsetName()).toBe("Infirmiers de la société");
  expect(helpTooltip()).toBeNull();
});

test("an SCM takes the choice of the integration away only as long as it lasts", () => {
  const { Auto, Deactivated } = eIntegrationMode;
  // Three different modes, so that bringing back each one can't be confused with setting one mode
  // for all.
  const AccountancyHps = [Auto, Deactivated, null].map((IntegrationMode) => ({ IntegrationMode }));
  const editor = edit({ ...personal, AccountancyHps }, eEditableListAction.Edit);
  const modesOf = (type: eAccountancyType | null) => {
    editor.setModel("AccountancyType", type);
    return editor.AccountancyHpItems.map((item) => item.IntegrationMode);
  };
  expect([SCM, Liberal, SCM, null].map(modesOf)).toEqual([
    [Deactivated, Deactivated, Deactivated],
    [Auto, Deactivated, null],
    [Deactivated, Deactivated, Deactivated],
    [Auto, Deactivated, null],
  ]);
  // The choice changes while no SCM is in force. The next round through SCM has to bring back this
  // newer mode, Deactivated in place of the stored Auto, so remembering the modes once at the
  // start wouldn't do.
  Object.assign(editor.AccountancyHpItems[0] ?? {}, { IntegrationMode: Deactivated });
  expect([SCM, SCP].map(modesOf)[1]).toEqual([Deactivated, Deactivated, null]);
});

test.each([
  [eEditableListAction.New, { LastName: "Martin", FirstName: "Luc", KindType: 0, Initials: "LM" }],
  [eEditableListAction.Edit, { LastName: null, Initials: "" }],
])("only a new personal accountancy is pre-filled (mode %s)", (mode, expected) => {
  // Both rows start from the company's initials "C". The new one ends with "LM", from Luc Martin;
  // the stored one gets no names and so empty initials.
  const editor = edit({ AccountancyType: SCP, StructureName: "Cabinet", Initials: "C" }, mode);
  editor.setModel("AccountancyType", Liberal);
  expect(editor.model).toMatchObject({ ...expected, StructureName: null });
});

test("a personal accountancy gets its help tooltip once", () => {
  const editor = edit(null, eEditableListAction.New);
  editor.setModel("AccountancyType", Liberal);
  const tooltip = helpTooltip();
  expect(tooltip).toHaveProperty("settings.content", expect.stringContaining("Pourquoi ajouter un autre infirmier ?"));
  // Leaving and re-entering the personal type runs the set-up of the tooltip again, which must
  // keep the existing one.
  editor.setModel("AccountancyType", SCP);
  editor.setModel("AccountancyType", Liberal);
  expect(helpTooltip()).toBe(tooltip);
});

test("a name fills empty initials only, within the stored width, and the button replaces them", () => {
  const editor = edit({ AccountancyType: SCP }, eEditableListAction.New);
  editor.setModel("StructureName", "Cabinet de soins de la rue du port");
  // The eight words would give CDSDLRDP; six letters are kept.
  expect(editor.model.Initials).toBe("CDSDLR");
  editor.setModel("StructureName", "Les Lilas");
  expect(editor.model.Initials).toBe("CDSDLR");
  editor.defaultInitialClick();
  expect(editor.model.Initials).toBe("LL");
});

test("the SIRET number is required only on demand", () => {
  // The editor without the demand comes first, because both work on the same page and a mark left
  // by the other would spoil the empty list.
  new EditAccountancyViewModel(null).init();
  expect(page.requiredInputs()).toEqual([]);
  new EditAccountancyViewModel(null, Accountancy, true).init();
  expect(page.requiredInputs()).toEqual(["ntbSiretNumber"]);
});
