import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { addChangeListener } from "../../../platform/changes.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { globals } from "../../../shared.js";

/** The members of an invoicing's options that the list of professionals edits. */
interface HpChoice {
  invoicingHpExecuteMode: eInvoicingHpExecuteMode;
  selectedHpExecutes: HpExecute[];
  uiHpMultiSelectEnabled?: boolean;
}

type LoadedFilter = ((hpExecutes: HpExecute[]) => HpExecute[]) | null;

interface HpMultiSelect {
  /** All that it lists. */
  data(): readonly HpExecute[];
  /** Selects by identifiers. */
  value(ids: (string | null)[]): void;
  trigger(event: "change"): void;
  /** Those that are selected. */
  dataItems(): readonly HpExecute[];
}

/** The list controls of web pages. */
export interface ListControls {
  buildHpExecuteMultiSelect(settings: {
    element: unknown;
    placeholder: string;
    width: number;
    loadedFilter: LoadedFilter;
    withInactif: boolean;
    onSelected(selection: HpExecute[]): void;
    onDataBound(): void;
  }): HpMultiSelect;
  uiMultiSelectClear(name: string): void;
}

/** Drives the list in which the user of a web page chooses the professionals to invoice for. */
export class InvoicingHpExecuteManager {
  hpMultiSelect: HpMultiSelect | null = null;

  constructor(
    readonly model: HpChoice,
    readonly element: unknown,
  ) {}

  init(withInactif: boolean, loadedFilter: LoadedFilter, dataBoundCallback?: (() => void) | null): void {
    this.buildHpMultiSelect(withInactif, loadedFilter, dataBoundCallback);
    addChangeListener(this.model, ({ field }) => {
      if (field === "invoicingHpExecuteMode") this.followMode();
    });
  }

  buildHpMultiSelect(withInactif: boolean, loadedFilter: LoadedFilter, dataBoundCallback?: (() => void) | null): void {
    let isLoadedEarly = false;
    const onDataBound = () => {
      // A control that has its data at hand says so before it is returned.
      isLoadedEarly = !this.hpMultiSelect;
      if (isLoadedEarly) return;
      this.setPreselectedHpExecutes();
      dataBoundCallback?.();
    };
    this.hpMultiSelect = null;
    this.hpMultiSelect = listControls().buildHpExecuteMultiSelect({
      element: this.element,
      placeholder: `Sélectionnez les ${globals.KelmConfig.getProfessionName(false, true, true)} à facturer...`,
      width: 342,
      loadedFilter,
      withInactif,
      onSelected: (selection) => this.onHpExecutesChanged(selection),
      onDataBound,
    });
    if (isLoadedEarly) onDataBound();
  }

  /** Everybody, or the pairs that the logged user is the holder of. */
  setPreselectedHpExecutes(): void {
    const list = this.hpMultiSelect;
    if (!list) return;
    if (!this.isForAll()) {
      const own = list.data().filter(({ HolderHpId }) => HolderHpId === globals.KelmConfig.logedHpId);
      list.value(own.map(({ Id }) => Id));
      list.trigger("change");
    }
    this.onHpExecutesChanged(this.isForAll() ? list.data() : list.dataItems());
  }

  /** A copy, so that later changes to the selection leave the control's data alone. */
  onHpExecutesChanged(selection: readonly HpExecute[]): void {
    setPropertyValue(this.model, "selectedHpExecutes", [...selection]);
  }

  private isForAll(): boolean {
    return this.model.invoicingHpExecuteMode === eInvoicingHpExecuteMode.AllHp;
  }

  private followMode(): void {
    const isForAll = this.isForAll();
    if (isForAll) listControls().uiMultiSelectClear("hpMultiSelect");
    setPropertyValue(this.model, "uiHpMultiSelectEnabled", !isForAll);
    this.onHpExecutesChanged((isForAll && this.hpMultiSelect?.data()) || []);
  }
}

function listControls(): ListControls {
  const controls = globals.kelm?.ui?.Helper;
  if (!controls) throw new NotImplementedException("Cette application n'a pas de liste des professionnels à facturer.");
  return controls;
}
