/**
 * Selects, forgets and recovers the space in which the user works, so that memory and storage never
 * disagree for longer than a failure lasts. A selection that must outlive a failed step is parked
 * in a record of its own, which wins at the next start.
 */

import { secureStorage } from "@/platform/secureStorage";
import { resumeLiveNotifications } from "../notifications/liveNotifications";
import { loadSessionToken } from "../session/sessionToken";
import { clearStoredValue, writeStoredValue } from "../storedTexts";
import { currentApiBase } from "./apiBase";
import { rememberSession } from "./place";
import { selectedSpaceId, setSelectedSpace, spaceSelectionGeneration } from "./selectedSpace";

const SPACE_KEY = "tuvi.space_id";
const ROLLBACK_KEY = "tuvi.space_rollback";

let sequence = 0;

/** How many selections have begun. */
export const spaceSelectionSeq = () => sequence;

/** A link may name anything, and each request carries it in a header: with other letters none would leave. */
const isSendable = (spaceId: string) => /^[!-~]{0,200}$/.test(spaceId);

/** An earlier version may have stored what can't be sent. */
async function storedSpace(): Promise<string> {
  const spaceId = (await secureStorage.get(SPACE_KEY)) ?? "";
  return isSendable(spaceId) ? spaceId : "";
}

/** False when the space could not be stored: the previous one is then selected again. */
export async function selectSpace(spaceId: string): Promise<boolean> {
  if (!isSendable(spaceId)) return false;
  sequence += 1;
  const own = sequence;
  if (!(await clearSpaceRollback()) || own !== sequence) return false;

  const previous = selectedSpaceId() ?? "";
  const generation = setSelectedSpace(spaceId);
  if (await writeStoredValue(SPACE_KEY, spaceId)) {
    const latest = selectedSpaceId();
    if (latest && latest !== spaceId) await writeStoredValue(SPACE_KEY, latest);
    resumeSelectedSpaceNotifications(spaceId, generation);
    return true;
  }
  const isLatest = (selectedSpaceId() ?? "") === spaceId;
  if (isLatest && generation === spaceSelectionGeneration()) {
    const restored = setSelectedSpace(previous);
    if (previous) {
      await writeStoredValue(SPACE_KEY, previous);
      resumeSelectedSpaceNotifications(previous, restored);
    }
  }
  return false;
}

export async function selectInitialSpace(spaceId: string): Promise<boolean> {
  return selectedSpaceId() !== null || selectSpace(spaceId);
}

export async function clearSpace(): Promise<boolean> {
  const cleared = [await clearStoredValue(SPACE_KEY), await clearSpaceRollback()];
  if (!cleared.every(Boolean)) return false;
  setSelectedSpace("");
  return true;
}

/**
 * Goes to the space that the server names after the selected one was removed there. False when the
 * storage may still name the removed space.
 */
export async function adoptDeletedSpaceFallback(spaceId: string): Promise<boolean> {
  const generation = setSelectedSpace(spaceId);
  const unparked = (await clearSpaceRollback()) || (await saveSpaceRollback(spaceId));
  if (unparked && (await writeStoredValue(SPACE_KEY, spaceId))) {
    await clearSpaceRollback();
    resumeSelectedSpaceNotifications(spaceId, generation);
    return true;
  }
  const cleared = await clearStoredValue(SPACE_KEY);
  const parked = await saveSpaceRollback(spaceId);
  resumeSelectedSpaceNotifications(spaceId, generation);
  return parked || (cleared && (await clearSpaceRollback()));
}

async function resumeSelectedSpaceNotifications(spaceId: string, generation: number) {
  const apiBase = currentApiBase();
  const isSameSession = rememberSession();
  const token = await loadSessionToken();
  const isWanted = generation === spaceSelectionGeneration() && isSameSession();
  if (isWanted) await resumeLiveNotifications(apiBase, token, spaceId).catch(() => {});
}

export async function snapshotSpace(): Promise<{ ok: true; value: string } | { ok: false }> {
  const selected = selectedSpaceId();
  if (selected) return { ok: true, value: selected };
  try {
    return { ok: true, value: await storedSpace() };
  } catch {
    return { ok: false };
  }
}

export const clearSpaceRollback = () => clearStoredValue(ROLLBACK_KEY);

export const saveSpaceRollback = (spaceId: string) =>
  writeStoredValue(ROLLBACK_KEY, JSON.stringify({ apiBase: currentApiBase(), spaceId }));

/** Reads the selection at the start of the app. A parked space of this server wins. */
export async function loadSelectedSpace(apiBase: string): Promise<void> {
  setSelectedSpace(await storedSpace());
  const stored = await secureStorage.get(ROLLBACK_KEY);
  if (!stored) return;
  const parked = parkedSpace(stored, apiBase);
  if (!parked) {
    await clearSpaceRollback();
    return;
  }
  setSelectedSpace(parked);
  if (await writeStoredValue(SPACE_KEY, parked)) await clearSpaceRollback();
  else await clearStoredValue(SPACE_KEY);
}

function parkedSpace(stored: string, apiBase: string): string | undefined {
  try {
    const record = JSON.parse(stored);
    const ours = record?.apiBase === apiBase && typeof record.spaceId === "string";
    return (ours && isSendable(record.spaceId) && record.spaceId) || undefined;
  } catch {
    return undefined;
  }
}

/** Forgets the stored selection that the server no longer knows, unless a new one was made. */
export async function clearStaleSpaceSelection(): Promise<void> {
  await clearStoredValue(SPACE_KEY);
  await clearSpaceRollback();
  const chosen = selectedSpaceId();
  if (!chosen) return;
  const generation = spaceSelectionGeneration();
  await writeStoredValue(SPACE_KEY, chosen);
  const latest = selectedSpaceId();
  if (latest && generation !== spaceSelectionGeneration())
    await writeStoredValue(SPACE_KEY, latest);
}

/** Forgets the selection while the app goes to another server. */
export function clearSpaceForEndpointChange(): Promise<boolean> {
  setSelectedSpace("");
  return clearStoredValue(SPACE_KEY);
}

export async function restoreSpace(spaceId: string): Promise<void> {
  setSelectedSpace(spaceId);
  if (await writeStoredValue(SPACE_KEY, spaceId)) await clearSpaceRollback();
}
