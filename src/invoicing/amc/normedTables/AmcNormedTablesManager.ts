/*
 * Keeps an invoicing's tables in memory, searches them for the conventions that suit a support,
 * and puts saved or edited rows back into them. A search checks the support, hands the tables to
 * `ConventionSearch`, then keeps the rows whose agreement type fits the service. Rows are shared
 * rather than copied: the operator code that a search writes is on the table's own rows, and a
 * save must carry it over to the row that comes back. The criteria and the alert work on the
 * remembered support, so a check or a search has to come first.
 */
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import type { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import { AmcCorrespondence } from "../../../records/amc/normedFiles/AmcCorrespondence.js";
import { AmcGrouping } from "../../../records/amc/normedFiles/AmcGrouping.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { CtorMappingInfoArray } from "../../../records/core/CtorMappingInfo.js";
import { engine, globals } from "../../../shared.js";
import { type AccessCriteria, getAccessCriteria, isUnsearchable } from "./accessCriteria.js";
import { ConventionSearch } from "./ConventionSearch.js";
import { describeSeveralCorrespondences, findCorrespondences, isCorrespondenceRequired } from "./correspondences.js";
import type { NormedTables } from "./NormedTables.js";

/**
 * The convention may be there even when `success` is false: a save that met a conflict passes the
 * server's copy.
 */
type ConventionCallback = (success: boolean, convention: AmcConvention | null) => void;

/**
 * Runs on the result of the search, so a row dropped here doesn't cause a second try with wider
 * conditions. A service without an entry, such as `None`, is refused with an error that names the
 * enum.
 */
const keepForService = chooseBy<AmcThirdPayingService, AmcConvention[], [AmcConvention[]]>(
  "svEnums.AmcThirdPayingService",
  {
    [AmcThirdPayingService.BothThirdPaying]: (conventions) => conventions,
    [AmcThirdPayingService.ThirdPaying]: (conventions) => conventions.filter((row) => row.isThirdPaying()),
    [AmcThirdPayingService.OffThirdPaying]: (conventions) => conventions.filter((row) => row.isOffThirdPaying()),
  },
);

/**
 * The practice's tables of conventions, groupings and correspondences, for a whole invoicing. It remembers the support
 * of the last check or search, for which it then gives the criteria and the alert. One without tables can only save.
 */
export class AmcNormedTablesManager extends ModelObject {
  /**
   * Null means not loaded, which stops a search; an empty list is a loaded table without rows.
   */
  private _conventions: AmcConvention[] | null = null;
  private _groupings: AmcGrouping[] | null = null;
  private _correspondences: AmcCorrespondence[] | null = null;
  /**
   * Set by `checkCorrespondences` and `getApplicableConventions`, and replaced by each later call
   * of either.
   */
  private _support: AmcSupportBase | null = null;

  /**
   * Maps the received names to the private lists and builds their rows as model objects, whose
   * methods the search relies on.
   */
  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      conventions: new CtorMappingInfoArray(AmcConvention, "_conventions"),
      groupings: new CtorMappingInfoArray(AmcGrouping, "_groupings"),
      correspondences: new CtorMappingInfoArray(AmcCorrespondence, "_correspondences"),
    };
  }

  /**
   * Gives the loaded list itself, so a later save or edit shows in it. Without tables it is a new
   * empty list at each call.
   */
  getAmcConventions(): AmcConvention[] {
    return this._conventions ?? [];
  }

  /** False where the support's mutual number leads to several insurers. */
  checkCorrespondences(support: AmcSupportBase): boolean {
    // Remembered before the correspondences are looked up, so that the alert can describe this
    // support when the answer is false.
    this._support = checked(support);
    // The tables are read only if the support needs a correspondence. None found is accepted as
    // well: the search then runs without an insurer's number.
    return !isCorrespondenceRequired(support) || findCorrespondences(this.getTables(), support).length <= 1;
  }

  showSeveralCorrespondencesAlert(callback: () => void): void {
    // The text is escaped before it goes to the message box, as it is built from the tables and
    // the support.
    const message = escapeText(describeSeveralCorrespondences(this.getTables(), checked(this._support)));
    showAndCallback(message, "Table de correspondances invalide", MessageBoxButtons.Ok, MessageBoxIcon.Error, () =>
      callback(),
    );
  }

  /**
   * Throws if no support has been checked or searched yet.
   */
  getConventionAccessCriterions(): AccessCriteria {
    return getAccessCriteria(checked(this._support));
  }

  /** The table's own rows, which hold this search's operator code until the next search finds them. */
  getApplicableConventions(
    support: AmcSupportBase,
    service: AmcThirdPayingService,
    category: CategoryCode,
  ): AmcConvention[] {
    // Comes before the support is remembered: if the tables aren't loaded, the call throws and the
    // previous support stays.
    const tables = this.getTables();
    this._support = checked(support);
    if (support.isSingleManagement() || support.isSeparateManagement()) {
      return keepForService(service, new ConventionSearch(tables, support, category).run());
    }
    // The empty list still goes through the filter, so a service without an entry is refused here
    // as in a real search.
    if (isUnsearchable(support)) return keepForService(service, []);
    throw new InvalidOperationException(
      "Le mode de gestion unique ou séparée n'est pas clairement défini sur le support AMC.",
    );
  }

  /** Searches again, which renews the operator code. Several conventions with the key are an error. */
  getApplicableConventionFromCompositeKey(
    support: AmcSupportBase,
    service: AmcThirdPayingService,
    category: CategoryCode,
    key: string,
  ): AmcConvention | null {
    const conventions = this.getApplicableConventions(support, service, category);
    // The key is compared within the rows kept for this service, so a convention that is in the
    // table but doesn't suit the support gives null.
    return singleOrDefault(conventions, null, (convention) => convention.getCompositeKey() === key);
  }

  isConventionApplicable(
    support: AmcSupportBase,
    service: AmcThirdPayingService,
    category: CategoryCode,
    conventionOrKey: AmcConvention | string,
  ): boolean {
    // A convention is reduced to its key, so an older copy of a row matches as long as its key
    // hasn't changed, even if it is another object.
    const key = typeof conventionOrKey === "string" ? conventionOrKey : conventionOrKey.getCompositeKey();
    return this.getApplicableConventionFromCompositeKey(support, service, category, key) !== null;
  }

  /**
   * Replaces the row with the same `Id` in place, which keeps the order of the table. A convention
   * whose `Id` isn't loaded is not added, and without tables nothing happens.
   */
  updateConventionToLoaded(convention: AmcConvention): void {
    const conventions = this.getAmcConventions();
    const index = conventions.findIndex(({ Id }) => Id === convention.Id);
    if (index >= 0) conventions.splice(index, 1, convention);
  }

  /** After a failure, which it shows, the callback gets the server's copy if there was a conflict. */
  updateConventionToDB(convention: AmcConvention, force: boolean, callback: ConventionCallback): void {
    // Kept aside because the row in the reply need not carry it: the code comes from a search, not
    // from the saved data.
    const operatorCode = convention.ssvGroup1330_OperatorCode;
    const request = { url: "AmcConvention/SaveItem", params: { _toSave: convention }, dataClass: AmcConvention, force };
    globals.KelmTools.Ajax.saveItem(request, (result) => {
      if (!result.isSuccess()) {
        const serverCopy = result.ConcurrencyContext?.ServerItem;
        return result.showError(() => callback(false, serverCopy instanceof AmcConvention ? serverCopy : null));
      }
      // A reply without a row means that the convention that was sent stands as saved.
      const saved = result.Item ?? convention;
      saved.ssvGroup1330_OperatorCode = operatorCode;
      // Done before the callback, so that the caller already finds the saved row in the table.
      this.updateConventionToLoaded(saved);
      callback(true, saved);
    });
  }

  /** The edited convention only replaces the loaded one: it isn't saved. */
  editAmcConvention(convention: AmcConvention, callback: ConventionCallback): void {
    guarded(callback, [false, null], (done, resume) =>
      engine.UiProvider.singleton.engine2ui.openEditAmcConventionRequired(
        convention,
        resume((success, answer) => {
          // A refusal and a success without an answer are reported alike, and the table isn't
          // touched.
          if (!success || !answer) return done(false, null);
          // The host answers with plain data.
          const edited = buildWithProperties(answer, AmcConvention);
          // The new row has no code from a search of its own yet; the next search that finds it
          // writes one.
          this.updateConventionToLoaded(edited);
          done(true, edited);
        }),
      ),
    );
  }

  /**
   * All three lists must be there, even for a search that would need only one of them.
   */
  private getTables(): NormedTables {
    const { _conventions: conventions, _groupings: groupings, _correspondences: correspondences } = this;
    if (conventions && groupings && correspondences) return { conventions, groupings, correspondences };
    throw new NullReferenceException(
      "Les listes de conventions, regroupements et correspondances doivent d'abord être chargées.",
    );
  }
}

/**
 * Refuses a support without its mandatory insurer at the entry, since the criteria of single
 * management are built from that insurer's code.
 */
function checked(support: AmcSupportBase | null): AmcSupportBase {
  if (!support) throw new ArgumentNullException("amcSupport");
  if (support.isAmoSupportSetted()) return support;
  throw new NullReferenceException("La propriété amoSupport de amcSupport n'a pas été affectée.");
}
