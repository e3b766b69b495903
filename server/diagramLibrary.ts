/** The script that draws diagrams. The app's web view loads it from its server. */
import { createReadStream } from "node:fs";
import type { ServerResponse } from "node:http";
import { createRequire } from "node:module";

export const DIAGRAM_LIBRARY_PATH = "/api/v1/assets/mermaid.js";

export function serveDiagramLibrary(response: ServerResponse) {
  const library = createRequire(import.meta.url).resolve("mermaid/dist/mermaid.min.js");
  response.writeHead(200, { "content-type": "text/javascript", "cache-control": "max-age=86400" });
  createReadStream(library).pipe(response);
}
