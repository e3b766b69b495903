/** The sections that the user has folded away. The device remembers those of one user. */
import { useEffect } from "react";
import { useStore } from "@/client/screen/useStore";
import { secureStorage } from "@/platform/secureStorage";
import { createStore } from "@/shared/state/store";
import { createTaskQueue } from "@/shared/state/taskQueue";

const COLLAPSED_SECTIONS_KEY = "tuvi.collapsed-sections";

interface CollapsedSections {
  userId: string;
  keys: ReadonlySet<string>;
}

const inOrder = createTaskQueue();

async function loadCollapsedSections(): Promise<CollapsedSections | null> {
  try {
    const stored = JSON.parse(
      (await inOrder(() => secureStorage.get(COLLAPSED_SECTIONS_KEY))) ?? "null",
    );
    if (typeof stored?.userId !== "string" || !Array.isArray(stored.keys)) return null;
    const isText = (key: unknown): key is string => typeof key === "string";
    return { userId: stored.userId, keys: new Set(stored.keys.filter(isText)) };
  } catch {
    return null;
  }
}

function saveCollapsedSections({ userId, keys }: CollapsedSections) {
  const stored = JSON.stringify({ userId, keys: [...keys] });
  inOrder(() => secureStorage.set(COLLAPSED_SECTIONS_KEY, stored)).catch(() => {});
}

const NONE: ReadonlySet<string> = new Set();

/** One value for all lists of chats that are open. Absent until it has been read. */
const held = createStore<CollapsedSections | null | undefined>(undefined);

export function useCollapsedSections(userId: string | undefined) {
  const sections = useStore(held);
  useEffect(() => {
    if (held.get() === undefined) void loadCollapsedSections().then(held.set);
  }, []);

  const collapsed = sections && sections.userId === userId ? sections.keys : NONE;
  const toggleCollapsed = (key: string) => {
    if (userId === undefined) return;
    const keys = new Set(collapsed);
    if (!keys.delete(key)) keys.add(key);
    held.set({ userId, keys });
    saveCollapsedSections({ userId, keys });
  };
  return { collapsed, toggleCollapsed, loaded: sections !== undefined };
}
