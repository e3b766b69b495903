/** The page that draws a diagram, and what it tells the app. */
import type { chatMermaidConfig } from "../links/diagramFence";

const DIAGRAM_SCRIPT_PATH = "/api/v1/assets/mermaid.js";
/** A higher one is no diagram that anybody could read. */
const MAX_DIAGRAM_HEIGHT = 10_000;

export type DiagramMessage = { type: "drawn"; height: number } | { type: "failed" };

export const diagramScriptUrl = (apiBase: string) =>
  new URL(DIAGRAM_SCRIPT_PATH, apiBase).toString();

/** It loads the diagram library and nothing else. */
export function diagramDocument(scriptUrl: string): string {
  const script = attribute(scriptUrl);
  const policy = [
    "default-src 'none'",
    `script-src ${script}`,
    "style-src 'unsafe-inline'",
    "img-src data:",
    "base-uri 'none'",
    "form-action 'none'",
  ].join("; ");
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<meta http-equiv="Content-Security-Policy" content="${policy}">
<style>
html, body { margin: 0; padding: 0; background: transparent; overflow-x: auto; overflow-y: hidden }
svg { display: block; margin: 0 auto; max-width: 100%; height: auto }
</style>
<script src="${script}"></script>
</head>
<body><div id="diagram"></div></body>
</html>`;
}

const attribute = (text: string) =>
  text.replace(/&/g, "&amp;").replace(/"/g, "&quot;").replace(/</g, "&lt;");

/**
 * Runs when the page has loaded. A wide diagram shrinks to four fifths at the most and can then be
 * pushed sideways, so that its text stays readable. Links in a diagram lead nowhere.
 */
export const diagramBootScript = (
  source: string,
  configuration: ReturnType<typeof chatMermaidConfig>,
) => `
const post = (message) => window.ReactNativeWebView.postMessage(JSON.stringify(message));
const fail = () => post({ type: "failed" });
const source = ${JSON.stringify(source)};
const container = document.getElementById("diagram");
container.addEventListener("click", (event) => event.preventDefault(), true);
const draw = async () => {
  window.mermaid.initialize(${JSON.stringify(configuration)});
  if (!(await window.mermaid.parse(source, { suppressErrors: true }))) return fail();
  const { svg } = await window.mermaid.render("tuvi-diagram", source);
  container.innerHTML = svg;
  const drawn = container.querySelector("svg");
  const width = drawn && drawn.viewBox.baseVal ? drawn.viewBox.baseVal.width : 0;
  if (width > 0) drawn.style.minWidth = Math.ceil(0.8 * width) + "px";
  const measure = () =>
    post({ type: "drawn", height: Math.ceil(container.getBoundingClientRect().height) });
  measure();
  if (window.ResizeObserver) new ResizeObserver(measure).observe(container);
};
if (window.mermaid) draw().catch(fail);
else fail();`;

/** Nothing for a text that is no message of the page. */
export function parseDiagramMessage(text: string): DiagramMessage | undefined {
  const { type, height } = record(text);
  if (type === "failed") return { type };
  if (type !== "drawn" || typeof height !== "number" || !(height > 0)) return undefined;
  if (!Number.isFinite(height)) return undefined;
  return height > MAX_DIAGRAM_HEIGHT ? { type: "failed" } : { type, height };
}

function record(text: string): Record<string, unknown> {
  try {
    return Object(JSON.parse(text));
  } catch {
    return {};
  }
}
