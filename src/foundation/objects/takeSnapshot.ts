/**
 * Notes the fields of an object, and of the lists and the parts that it leads to. The function that it gives writes
 * them back into the same objects, and tells no listener.
 */
export function takeSnapshot(root: object, isPart: (value: object) => boolean): () => void {
  const noted = new Map<object, object>([[root, { ...root }]]);
  for (const fields of noted.values()) {
    for (const value of Object.values(fields)) {
      if (typeof value !== "object" || !value || noted.has(value)) continue;
      if (Array.isArray(value)) noted.set(value, { ...value, length: value.length });
      else if (isPart(value)) noted.set(value, { ...value });
    }
  }
  return () => {
    for (const [target, fields] of noted) {
      for (const name of Object.keys(target)) if (!Object.hasOwn(fields, name)) Reflect.deleteProperty(target, name);
      for (const [name, value] of Object.entries(fields)) Reflect.set(target, name, value);
    }
  };
}
