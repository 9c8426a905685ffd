/** Replaces "{0}", "{1}" and so on by the values. A placeholder without its value shows as "undefined". */
export const formatText = (mask: string, ...values: readonly unknown[]): string =>
  mask.replace(/\{(\d+)\}/g, (_placeholder, position: string) => String(Reflect.get(values, position)));
