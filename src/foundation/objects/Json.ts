/**
 * The text of a request: every object is written once, at its first place, so that cycles are harmless.
 * With `replace`, an object that has a view of itself for the server (`jsonReplacer`) is written as that view.
 */
export function buildParamJSon(value: unknown, replace = true): string {
  const written = new Set<object>();
  return JSON.stringify(value, (_name, member: unknown) => {
    if (typeof member !== "object" || member === null) return member;
    if (written.has(member)) return undefined;
    written.add(member);
    return replace && "jsonReplacer" in member && typeof member.jsonReplacer === "function"
      ? member.jsonReplacer()
      : member;
  });
}
