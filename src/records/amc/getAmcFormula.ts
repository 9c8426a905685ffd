export const getAmcFormula = <T extends { readonly Code?: string | null }>(
  amcFormulas: readonly T[],
  code: string | null | undefined,
): T | null => (code == null ? null : (amcFormulas.find(({ Code }) => Code === code) ?? null));
