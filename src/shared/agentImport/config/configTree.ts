/** Settings files of other agent tools, read into plain trees that are safe to walk. */
import JSON5 from "json5";
import { isRecord } from "../../records/recordOf";
import { parseYaml } from "./yamlText";

export type ConfigTree = Readonly<Record<string, unknown>>;

const MAX_DEPTH = 32;
const REFUSED_KEYS = ["__proto__", "constructor", "prototype"];

/** Nothing when the file can't be read, or holds what no settings file should. */
export function readAgentImportConfig(name: string, text: string): ConfigTree | undefined {
  try {
    const value = name === "config.yaml" ? parseYaml(text) : JSON5.parse<unknown>(text);
    return isTree(value) && safeTree(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

export const isTree: (value: unknown) => value is ConfigTree = isRecord;

/** A missing or mistyped section reads as an empty one. */
export const treeOf = (value: unknown): ConfigTree => (isTree(value) ? value : {});
export const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

export const isText = (value: unknown): value is string => typeof value === "string";
export const filledText = (value: unknown) => (isText(value) && value.trim() ? value : undefined);

/** The named members that are texts, in the order of the names. */
export function textMembers(tree: ConfigTree, names: readonly string[]): Record<string, string> {
  return Object.fromEntries(
    names.flatMap((name) => {
      const value = tree[name];
      return isText(value) ? [[name, value]] : [];
    }),
  );
}

/** Maps each member, leaving out those for which there is nothing. */
export function mapMembers<Value>(
  tree: ConfigTree,
  map: (value: unknown, name: string) => Value | undefined,
): Record<string, Value> {
  const members = Object.entries(tree).map(([name, value]) => [name, map(value, name)] as const);
  return Object.fromEntries(
    members.filter((member): member is [string, Value] => member[1] !== undefined),
  );
}

export const isEmpty = (value: object): boolean => Object.keys(value).length === 0;

/**
 * Level by level, each value once: an alias can put a tree into itself, or in so many places that
 * walking every path would never end.
 */
function safeTree(root: ConfigTree): boolean {
  let level = new Set<object>([root]);
  for (let depth = 0; level.size > 0; depth++) {
    const values: unknown[] = [];
    for (const value of level) {
      if (!Array.isArray(value) && REFUSED_KEYS.some((key) => Object.hasOwn(value, key))) {
        return false;
      }
      for (const child of Object.values(value)) values.push(child);
    }
    if (depth === MAX_DEPTH && values.length > 0) return false;
    level = new Set(values.filter((value) => typeof value === "object" && value !== null));
  }
  return true;
}
