interface Thrown {
  readonly name?: string;
  readonly message: string;
  readonly stack?: string;
}

/** What a caught value tells of itself. A script may throw anything, such as a text or nothing at all. */
export function describeThrown(thrown: unknown): Thrown {
  const { name, message = String(thrown), stack }: Partial<Error> = Object(thrown);
  return { name, message, stack };
}
