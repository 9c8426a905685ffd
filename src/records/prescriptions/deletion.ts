import { TsRuntimeModeHelper } from "../../foundation/environment/TsRuntimeMode.js";
import { replace } from "../../foundation/lists/editing.js";
import { globals } from "../../shared.js";
import type { WithIsDeletedMedicalObject } from "./WithIsDeletedMedicalObject.js";

/** Only the phones' server reads the flag. That of web pages deletes what a list no longer holds. */
export const isDeletionFlagSent = (): boolean =>
  TsRuntimeModeHelper.isRuntimeNativeEmbedded(globals.KelmConfig.tsRuntimeMode);

export const notDeleted = <T extends WithIsDeletedMedicalObject>(records: readonly T[] | null | undefined): T[] =>
  records?.filter((record) => !record.isDeleted) ?? [];

/** Deletes records of a list. Those that the server must still hear of stay in it, flagged by `flag`. */
export function deleteRecords<T extends WithIsDeletedMedicalObject>(
  records: T[],
  isToDelete: (record: T) => boolean,
  flag: (record: T) => void,
): void {
  const kept = records.filter((record) => !isToDelete(record) || (!record.isNew() && isDeletionFlagSent()));
  for (const record of kept.filter(isToDelete)) flag(record);
  replace(records, kept);
}
