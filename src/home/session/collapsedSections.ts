/** The sections that the user has folded away. The device remembers those of one user. */
import { useEffect, useState } from "react";
import { secureStorage } from "@/platform/secureStorage";
import { createTaskQueue } from "@/shared/state/taskQueue";

const COLLAPSED_SECTIONS_KEY = "tuvi.collapsed-sections";

interface CollapsedSections {
  userId: string;
  keys: ReadonlySet<string>;
}

const inOrder = createTaskQueue();

/** Waits for what is still being written. */
export async function loadCollapsedSections(): Promise<CollapsedSections | null> {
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

export function saveCollapsedSections({ userId, keys }: CollapsedSections) {
  const stored = JSON.stringify({ userId, keys: [...keys] });
  inOrder(() => secureStorage.set(COLLAPSED_SECTIONS_KEY, stored)).catch(() => {});
}

const NONE: ReadonlySet<string> = new Set();

export function useCollapsedSections(userId: string | undefined) {
  /** Absent until it has been read. */
  const [sections, setSections] = useState<CollapsedSections | null>();
  useEffect(() => {
    loadCollapsedSections().then(setSections);
  }, []);

  const collapsed = sections && sections.userId === userId ? sections.keys : NONE;
  const toggleCollapsed = (key: string) => {
    if (userId === undefined) return;
    const keys = new Set(collapsed);
    if (!keys.delete(key)) keys.add(key);
    setSections({ userId, keys });
    saveCollapsedSections({ userId, keys });
  };
  return { collapsed, toggleCollapsed, loaded: sections !== undefined };
}
