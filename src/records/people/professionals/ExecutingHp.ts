/** An executing professional among whom the user chooses when acts are keyed in. */
export class ExecutingHp {
  HpExecuteId: string | null = null;
  FullName: string | null = null;
}
