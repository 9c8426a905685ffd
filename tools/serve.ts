import { createReadStream, existsSync, statSync } from "node:fs";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join, resolve, sep } from "node:path";

const contentTypes: Record<string, string> = { ".html": "text/html", ".js": "text/javascript" };

/** Serves a folder on this machine only. */
export function serve(folder: string, port = 0): Promise<Server> {
  const root = resolve(folder);
  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? "/", "http://localhost");
    const file = join(root, pathname);
    if (!file.startsWith(root + sep) || !existsSync(file) || !statSync(file).isFile()) {
      response.writeHead(404).end();
      return;
    }
    response.writeHead(200, { "Content-Type": `${contentTypes[extname(file)] ?? "text/plain"}; charset=utf-8` });
    createReadStream(file).pipe(response);
  });
  return new Promise((done, fail) => {
    server.once("error", fail);
    server.listen(port, "localhost", () => done(server));
  });
}

export const addressOf = (server: Server): string => `http://localhost:${(server.address() as AddressInfo).port}/`;

if (process.argv[1] && resolve(process.argv[1]) === resolve("tools/serve.ts")) {
  const server = await serve("dist", Number(process.env.PORT ?? 8080));
  console.log(`${addressOf(server)}bridge/mob.index.html`);
}
