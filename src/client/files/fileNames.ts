/** Names for files on this device, and for those that leave it. */
import { attachmentExtensionForMimeType } from "@/shared/attachments/attachmentFiles";
import { truncatePlainText } from "@/shared/text/textCut";

const BADGES: Record<string, string | undefined> = {
  "text/html": "HTML",
  "text/markdown": "MD",
  "application/pdf": "PDF",
};

export function mimeBadgeLabel(mimeType: string): string {
  if (Object.hasOwn(BADGES, mimeType)) return BADGES[mimeType] ?? "";
  const subtype = mimeType.slice(mimeType.indexOf("/") + 1).split("/", 1)[0] ?? "";
  return subtype.toUpperCase().slice(0, 6);
}

export const artifactCacheFileName = (artifactId: string, mimeType: string) =>
  (artifactId.replace(/[^A-Za-z0-9_-]/g, "_") || "attachment") +
  attachmentExtensionForMimeType(mimeType);

const NAME_LENGTH = 80;
/** Telling visible characters apart takes the memory of many names. */
const READ_LENGTH = 1_000;
/** Stands for a character that file names don't take. No name keeps one of its own. */
const REPLACED = "\uE000";

const FLAG_OF_NATION =
  "\u{1F3F4}\u{E0067}\u{E0062}(?:\u{E0065}\u{E006E}\u{E0067}|\u{E0073}\u{E0063}\u{E0074}|\u{E0077}\u{E006C}\u{E0073})\u{E007F}";
const ELEMENT =
  "(?:\\p{Emoji_Modifier_Base}\uFE0F?\\p{Emoji_Modifier}\uFE0F?|\\p{Extended_Pictographic}\uFE0F?)";

interface EmojiRules {
  sequence: RegExp;
  colourful: RegExp;
}

/**
 * Devices differ in what they know of emoji, and many can't tell where one of several characters
 * ends. They keep none rather than half of one.
 */
function emojiRules(): EmojiRules | undefined {
  if (typeof Intl.Segmenter !== "function") return undefined;
  try {
    return {
      sequence: new RegExp(
        `^(?:[#*0-9]\uFE0F?\u20E3|[0-9]\uFE0F|\\p{Regional_Indicator}{2}|${FLAG_OF_NATION}|${ELEMENT}(?:\u200D${ELEMENT})*)$`,
        "u",
      ),
      colourful: /\p{Emoji_Presentation}|\uFE0F|\u20E3/u,
    };
  } catch {
    return undefined;
  }
}

const emoji = emojiRules();
const LONE_SKIN_TONE = /^[\u{1F3FB}-\u{1F3FF}]$/u;

const isEmojiSequence = (cluster: string) =>
  emoji !== undefined &&
  !LONE_SKIN_TONE.test(cluster) &&
  emoji.colourful.test(cluster) &&
  emoji.sequence.test(cluster);

function graphemes(text: string): string[] | undefined {
  if (typeof Intl.Segmenter !== "function") return undefined;
  // biome-ignore lint/plugin: devices without it are asked first
  return Array.from(new Intl.Segmenter(undefined, { granularity: "grapheme" }).segment(text)).map(
    ({ segment }) => segment,
  );
}

const isSelector = (character: string) => /^[\uFE00-\uFE0F\u{E0100}-\u{E01EF}]$/u.test(character);
const joinsLetters = (character: string | undefined) =>
  character !== undefined &&
  /^[\p{L}\p{M}]$/u.test(character) &&
  !isSelector(character) &&
  character !== "\u20E3";

function mapped(character: string, before: string | undefined, after: string | undefined): string {
  if (/^[\uFE0E\uFE0F]$/.test(character)) return /^[0-9]$/.test(before ?? "") ? character : "";
  if (character === "\u20E3") return "";
  if (isSelector(character)) return /^[\p{L}\p{N}]$/u.test(before ?? "") ? character : "";
  if (character === "\u200C" || character === "\u200D") {
    return joinsLetters(before) && joinsLetters(after) ? character : REPLACED;
  }
  return /^[\p{L}\p{M}\p{N}._-]$/u.test(character) ? character : REPLACED;
}

function safeCharacters(name: string): string {
  const clusters = graphemes(name) ?? [...name];
  const characters = [...name];
  let at = 0;
  return clusters
    .map((cluster) => {
      const length = [...cluster].length;
      const start = at;
      at += length;
      if (isEmojiSequence(cluster)) return cluster;
      return characters
        .slice(start, at)
        .map((character, index) =>
          mapped(character, characters[start + index - 1], characters[start + index + 1]),
        )
        .join("");
    })
    .join("");
}

/** Cuts between characters as people see them. */
function shortened(name: string): string {
  if (name.length <= NAME_LENGTH) return name;
  const clusters = graphemes(name);
  if (!clusters) return /^[A-Za-z0-9._-]*$/.test(name) ? name.slice(0, NAME_LENGTH) : "";
  let kept = "";
  for (const cluster of clusters) {
    if (kept.length + cluster.length > NAME_LENGTH) break;
    kept += cluster;
  }
  return kept;
}

/** What a shared file is called: the name that people know, as every other app takes it. */
export function artifactShareFileName(name: string, mimeType: string): string {
  const extension = attachmentExtensionForMimeType(mimeType);
  const trimmed = name.trim();
  const hasExtension = extension && trimmed.toLowerCase().endsWith(extension.toLowerCase());
  const stem = hasExtension ? trimmed.slice(0, -extension.length) : trimmed;
  const clean = safeCharacters(truncatePlainText(stem, READ_LENGTH))
    .replace(/\uE000+/g, "_")
    .replace(/^\.+/, "")
    .replace(/^_+/, "");
  const short = shortened(withoutEnd(clean, "_")).replace(/[\u200C\u200D]\p{M}*$/u, "");
  // Dots alone would name a folder.
  const isEmpty = /^[\p{M}._\u200C\u200D]*$/u.test(short);
  return (isEmpty ? "attachment" : short) + extension;
}

function withoutEnd(text: string, character: string): string {
  let end = text.length;
  while (text[end - 1] === character) end -= 1;
  return text.slice(0, end);
}
