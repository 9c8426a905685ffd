import type { ComputedMockOptions } from "../server/PerformPostMockOptions.js";

/** The canned answer to a path, which is recognised by its ending. The parameters are those that its sender gives. */
export const answerTo = <Params>(
  path: string,
  respond: (params: Params, url: string) => object | Promise<object>,
): ComputedMockOptions => ({
  filter: ({ url }) => url.endsWith(path),
  response: ({ url, params }) => respond((params ?? {}) as Params, url),
});
