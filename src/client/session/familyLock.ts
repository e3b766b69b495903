/**
 * The family PIN stands before the account on a device that a child has had. A child's session ends
 * with the app's process, which Android may end at any moment, so this is kept on the device.
 */
import { secureStorage } from "@/platform/secureStorage";
import { createStore } from "@/shared/state/store";
import { loadApiBase } from "../server/serverSwitch";
import { clearStoredValue, writeStoredValue } from "../storedTexts";
import { setChildSessionActive } from "./childSession";
import { loadSessionToken } from "./sessionToken";

const KEY = "tuvi.family_lock";

/**
 * "child": nobody has opened the account since a child had the device. "newSession": somebody has
 * signed in since a child first had it, perhaps that child, with a code from the parent's mailbox.
 */
const LOCKS = ["child", "newSession", "open"] as const;
type FamilyLock = (typeof LOCKS)[number];

/** Nothing as long as no child has had the device. */
const lock = createStore<FamilyLock | undefined>(undefined);
/** The child that had the device last. */
let childId = "";

export const familyLock = { get: lock.get, subscribe: lock.subscribe };
export const lockedForChild = () => childId;

let loading: Promise<void> | undefined;

/** Before anything of the account is shown. */
export function loadFamilyLock(): Promise<void> {
  loading ??= readFamilyLock();
  return loading;
}

async function readFamilyLock() {
  // Where the lock can't be read, the server says whether there is a PIN at all.
  const stored = await secureStorage.get(KEY).catch(() => "newSession");
  const [state, id = ""] = stored?.split(" ") ?? [];
  const known = LOCKS.find((each) => each === state);
  childId = id;
  lock.set(known);
  if (!known || known === "open") return;
  await loadApiBase().catch(() => {});
  if (await loadSessionToken()) setChildSessionActive(true);
}

async function keep(next: FamilyLock): Promise<boolean> {
  lock.set(next);
  return writeStoredValue(KEY, `${next} ${childId}`);
}

/** Before the child has the device. Says whether the lock outlives the app. */
export function lockForChild(id: string) {
  childId = id;
  return keep("child");
}

/** `save` keeps the session of somebody who has just signed in. */
export async function lockNewSession<T>(save: () => Promise<T>): Promise<T> {
  await loadFamilyLock();
  if (!lock.get()) return save();
  if (!(await keep("newSession"))) throw new Error("The lock could not be stored");
  const saved = await save();
  if (await loadSessionToken()) setChildSessionActive(true);
  return saved;
}

/** A parent of the child has the device for good. Anybody else is asked at the next session. */
export function openFamilyLock(isParent: boolean) {
  if (!isParent) return void keep("open");
  lock.set(undefined);
  void clearStoredValue(KEY);
}
