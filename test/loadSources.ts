import { findSourceMap } from "node:module";
import { fileURLToPath } from "node:url";
import { register } from "tsx/esm/api";
import { installSourcemapsSupport } from "vite-node/source-map";

// Node itself loads the engine, since tsx keeps what it has compiled. Vite would compile 2,000 files at each start.
register();

const toPath = (source: string) => (source.startsWith("file:") ? fileURLToPath(source) : source);

// Without these maps a stack trace would name the compiled lines.
installSourcemapsSupport({
  getSourceMap(source) {
    const map = findSourceMap(source)?.payload;
    return map && { ...map, version: 3, sources: map.sources.map(toPath) };
  },
});
