/**
 * Rewrites Markdown, which is written for the eye, into words to be read aloud. What is inserted is
 * in English whatever the app speaks.
 */

const CODE_LANGUAGES: Record<string, string> = {
  ts: "TypeScript",
  tsx: "TypeScript",
  js: "JavaScript",
  jsx: "JavaScript",
  py: "Python",
  sh: "shell",
  bash: "shell",
  zsh: "shell",
  json: "JSON",
  yml: "YAML",
  yaml: "YAML",
  sql: "SQL",
  rs: "Rust",
  go: "Go",
  swift: "Swift",
  diff: "diff",
};

/** A fenced block: its marks, the words after them, and what closes it. Unclosed, it takes all. */
export const CODE_BLOCK = "(?<![`~])(`{3,}|~{3,})(?![`~])([^`\\n]*)\\n[\\s\\S]*?(\\1|$)";
const codeBlocks = new RegExp(CODE_BLOCK, "g");

/** Brackets inside are left out, so that no search runs on over a text full of opened ones. */
const TARGET = "\\((?:[^()\\n]|\\([^()\\n]*\\))*\\)";
const images = new RegExp(`!\\[([^\\[\\]\\n]*)\\]${TARGET}`, "g");
const links = new RegExp(`\\[([^\\[\\]\\n]+)\\]${TARGET}`, "g");

const LONGEST_CODE = 40;

export function speakable(text: string | undefined): string {
  if (!text) return "";
  const lines = text
    .trim()
    .replace(codeBlocks, (_, __, info: string) => codeBlockName(info))
    .replace(images, (_, alt: string) => (alt ? `. (image: ${alt}) ` : ". (an image) "))
    .replace(links, "$1")
    .replace(/<https?:\/\/[^<>\s]+>|https?:\/\/\S+/g, " a link ")
    .split("\n");
  const spoken = tidy(lines.map(spokenLine).join("\n"));
  return hasWords(spoken) ? spoken : "";
}

export const hasWords = (text: string) => /[\p{L}\p{N}]/u.test(text);

function codeBlockName(info: string): string {
  const [word = ""] = info.trim().split(/\s/);
  const key = word.replace(/[^a-z0-9+#]/gi, "").toLowerCase();
  const language = Object.hasOwn(CODE_LANGUAGES, key) ? `${CODE_LANGUAGES[key]} ` : "";
  return `. (a ${language}code block) `;
}

function spokenLine(line: string): string {
  if (line.includes("|") && /^[|:\-\s]+$/.test(line)) return "";
  return withoutEmphasis(withoutMarkers(tableCells(line).replace(/`([^`]+)`/g, shortCode)))
    .replace(/\[[ xX]\]\s*/g, "")
    .replace(/(?<![\w.@/-])\/?(?:[\w.@-]+\/)+(?=[\w-][\w.-]*\.\w)/g, "")
    .replace(/[\u{1F000}-\u{1FAFF}\u2600-\u27BF\u2190-\u21FF\u2B00-\u2BFF]|[\uFE00-\uFE0F]/gu, "");
}

const shortCode = (_: string, code: string) =>
  code.length <= LONGEST_CODE ? code : " that snippet ";

function tableCells(line: string): string {
  const row = line.trim();
  if (row.length < 2 || !row.startsWith("|") || !row.endsWith("|")) return line;
  const cells = row.split("|").map((cell) => cell.trim());
  return cells.filter(Boolean).join(", ");
}

function withoutMarkers(line: string): string {
  const heading = /^\s{0,3}#{1,6}\s+(.+)$/.exec(line)?.[1]?.trim();
  if (heading) return /[.!?:;。！？：；]$/.test(heading) ? heading : `${heading}.`;
  if (/^\s*([-*_])\s*(?:\1\s*){2,}$/.test(line)) return "";
  return line
    .replace(/^\s*[-*+]\s+/, "")
    .replace(/^\s*\d+[.)]\s+/, "")
    .replace(/^\s*>\s?/, "");
}

/** Underscores inside a word belong to it. */
const withoutEmphasis = (line: string) =>
  line
    .replace(/(\*\*|__)(.+?)\1/g, "$2")
    .replace(/\*([^\s*](?:[^*]*[^\s*])?)\*/g, "$1")
    .replace(/(?<![\p{L}\p{N}_])_([^\s_](?:[^_]*[^\s_])?)_(?![\p{L}\p{N}_])/gu, "$1")
    .replace(/~~(.+?)~~/g, "$1")
    // A growing text may have been cut between the two.
    .replace(/\*\*|~~/g, "");

/** Every line ends a sentence, and no two marks stand at one end. */
const tidy = (text: string) =>
  text
    .replace(/\n+/g, ". ")
    .replace(/\s+/g, " ")
    .replace(/ ([.,!?;:])/g, "$1")
    .replace(/\.(?: ?\.)+/g, ". ")
    .replace(/[,;:] ?\./g, ".")
    .replace(/([!?。！？]) ?\./g, "$1 ")
    .replace(/ {2,}/g, " ")
    .replace(/^[.\s]+/, "")
    .trim();
