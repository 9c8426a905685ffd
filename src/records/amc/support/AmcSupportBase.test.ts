/*
 * Checks how a complementary support survives being built, sent, copied and merged. Records are
 * built by `buildWithProperties`, which lets each class settle its source and formula version, and
 * `asSent` gives the JSON that would travel. Several expectations compare a copy with its
 * original, because settling the formula's version for sending changes the formula itself. The
 * merging tests pass a stored support and one read from the card, and look at whose rights win.
 * The last table covers the line that describes an insurer in a list.
 */
import { describe, expect, test } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { ownCopyOf } from "../../core/sharedSupports.js";
import { adriSupport, cardSupport, patientSupport, rightsOfYear, serviceOfYear } from "../amcSupports.fixture.js";
import { AmcSupportFormula } from "../formulas/AmcSupportFormula.js";
import { RightsPeriod } from "../rights/RightsPeriod.js";
import { Amc } from "./Amc.js";
import { AmcListItem } from "./AmcListItem.js";
import { AmcSupportFromServer } from "./AmcSupportFromServer.js";
import { AmcSupportFromVitaleADRi } from "./AmcSupportFromVitaleADRi.js";
import { PatientAmcSupport } from "./PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "./PrescriptionAmcSupport.js";
import { VitaleAmcSupport } from "./VitaleAmcSupport.js";

/**
 * Months count from 0 in `Date`, so this is 15 June 2024.
 */
const june = new Date(2024, 5, 15);

/**
 * The source is a Vitale card on purpose, since most classes built from this bag must replace it
 * with their own. The support and its formula share the Id "saved" but have different versions,
 * "v1" and "f1", so that a mix-up of the two would show.
 */
const received = {
  Id: "saved",
  TimeStampDatas: "v1",
  UserStamp: "user",
  RightsSupportType: RightsSupportType.VitaleCard,
  Mutnum: "12345678",
  PecReference: "2024-03-05",
  SelectedConventionCompositeKey: "key",
  AmcSupportFormulaId: "saved",
  AmcSupportFormula: {
    Id: "saved",
    TimeStampDatas: "f1",
    FormulaCode: "052",
    FormulaExpression: "%TM",
    FormulaParamCount: 1,
    FormulaParamValues: "6=10000/P:?10000",
  },
};
/**
 * Builds a new record per call, because the tests change the support and its formula.
 */
const saved = () => buildWithProperties(received, PatientAmcSupport);

describe("a stored support", () => {
  // The AMO support must be given before the price is asked, and null is a valid answer for a
  // beneficiary without one. With 100% of the TM, the amount is what the mandatory insurer leaves:
  // 4.73 - 2.84 = 1.89.
  test("prices by its formula, and travels back without its working members", () => {
    const support = saved();
    support.setAmoSupport(null);
    expect(
      support.AmcSupportFormula?.toAmcFormula().calculateAmcAmount(
        { conventionalPrice: 4.73, ReimbursableBasis: 4.73, TotalAmo: 2.84, TotalAmount: 4.73 },
        0,
      ),
    ).toBe(1.89);
    expect(support.AmcSupportFormula?.getDescription()).toBe("Formule 052 : Mt RC = 100% TM");
    const json = asSent(support);
    expect(json).toMatchObject({
      Mutnum: "12345678",
      AmcCode: "",
      PecReference: "2024-03-05",
      AmcSupportFormulaId: "saved",
    });
    // Names that begin with a small letter or an underscore are working members, such as
    // `amoSupportSetted` or `_amoSupport`. None of them may reach the JSON, and neither may
    // `UserStamp`, although it was received.
    expect(Object.keys(json).filter((name) => !/^[A-Z]/.test(name) || name === "UserStamp")).toEqual([]);
  });

  // The bag says `VitaleCard` for four classes. Three of them overwrite it in
  // `finalizeCtorMappings`; `AmcSupportFromServer` has no source of its own and reports what it
  // received.
  test("has the source of its class, unless the class is still unknown", () => {
    const classes = [PatientAmcSupport, PrescriptionAmcSupport, AmcSupportFromVitaleADRi, AmcSupportFromServer];
    const sources = classes.map(
      (Class) => RightsSupportType[asSent(buildWithProperties<object>(received, Class)).RightsSupportType],
    );
    expect(sources).toEqual(["PatientFile", "OrganizationCertificate", "VitaleADRi", "VitaleCard"]);
    // The setter refuses a source that belongs to another class. A source from which no class can
    // be told, as in the next check, fails with a different message.
    expect(() => new PrescriptionAmcSupport()._setRightsSupportType(RightsSupportType.VitaleCard)).toThrow(
      "La valeur « 4 (Carte Vitale) » du paramètre « _rightsSupportType » à la propriété « RightsSupportType » est incompatible avec un objet de classe « PrescriptionAmcSupport ».",
    );
    expect(() => new VitaleAmcSupport()._setRightsSupportType(RightsSupportType.SocialSecurityCard)).toThrow(
      "n'a pas permis de déterminer la classe",
    );
  });

  // The bag contradicts itself: the insurer has the Id "A" while `AmcId` says "B". The getter
  // prefers the child's Id, so "A" is sent and the insurer itself stays behind. Once the record is
  // built, assigning "B" throws, because the setter compares it with the child. The code "987" is
  // padded to eight characters.
  test("names a known insurer by its Id, and sends a new one whole", () => {
    const support = buildWithProperties({ Amc: { Id: "A", Name: "M" }, AmcId: "B", AmcCode: "987" }, PatientAmcSupport);
    expect(asSent(support)).toMatchObject({ AmcId: "A", AmcCode: "00000987" });
    expect(asSent(support)).not.toHaveProperty("Amc");
    expect(() => Object.assign(support, { AmcId: "B" })).toThrow(
      "Impossible d'affecter un Id à la propriété « AmcId »",
    );
    // An insurer without an Id can't be named by one, so `AmcId` becomes null, whatever was stored
    // before, and the whole object travels.
    support.Amc = Object.assign(new Amc(), { Name: "Nouvelle" });
    expect(asSent(support)).toMatchObject({ AmcId: null, Amc: { Name: "Nouvelle" } });
  });

  // An attestation's kind comes from its source alone, while card and ADRi supports also need a
  // known `DataType`. Mutual and AMC together give 3, which has no kind, so the getter throws.
  // Sending must still work, which is why `_getPropertyNames` leaves that getter out.
  test("still travels when its data are of no known kind", () => {
    const supports = [patientSupport({}), cardSupport({ AmcCode: "1" }), adriSupport(serviceOfYear(1, 2024))];
    const kinds = supports.map((support) => AmcSupportType[support.amcSupportType]);
    expect(kinds).toEqual(["Attestation", "VitaleAmc", "VitaleBeneficiaryAmoService"]);
    const odd = cardSupport({ DataType: AmcDataType.Mutual | AmcDataType.Amc });
    expect(() => odd.amcSupportType).toThrow(InvalidEnumException);
    expect(asSent(odd).DataType).toBe(3);
  });
});

