/** Text that was written and not sent, kept on the device for each chat. */
import { draftFolder } from "@/client/cache/draftFolder";
import { currentApiBase } from "@/client/server/apiBase";
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import {
  type ComposerMentionBinding,
  validateComposerMentionBindings,
} from "@/shared/composer/mentionBindings";

export interface ComposerDraftScope {
  apiBase: string;
  userId: string;
  /** "bot:" or "group:" with the id. */
  threadKey: string;
}

export interface ComposerDraft {
  text: string;
  bindings: ComposerMentionBinding[];
}

const VERSION = 1;
const EMPTY: ComposerDraft = { text: "", bindings: [] };

export function composerDraftScope(
  userId: string | undefined,
  botId: string | undefined,
  groupId: string | undefined,
): ComposerDraftScope | undefined {
  if (!userId || !(groupId || botId)) return undefined;
  try {
    const threadKey = groupId ? `group:${groupId}` : `bot:${botId}`;
    return { apiBase: currentApiBase(), userId, threadKey };
  } catch {
    return undefined;
  }
}

const fileOf = (scope: ComposerDraftScope, ending = "") =>
  within(draftFolder(scope), `${encodeURIComponent(scope.threadKey)}.json${ending}`);

function readRecord(file: Place): ComposerDraft | undefined {
  try {
    const { version, text, bindings } = JSON.parse(files.readText(file));
    if (version !== VERSION || typeof text !== "string") return undefined;
    return { text, bindings: validateComposerMentionBindings(text, bindings) };
  } catch {
    return undefined;
  }
}

/** A write that broke off before its last step left a whole draft under another name. */
function promoteLeftover(scope: ComposerDraftScope) {
  const [file, leftover] = [fileOf(scope), fileOf(scope, ".tmp")];
  if (!readRecord(file) && readRecord(leftover)) files.move(leftover, file);
}

/** Drafts that a full device had no room for. They stay until the app ends. */
const unwritten = new Map<string, ComposerDraft>();
const keyOf = (scope: ComposerDraftScope) => fileOf(scope).segments.join("/");

export function readComposerDraft(scope: ComposerDraftScope | undefined): ComposerDraft {
  if (!scope) return EMPTY;
  const newest = unwritten.get(keyOf(scope));
  if (newest) return newest;
  try {
    promoteLeftover(scope);
  } catch {}
  return readRecord(fileOf(scope)) ?? readRecord(fileOf(scope, ".tmp")) ?? EMPTY;
}

/** An empty text leaves no draft behind. */
export function writeComposerDraft(
  scope: ComposerDraftScope,
  text: string,
  bindings: readonly ComposerMentionBinding[],
): boolean {
  const [file, passing] = [fileOf(scope), fileOf(scope, ".tmp")];
  try {
    if (text) {
      promoteLeftover(scope);
      files.writeText(passing, JSON.stringify({ version: VERSION, text, bindings }));
      files.move(passing, file);
    } else {
      files.remove(file);
      files.remove(passing);
    }
    unwritten.delete(keyOf(scope));
    return true;
  } catch {
    unwritten.set(keyOf(scope), { text, bindings: [...bindings] });
    return false;
  }
}
