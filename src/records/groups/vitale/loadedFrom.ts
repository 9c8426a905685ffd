/** The record, once it has read its group. */
export function loadedFrom<G, R extends { loadFromFsvGroup(group: G): void }>(group: G, record: R): R {
  record.loadFromFsvGroup(group);
  return record;
}
