/** Keys in settings files are often only named there, and stand in the environment file. */
import { isText, isTree } from "./configTree";

/**
 * Gives the key as it may be written, and notes the variables that it names.
 * Nothing for a key kept in a way that an import can't follow.
 */
export function noteReferences(key: unknown, referenced: Set<string>): unknown {
  if (isTree(key)) {
    if (key.source !== "env" || !isText(key.id)) return undefined;
    referenced.add(key.id);
    return { source: "env", id: key.id };
  }
  if (!isText(key)) return undefined;
  for (const [, name = ""] of key.matchAll(/\$\{([A-Za-z_][A-Za-z0-9_]*)\}/g)) referenced.add(name);
  return key;
}
