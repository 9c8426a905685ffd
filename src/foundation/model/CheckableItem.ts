import { ObservableModelObject } from "./ObservableModelObject.js";

/** The state of a row's check box. None of it travels. */
export interface Checkable {
  id: string;
  /** Rows of one group other than 0 are checked together. */
  groupId: number;
  isLocked: boolean;
  isChecked: boolean;
  /** Whether the row shows a check box at all. */
  isCheckable: boolean;
  /** Tells the user why a locked row can't be changed. */
  lockedMessage: string;
}

export const ICheckableItemProperties = {
  ID: "id",
  GROUP_ID: "groupId",
  IS_LOCKED: "isLocked",
  IS_CHECKED: "isChecked",
  IS_CHECKABLE: "isCheckable",
  LOCKED_MESSAGE: "lockedMessage",
} as const satisfies Record<string, keyof Checkable>;

/** A list row with a check box. It is locked and shows no box until its owner says otherwise. */
export class CheckableItem extends ObservableModelObject implements Checkable {
  declare id: string;
  declare groupId: number;
  declare isLocked: boolean;
  declare isChecked: boolean;
  declare isCheckable: boolean;
  declare lockedMessage: string;

  constructor() {
    super();
    CheckableItem.init(this);
  }

  /** Also for rows that derive from another class. */
  static init(target: Partial<Checkable>): void {
    Object.assign(target, {
      id: "",
      groupId: 0,
      isLocked: true,
      isChecked: false,
      isCheckable: false,
      lockedMessage: "",
    });
  }

  /** Even an empty message locks the row, so a subclass whose rows are usable unlocks them after this. */
  override finalizeCtorMappings(): void {
    this.isLocked = this.lockedMessage != null || this.isLocked === true;
    this.lockedMessage ??= "";
    this.isCheckable ??= false;
    this.isChecked ??= false;
    this.groupId ??= 0;
  }
}