describe("the version of the formula", () => {
  // The new formula has no version yet. Under "saved", the Id that the version came with, it
  // receives "f1" when it is sent; under "other" it is a new record and stays without one. The
  // copy is made before the original is sent, so it has to settle this from the members it took
  // over.
  test.each([
    ["saved", "f1"],
    ["other", null],
  ])("that is chosen anew under the Id %j is %j", (Id, version) => {
    const support = saved();
    support.AmcSupportFormula = Object.assign(new AmcSupportFormula(), { Id });
    const copy = buildWithProperties(support, PatientAmcSupport);
    expect([copy, support].map((each) => asSent(each).AmcSupportFormula.TimeStampDatas)).toEqual([version, version]);
  });

  // Here the received formula itself changes its Id and still carries "f1". A copy must not take
  // "new" for the Id that the version came with: it keeps "saved", sees the difference on sending
  // and drops the version, as the original does.
  test("is dropped when the formula gets a new Id, also in a later copy", () => {
    const support = saved();
    Object.assign(support.AmcSupportFormula ?? {}, { Id: "new" });
    const copy = buildWithProperties(support, PrescriptionAmcSupport);
    expect([copy, support].map((each) => asSent(each).AmcSupportFormula.TimeStampDatas)).toEqual([null, null]);
  });

  // The attestation is a new record, so it gets a fresh GUID that its formula shares, and both
  // versions are null. The final check makes sure that the copy's formula isn't the original's
  // object, which would have lost its Id and version.
  test("doesn't go with an attestation made of a saved support", () => {
    const support = saved();
    const json = asSent(support.toAttestationAmcSupport());
    expect(json.Id).toMatch(/^[\da-f-]{36}$/i);
    expect(json).toMatchObject({
      RightsSupportType: RightsSupportType.OrganizationCertificate,
      TimeStampDatas: null,
      Mutnum: "12345678",
      AmcSupportFormulaId: json.Id,
      AmcSupportFormula: { Id: json.Id, TimeStampDatas: null, FormulaCode: "052" },
    });
    expect(asSent(support)).toMatchObject({ Id: "saved", AmcSupportFormula: { Id: "saved", TimeStampDatas: "f1" } });
  });
});

