/** Reads YAML from outside: plain values only, and work that grows with the text's length. */
import { parse } from "yaml";

/** Throws when the text can't be read. */
export function parseYaml(text: string): unknown {
  return parse(text, {
    version: "1.2",
    schema: "core",
    customTags: [],
    resolveKnownTags: false,
    maxAliasCount: 20,
    logLevel: "error",
    // Comparing each key with all others, and drawing a picture for each error, would take a sly
    // text of 100 kB minutes.
    uniqueKeys: false,
    prettyErrors: false,
  });
}
