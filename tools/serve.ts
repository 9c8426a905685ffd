import { createReadStream, existsSync, readFileSync, statSync } from "node:fs";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join, resolve, sep } from "node:path";

const testPage = "bridge/mob.index.html";
const contentTypes: Record<string, string> = { ".html": "text/html", ".js": "text/javascript" };

/** Serves a folder on this machine only. A host script runs at the end of each page, as a native host would add it. */
export function serve(folder: string, port = 0, hostScript?: string): Promise<Server> {
  const root = resolve(folder);
  const server = createServer((request, response) => {
    // Not read as a URL, for which "//" is an invalid address.
    const [path = ""] = (request.url ?? "").split("?");
    if (/^\/*$/.test(path)) {
      response.writeHead(302, { Location: `/${testPage}` }).end();
      return;
    }
    const file = join(root, path);
    if (!file.startsWith(root + sep) || !existsSync(file) || !statSync(file).isFile()) {
      response.writeHead(404).end();
      return;
    }
    response.writeHead(200, { "Content-Type": `${contentTypes[extname(file)] ?? "text/plain"}; charset=utf-8` });
    if (hostScript && extname(file) === ".html") {
      response.end(`${readFileSync(file)}<script>${readFileSync(hostScript)}</script>`);
    } else createReadStream(file).pipe(response);
  });
  return new Promise((done, fail) => {
    server.once("error", fail);
    server.listen(port, "localhost", () => done(server));
  });
}

/** The package with a host that a developer plays by hand. */
export const serveTestPage = (port = 0): Promise<Server> => serve("dist", port, "examples/browserHost.js");

export const addressOf = (server: Server): string => `http://localhost:${(server.address() as AddressInfo).port}/`;

if (process.argv[1] && resolve(process.argv[1]) === resolve("tools/serve.ts")) {
  const server = await serveTestPage(Number(process.env.PORT ?? 8080));
  console.log(`${addressOf(server)}${testPage}`);
}
