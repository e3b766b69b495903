/** Serves the exported web app. Unknown paths get its page, because the app routes them itself. */
import { createReadStream } from "node:fs";
import { stat } from "node:fs/promises";
import type { ServerResponse } from "node:http";
import { extname, join, normalize, resolve } from "node:path";

const ROOT = resolve(process.env.WEB_APP ?? "dist");
/** Where the newest app is, while `npm start` runs. */
const { NEWEST_APP } = process.env;

const MEDIA_TYPES: Record<string, string> = {
  ".css": "text/css",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".js": "text/javascript",
  ".json": "application/json",
  ".mp3": "audio/mpeg",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".ttf": "font/ttf",
  ".wav": "audio/wav",
  ".woff2": "font/woff2",
};

export async function serveWebApp({ pathname, search }: URL, response: ServerResponse) {
  if (NEWEST_APP) {
    return void response.writeHead(302, { location: NEWEST_APP + pathname + search }).end();
  }
  const wanted = join(ROOT, normalize(decodeURIComponent(pathname)));
  const file =
    wanted.startsWith(ROOT) && (await isFile(wanted)) ? wanted : join(ROOT, "index.html");
  if (!(await isFile(file))) {
    response.writeHead(200, { "content-type": "text/plain" });
    response.end("This server answers. `npm start` brings the app as well.");
    return;
  }
  const type = MEDIA_TYPES[extname(file)] ?? "application/octet-stream";
  const isNamedByContent = file.startsWith(join(ROOT, "_expo", "static"));
  const kept = isNamedByContent ? "max-age=31536000, immutable" : "no-cache";
  response.writeHead(200, { "content-type": type, "cache-control": kept });
  createReadStream(file).pipe(response);
}

async function isFile(path: string) {
  return (await stat(path).catch(() => undefined))?.isFile() ?? false;
}
