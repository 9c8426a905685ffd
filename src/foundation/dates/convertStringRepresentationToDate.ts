/** "9", "09", "930", "0930" and "09h30". */
const forms = [/^(\d\d?)$/, /^(\d\d?)(\d\d)$/, /^(\d\d).(\d\d)$/];

/** Today at a time that the user keyed in, or null. Too many hours or minutes carry over: "0975" is 10:15. */
export function convertStringRepresentationToDate(text: string | null | undefined): Date | null {
  const match = forms.map((form) => form.exec(text ?? "")).find(Boolean);
  if (!match) return null;
  const date = new Date();
  date.setHours(Number(match[1]), Number(match[2] ?? 0), 0, 0);
  return date;
}
