import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { DeleteItemResult } from "./DeleteItemResult.js";

/** What an edition popup needs of its view model. */
export interface RecordEditor<Entity> {
  model: Entity;
}

export interface SavingOptions<Entity, Saved> {
  /** Receives the saved record once the popup has closed, or the box of a failure, which leaves the popup open. */
  saved(mbi: MessageBoxInfo | null, item: Saved | null): void;
  /** Comes before the popup opens. */
  buildedViewModel?(viewModel: RecordEditor<Entity>): void;
  /** Comes before each save. */
  preparedModelToSave?(viewModel: RecordEditor<Entity>): void;
  dynamicSize?: boolean;
  saveTextButton?: string;
}

export interface CreationOptions<Entity, Saved> extends SavingOptions<Entity, Saved> {
  /** Starts from the record whose identifier is `copyId`. */
  copy?: boolean;
  copyId?: string | null;
}

export interface EditionOptions<Entity, Saved> extends SavingOptions<Entity, Saved> {
  modelIdOrInstance: string | Entity;
  isReadOnly?: boolean;
  canceled?(): void;
  /** With it the popup offers deletion. Receives null once the popup has closed, or the box of a failure. */
  deleted?(mbi: MessageBoxInfo | null): void;
}

export interface DeletionOutcome {
  mbi: MessageBoxInfo | null;
  result: DeleteItemResult;
}

/** The record, or the box that says why there is none. */
export interface LookupOutcome<Entity> {
  mbi: MessageBoxInfo | null;
  model: Entity | null;
}