describe("copies", () => {
  // With no formula object, `AmcSupportFormulaId` falls back to the stored Id. The copy under an
  // identity of its own must clear it, or it would point to the formula of the first record.
  test("a record of its own doesn't name a formula of the former one, which it doesn't hold", () => {
    const support = buildWithProperties({ ...received, AmcSupportFormula: null }, PatientAmcSupport);
    expect([support, ownCopyOf(support)].map((each) => asSent(each).AmcSupportFormulaId)).toEqual(["saved", null]);
  });

  // The source was `PatientFile` and isn't carried over. The target class sets none itself, so it
  // is left at `None`.
  test("a clone keeps the Id and the observability, but not the source", () => {
    const clone = toObservable(saved()).memberwiseCloneTo(AmcSupportFromServer);
    expect([clone.Id, clone.getOriginalMutnum(), isObservableObject(clone)]).toEqual(["saved", "12345678", true]);
    expect(clone.RightsSupportType).toBe(RightsSupportType.None);
  });

  // Null means that there is nothing to take over, and the support keeps its convention. A support
  // without a formula is different: it clears the formula, its Id and the convention key together,
  // so that no key is left from a formula that is gone.
  test("taking over from a support without a formula leaves no trace of the old one", () => {
    const support = saved();
    support.applyAmcSupportFormula(null);
    expect(support.SelectedConventionCompositeKey).toBe("key");
    support.applyAmcSupportFormula(patientSupport({}));
    expect(asSent(support)).toMatchObject({
      AmcSupportFormula: null,
      AmcSupportFormulaId: null,
      SelectedConventionCompositeKey: "",
    });
  });

  // The fixture gives the number alone; the conversion derives both the scheme and the content
  // from it.
  test("an attestation names the scheme of its reserved number", () => {
    const copy = adriSupport({ mutnum: "75500025" }).toAttestationAmcSupport();
    expect(copy).toMatchObject({ CmuOrAmeType: CmuOrAmeType.AmeB, ContentType: AmcSupportContentType.AmeB });
    expect(copy.getOriginalMutnum()).toBe("75500025");
  });
});

describe("merging with the card", () => {
  // The period has no end, so it covers June 2024, while the service that `card` adds ended in
  // 2020.
  const renewed = [new RightsPeriod(new Date(2024, 0, 1), null)];
  const card = () => cardSupport({ mutnum: "12345678", rightsPeriods: renewed, ...serviceOfYear(10, 2020) });

  // The stored period ended in 2023, so the rights can be open in June 2024 through the card's
  // list alone. The service counts as present although its dates have passed. Merging must work on
  // a copy: the stored support sends the same JSON as before and remains closed.
  test("the card's own complementary takes its periods and its service, and keeps what was entered", () => {
    const stored = cardSupport({ mutnum: "12345678", ...rightsOfYear(2023), PecReference: "PEC" });
    const before = asSent(stored);
    const merged = stored.getMergedAmcSupport(card(), june);
    expect([merged.isRightsOpened(june), merged.isBeneficiaryAmoService(), merged.isVitaleCardAmcSupport()]).toEqual([
      true,
      true,
      true,
    ]);
    expect(merged.PecReference).toBe("PEC");
    expect([asSent(stored), stored.isRightsOpened(june)]).toEqual([before, false]);
  });

  // Without a list in `rightsPeriods`, the single period of the support that was read has to be
  // used instead.
  test("takes the period of a mutual that was read without a list", () => {
    const stored = cardSupport({ mutnum: "12345678", ...rightsOfYear(2023) });
    const read = cardSupport({ mutnum: "12345678", ...rightsOfYear(2024) });
    expect(stored.getMergedAmcSupport(read, june).isRightsOpened(june)).toBe(true);
  });

  // In these cases the card must not renew anything: the period was forced, the mutual number
  // differs, or the support isn't the card's own. The text of the 2023 period shows that neither
  // the dates nor the list were replaced.
  test.each([
    ["a forced period", () => cardSupport({ mutnum: "12345678", ...rightsOfYear(2023), RightsPeriodForcing: true })],
    ["another mutual", () => cardSupport({ mutnum: "87654321", ...rightsOfYear(2023) })],
    ["an attestation", () => patientSupport({ mutnum: "12345678", ...rightsOfYear(2023) })],
  ])("%s keeps its own rights", (_, support) => {
    expect(support().getMergedAmcSupport(card(), june).getNearestRightsPeriodText(june)).toBe(
      "du 01/01/2023 au 31/12/2023",
    );
  });

  // The flow is set before the merge and has to pass to the new object. Under the standard
  // procedure the ACS number 11111119 then requires an attestation.
  test("ADRi data become an attestation, under the invoice's ACS flow", () => {
    const support = adriSupport({ mutnum: "11111119" });
    support.setDesiredAcsTpiFlowType(eAcsTpiFlowType.StandardSvProcedure);
    const merged = support.getMergedAmcSupport(card(), june);
    expect(merged).toBeInstanceOf(PrescriptionAmcSupport);
    expect(merged.getComputedManagementType()).toBe(AmcManagementType.AttestationRequired);
  });
});

// The same code "987" gives FSE under "RO" and DRE under "MU". A blank end point is left out along
// with its separator, so the second line shows just "MU". Without a convention type the flow can't
// be told.
test.each([
  [{ ConventionType: "RO", AmcCode: "987", SecondaryEndPoint: "017510001" }, "FSE", "RO / 017510001"],
  [{ ConventionType: "MU", AmcCode: "987", SecondaryEndPoint: " " }, "DRE", "MU"],
  [{ AmcCode: " " }, "???", ""],
])("the list line of the insurer %j", (fields, flow, criteria) => {
  const item = buildWithProperties({ Name: "MUTUELLE D'ARGENT", ...fields }, AmcListItem);
  expect([item.uiGetFormattedName(), item.uiGetFlowTypeText(), item.uiGetCriteriaText()]).toEqual([
    "Mutuelle D'Argent",
    flow,
    criteria,
  ]);
});
