/** Code blocks that hold a diagram, and how the diagram library draws them in the chat's colours. */
import type { Tokens } from "@/ui/tokens/tokens";

export const isMermaidFence = (info = "") => /^\s*mermaid(?:\s|$)/i.test(info);

export const CHAT_DIAGRAM_FONT =
  'ui-sans-serif, system-ui, -apple-system, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif';

interface DiagramLook {
  fontFamily?: string;
  surface?: string;
}

/** A diagram comes from a bot: it may neither run anything nor change what stands here. */
const LOCKED = [
  "secure",
  "securityLevel",
  "startOnLoad",
  "maxTextSize",
  "suppressErrorRendering",
  "maxEdges",
  "htmlLabels",
  "themeCSS",
  "fontFamily",
  "altFontFamily",
];

export function chatMermaidConfig(
  palette: Tokens,
  colorScheme: "light" | "dark",
  { fontFamily = CHAT_DIAGRAM_FONT, surface = palette.card }: DiagramLook = {},
) {
  const darkMode = colorScheme === "dark";
  return {
    startOnLoad: false,
    securityLevel: "strict",
    secure: LOCKED,
    suppressErrorRendering: true,
    htmlLabels: false,
    flowchart: { htmlLabels: false },
    theme: "base",
    darkMode,
    fontFamily,
    themeVariables: { darkMode, fontFamily, fontSize: "14px", ...colors(palette, surface) },
  };
}

function colors(palette: Tokens, surface: string) {
  const roles: [color: string, names: string][] = [
    [surface, "background edgeLabelBackground sequenceNumberColor"],
    [
      palette.foreground,
      "textColor primaryTextColor secondaryTextColor tertiaryTextColor nodeTextColor titleColor noteTextColor actorTextColor signalColor signalTextColor labelTextColor loopTextColor",
    ],
    [
      palette.mutedForeground,
      "lineColor primaryBorderColor secondaryBorderColor tertiaryBorderColor nodeBorder clusterBorder noteBorderColor actorBorder actorLineColor labelBoxBorderColor activationBorderColor",
    ],
    [palette.accent, "primaryColor mainBkg actorBkg labelBoxBkgColor"],
    [palette.secondary, "secondaryColor tertiaryColor noteBkgColor activationBkgColor"],
    [palette.muted, "clusterBkg"],
    [palette.destructiveFill, "errorBkgColor"],
    [palette.destructiveForeground, "errorTextColor"],
  ];
  return Object.fromEntries(
    roles.flatMap(([color, names]) => names.split(" ").map((name) => [name, color])),
  );
}

export interface DiagramImage {
  src: string;
  width: number;
  height: number;
  alt: string;
}

/** A drawn diagram as an image of its natural size, or nothing when it names none. */
export function mermaidSvgImage(svg: string): DiagramImage | undefined {
  const start = svg.search(/<svg\b/);
  const end = svg.indexOf(">", start) + 1;
  if (start < 0 || end === 0) return undefined;
  const tag = svg.slice(start, end);
  const box =
    attribute(tag, "viewBox")
      ?.trim()
      .split(/[\s,]+/) ?? [];
  const [width = 0, height = 0] = box.slice(2).map(Number);
  if (!(width > 0 && height > 0)) return undefined;
  const sized = tag
    .replace(/\s(?:width|height)=(?:"[^"]*"|'[^']*')/g, "")
    .replace(/max-width:[^;"']*;?\s*/, "")
    .replace("<svg", `<svg width="${width}" height="${height}"`);
  return {
    src: `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.slice(0, start) + sized + svg.slice(end))}`,
    width: Math.ceil(width),
    height: Math.ceil(height),
    alt: title(svg) || "Diagram",
  };
}

const attribute = (tag: string, name: string) =>
  new RegExp(`\\s${name}=(?:"([^"]*)"|'([^']*)')`).exec(tag)?.slice(1).find(Boolean);

const ENTITIES: Record<string, string> = {
  "&amp;": "&",
  "&lt;": "<",
  "&gt;": ">",
  "&quot;": '"',
  "&#39;": "'",
};

function title(svg: string): string {
  const [opening = ""] = /<title\b[^>]*>/.exec(svg) ?? [];
  const start = svg.indexOf(opening) + opening.length;
  const text = opening ? svg.slice(start, svg.indexOf("</title>", start)) : "";
  return text.trim().replace(/&(?:amp|lt|gt|quot|#39);/g, (entity) => ENTITIES[entity] ?? entity);
}
