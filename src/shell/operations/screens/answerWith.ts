import type { ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";

/** What a host answers to a screen. It may leave out any member, or send null instead of a reply. */
export type Reply<Members = object> = Partial<{ success: boolean } & Members>;

/** A confirmation that lacks its value counts as cancelled. */
export function answerWith<T>(callback: ScreenAnswer<T>, { success }: Reply, value: T | null | undefined): void {
  if (success && value != null) callback(true, value);
  else callback(false, null);
}

/** Nothing for a position that the list doesn't have. */
export const itemAt = <T>(list: readonly T[], index: unknown): T | undefined =>
  typeof index === "number" ? list[index] : undefined;
