/** What the mockers call of a scenario's test runner. */
export interface Assertions {
  /** Called with true, to record that something expected has happened. */
  ok(condition: boolean, message: string): void;
  equal(actual: unknown, expected: unknown, message: string): void;
}
