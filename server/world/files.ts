/** Files of chats. What a bot makes again under the same name in the same chat is a new version. */
import { type Artifact, type Block, newId, now } from "./records";

/**
 * Keeps files in a map by id and works out their versions on demand by comparing files, so no list
 * of versions has to be kept in step. The map's insertion order stands for age, which both the
 * numbering and the choice of the latest version rely on.
 */
export type NewFile = Pick<Artifact, "name" | "mimeType" | "contentBase64"> & Partial<Artifact>;

/**
 * The id clause lets a file without a run match itself and nothing else.
 */
const isSameFile = (a: Artifact, b: Artifact) =>
  a.id === b.id ||
  (a.runId !== null &&
    b.runId !== null &&
    a.name === b.name &&
    a.botId === b.botId &&
    a.groupId === b.groupId);

export class Files {
  private readonly byId = new Map<string, Artifact>();

  add(file: NewFile): Artifact {
    // The id is new even if the caller passes one, and size counts decoded bytes.
    const added: Artifact = {
      ...file,
      id: newId(),
      botId: file.botId ?? null,
      groupId: file.groupId ?? null,
      runId: file.runId ?? null,
      description: file.description ?? null,
      createdAt: file.createdAt ?? now(),
      size: Buffer.byteLength(file.contentBase64, "base64"),
      version: 1,
    };
    // Counted before the file is stored: with two earlier versions it becomes 1 + 2 = 3.
    added.version += this.versions(added).length;
    this.byId.set(added.id, added);
    return added;
  }

  get(id: string): Artifact | undefined {
    return this.byId.get(id);
  }

  /** Newest first. */
  versions(file: Artifact): Artifact[] {
    return [...this.byId.values()].filter((other) => isSameFile(file, other)).reverse();
  }

  remove(file: Artifact) {
    // Takes every version, older and newer, not just the one given.
    for (const { id } of this.versions(file)) this.byId.delete(id);
  }

  /** The latest version of each file that `isWanted`, newest first. */
  latest(isWanted: (file: Artifact) => boolean): Artifact[] {
    return [...this.byId.values()]
      .filter((file) => isWanted(file) && this.versions(file)[0] === file)
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt));
  }
}

export function fileBlock({ id: artifactId, mimeType, name, size }: Artifact): Block {
  return mimeType.startsWith("image/")
    ? { kind: "image", artifactId, mimeType, name }
    : { kind: "file", artifactId, mimeType, name, size };
}
