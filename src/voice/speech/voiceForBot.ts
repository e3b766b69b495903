/**
 * Which of the device's voices speaks for which bot. Two bots get different ones where there are
 * enough, and each keeps its own.
 */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { type DeviceVoice, deviceSpeech } from "@/platform/deviceSpeech";
import { files } from "@/platform/files";
import { locale } from "@/platform/locale";
import type { Place } from "@/platform/place";
import { isRecord } from "@/shared/records/recordOf";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { recognitionLocaleTag, speechLocaleTag } from "@/shared/voice/speechLanguages";

/** Voices that are a joke. */
const NOVELTIES = new Set([
  ...["albert", "badnews", "bahh", "bells", "boing", "bubbles", "cellos", "deranged"],
  ...["goodnews", "hysterical", "jester", "junior", "organ", "princess", "ralph"],
  ...["superstar", "trinoids", "whisper", "wobble", "zarvox"],
]);

const languageOf = (tag: string) => tag.split(/[-_]/)[0]?.toLowerCase() ?? "";
/** Bots speak the language in which they are spoken to. */
const deviceTag = () => recognitionLocaleTag(getActiveUiLocale(), locale.languageTags()[0]);

export async function deviceVoices(): Promise<DeviceVoice[]> {
  const language = languageOf(deviceTag());
  const voices = await deviceSpeech.voices();
  return voices
    .filter((voice) => languageOf(voice.language) === language && !isNovelty(voice))
    .sort((a, b) => a.identifier.localeCompare(b.identifier));
}

function isNovelty({ name, identifier }: DeviceVoice): boolean {
  const last = (name.trim() || identifier).split(/[./]/).at(-1) ?? "";
  return NOVELTIES.has(last.toLowerCase().replace(/[^a-z0-9]/g, ""));
}

/** Android calls its voices "en-us-x-iol-local". */
export function voiceLabel({ identifier, name, language }: DeviceVoice): string {
  const short = /-x-([a-z0-9]+)(?=-)/i.exec(identifier)?.[1];
  const label = short ?? (name || identifier);
  return language ? `${label} (${language})` : label;
}

const FILE: Place = { root: "documents", segments: ["tuvi-bot-voices.json"] };
type Assignments = Record<string, string>;

function readAssignments(): Assignments {
  try {
    const stored: unknown = JSON.parse(files.readText(FILE));
    return isRecord(stored) ? (stored as Assignments) : {};
  } catch {
    return {};
  }
}

const assign = (botId: string, identifier: string) =>
  files.writeText(FILE, JSON.stringify({ ...readAssignments(), [botId]: identifier }));

/** One after the other, so that two bots never take the same voice for free. */
const enqueue = createTaskQueue();

export const setVoiceForBot = (botId: string, identifier: string) =>
  enqueue(async () => assign(botId, identifier));

/** Keeps the bot's voice, or picks one. Nothing when the device has none that fits. */
export const voiceForBot = (botId: string) =>
  enqueue(async () => {
    const voices = await deviceVoices();
    if (voices.length === 0) return undefined;
    const { [botId]: own, ...others } = readAssignments();
    if (voices.some(({ identifier }) => identifier === own)) return own;
    const used = new Set(Object.values(others));
    const choice = pickUnusedVoice(candidates(voices, used, deviceTag()), used, botId);
    assign(botId, choice);
    return choice;
  });

/** The voices nearest to how people speak here; of those the free ones, and of those the best. */
export function candidates(
  voices: readonly DeviceVoice[],
  used: ReadonlySet<string>,
  tag: string,
): string[] {
  const near = nearestVoices(voices, tag.toLowerCase());
  const unused = near.filter(({ identifier }) => !used.has(identifier));
  const free = unused.length > 0 ? unused : near;
  const enhanced = free.filter(({ isEnhanced }) => isEnhanced);
  return (enhanced.length > 0 ? enhanced : free).map(({ identifier }) => identifier);
}

function nearestVoices(voices: readonly DeviceVoice[], tag: string): readonly DeviceVoice[] {
  const region = tag.split("-").at(-1) ?? "";
  const exact = voices.filter(({ language }) => {
    const own = language.toLowerCase();
    return own === tag || own.split("-").slice(1).includes(region);
  });
  if (exact.length > 0) return exact;
  const usual = primaryLocales(tag).map((each) =>
    voices.filter(({ language }) => language.toLowerCase() === each),
  );
  return usual.find(({ length }) => length > 0) ?? voices;
}

/** Where nobody speaks as the user does, people of the whole continent come before Spain. */
function primaryLocales(tag: string): string[] {
  const language = languageOf(tag);
  if (language === "es" && tag !== "es" && tag !== "es-es") return ["es-mx", "es-us", "es-es"];
  const usual = speechLocaleTag(language === "zh" ? "zh-CN" : language);
  return usual ? [usual.toLowerCase()] : [];
}

/** The same bot and the same voices always give the same choice. */
export function pickUnusedVoice(
  identifiers: readonly string[],
  used: ReadonlySet<string>,
  botId: string,
): string {
  let hash = 0;
  for (const char of botId) hash = (Math.imul(hash, 31) + (char.codePointAt(0) ?? 0)) >>> 0;
  const start = hash % identifiers.length;
  const turned = [...identifiers.slice(start), ...identifiers.slice(0, start)];
  return turned.find((each) => !used.has(each)) ?? turned[0] ?? "";
}
