/**
 * Where a file of the app lies. Names are taken literally: the "%2F" of an encoded server address
 * stays a part of its name and never becomes a "/" that splits the path.
 */
export type Place = { root: "documents" | "cache"; segments: readonly string[] };

export const within = (folder: Place, ...names: string[]): Place => ({
  ...folder,
  segments: [...folder.segments, ...names],
});

/** Emptied at each start. */
export const PASSING_FILES: Place = { root: "cache", segments: ["passing"] };

let passing = 0;

/** A place of its own for a file that is needed for a moment only. */
export function passingFile(name: string): Place {
  passing += 1;
  return within(PASSING_FILES, `${Date.now()}-${passing}-${name}`);
}

/** The names on the way, or a failure when one of them would lead somewhere else. */
export function fileNames({ segments }: Place): readonly string[] {
  for (const name of segments) {
    if (name === "" || name === "." || name === ".." || /[/\0]/.test(name)) {
      throw new Error("Not a file name");
    }
  }
  return segments;
}

/** The last name in an address of a file, whoever made it. */
export function fileNameIn(uri: string): string {
  const name = uri.split(/[/#]/).at(-1) ?? "";
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

/** Some apps add how a file was made: "audio/ogg; codecs=opus". */
export const plainType = (mimeType: string | null | undefined): string | null =>
  mimeType?.split(";", 1)[0]?.trim() || null;
