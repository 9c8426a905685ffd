/*
 * Checks which treatments a row of the unloading list offers, in their order, for data read from
 * the portable reader and for invoices. Rows are small literals built by `offered`, and the user's
 * rights come from the global configuration.
 */
import { describe, expect, test } from "vitest";
import { globals } from "../../shared.js";
import { UserType } from "../products/UserType.js";
import { TlaCacheTreatment } from "./TlaCacheTreatment.js";
import { TlaCacheTreatmentHelper } from "./TlaCacheTreatmentHelper.js";
import { TlaUnloadingListItemType } from "./TlaUnloadingListItemType.js";

const { Undefined, Delete, Create, Attach, Import, ImportImpossibleCodification } = TlaCacheTreatment;
const { SecureDegraded, SecureDegradedDesynchro, ToReloadInTla, CancelInvoice } = TlaCacheTreatment;
const { FseTla, TlaBeneficiary, FsePdT } = TlaUnloadingListItemType;

/**
 * Returns only the values of the choices. The signatory is always hp1, so the invoice cases vary
 * the logged user instead.
 */
const offered = (treatment: TlaCacheTreatment, type: TlaUnloadingListItemType, isMultiplePatient = false) =>
  TlaCacheTreatmentHelper.dataSource({
    treatment,
    getType: () => type,
    isMultiplePatient: () => isMultiplePatient,
    getTreatmentAssociatedToDelete: () => [Import],
    signatoryHpId: "hp1",
  }).map(({ value }) => value);

test("what can be done with data unloaded from the reader", () => {
  expect(offered(Undefined, TlaBeneficiary)).toEqual([Undefined, Attach, Create, Delete]);
  // With several matching patients, a beneficiary without a treatment can only be attached; once
  // Attach is chosen, Delete is offered too.
  expect(offered(Undefined, TlaBeneficiary, true)).toEqual([Undefined, Attach]);
  expect(offered(Attach, FseTla, true)).toEqual([Attach, Delete]);
  expect(offered(Attach, TlaBeneficiary, true)).toEqual([Attach, Delete]);
  // Import comes from the row's own `getTreatmentAssociatedToDelete`, which a beneficiary's row
  // isn't asked for.
  expect(offered(Delete, FseTla)).toEqual([Delete, Import]);
  expect(offered(Delete, TlaBeneficiary)).toEqual([Attach, Create, Delete]);
  expect(offered(ImportImpossibleCodification, FseTla)).toEqual([ImportImpossibleCodification, Delete]);
});

describe("what can be done with an unloaded invoice", () => {
  // The user's type alone takes away the cancellation, while the delayed securing disappears only
  // when that second type of user is also the signatory.
  test.each([
    [UserType.Client, "hp1", [SecureDegraded, SecureDegradedDesynchro, ToReloadInTla, CancelInvoice]],
    [UserType.TarvoTempsLibre, "hp1", [SecureDegraded, ToReloadInTla]],
    [UserType.TarvoTempsLibre, "hp2", [SecureDegraded, SecureDegradedDesynchro, ToReloadInTla]],
  ])("by a user of type %i who is %s", (userType, hpId, treatments) => {
    // Both settings are read at each call, so they must be in place before `offered` runs.
    globals.KelmConfig.logedUserType = userType;
    globals.KelmConfig.logedHpId = hpId;
    expect(offered(CancelInvoice, FsePdT)).toEqual(treatments);
  });
});
