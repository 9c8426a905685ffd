/*
 * Runs the phase on invoices with an HN act, either beside them in an earlier invoicing or among
 * their own acts, and checks that it takes nothing away from the other acts. `open` supplies one
 * patient and one Sunday, `on` adds the place, and the fees are read from the built invoice after
 * the run.
 */
import { expect, it } from "vitest";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { openInvoicedPractice } from "../../ngap/overInvoicing/earlierInvoicing.fixture.js";
import { attach } from "../../ngap/sessions/session.fixture.js";

const { Cabinet, Domicile } = CareLocationType;
const success = [{ step: "Finish", result: "Success" }];

/** On a Sunday. The patient lives 10 km away, and is old enough for a package. */
function open() {
  const practice = openInvoicedPractice();
  const patient = practice.patient({ Birthday: "01/01/1930", kilometers: 10 });
  const on = (location: CareLocationType) => ({ patient, location, from: "07/03/2021", increases: true });
  return { ...practice, on };
}

const feesOf = ({ InvoiceItems }: Invoice) => InvoiceItems.map((line) => `${line.AllowanceCode} ${line.TotalAmount}`);

const nothing = () => {};
/**
 * Sets the increase on the first line by hand; the row that uses it has a single act.
 */
const nightIncrease = ({ InvoiceItems }: Invoice) => Object.assign(first(InvoiceItems), { IncreaseCode: "N" });
const middleOfNight = (invoice: Invoice) => attach(invoice, "MM", "IM");

// The Sunday increase of 8.5 sits in one line of each of the first three rows: IFI 11 is 2.5 +
// 8.5, DI 33.5 is 25 + 8.5 and AMI 11.65 is 3.15 + 8.5. The night increase replaces it in the
// fourth row, 3.15 + 9.15, and `MM` has a line of its own.
it.each<[acts: string[], location: CareLocationType, enter: (invoice: Invoice) => void, fees: string[]]>([
  [["BSB"], Domicile, nothing, ["BSB 18.2", "IFI 11", "IK 2.1"]],
  [["BSI1", "IM"], Domicile, nothing, ["DI 33.5", "AMX 1.58", "IFI 2.5", "IK 2.1"]],
  [["IM"], Cabinet, nothing, ["AMI 11.65"]],
  [["IM"], Cabinet, nightIncrease, ["AMI 12.3"]],
  [["IM"], Cabinet, middleOfNight, ["AMI 3.15", "MM 18.3"]],
])("beside an invoiced HN act %j is paid in full, without a question", async (acts, location, enter, fees) => {
  const { store, build, runBeside, on, alerts } = open();
  const stored = await store({ "08:00": ["HN"] }, on(location));
  const built = await build({ "08:00": acts }, on(location));
  // The increase must be in place before the run, which prices the lines.
  enter(built.invoice);
  const run = await runBeside(built, stored);
  // The empty list of alerts is the proof that no question was asked.
  expect([run.endings, alerts(), feesOf(built.invoice)]).toEqual([success, [], fees]);
});

it("an HN act leaves the holiday increase to the act that is paid beside the day's package", async () => {
  const { build, runPhase, on } = open();
  const { invoice, ...built } = await build({ "08:00": ["BSB"], "18:00": ["BSB", "PLU", "HN"] }, on(Cabinet));
  await runPhase(built);
  // The second package has no line left. The 21.1 of the dressing is 12.6 + 8.5, so the evening's
  // increase goes to it and not to the HN act, which keeps its 10.
  expect(feesOf(invoice)).toEqual(["BSB 26.7", "AMX 21.1", "HN 10"]);
});

it("a HAD that follows the general rule pays an HN act beside a package", async () => {
  const { build, runPhase, on } = open();
  const { invoice, ...built } = await build({ "08:00": ["BSB", "HN"] }, on(Cabinet));
  // The invoice becomes a HAD's after it was built, and its prescriber then needs an invoicing
  // mode to pass the check of the data.
  invoice.SecureType = SecureType.HadSsiad;
  required(invoice, "Prescriber").HadInvoicingMode = eHadPsiadInvoicingMode.LikeCDC;
  expect((await runPhase(built)).endings).toEqual(success);
  expect(feesOf(invoice)).toEqual(["BSB 26.7", "HN 10"]);
});
