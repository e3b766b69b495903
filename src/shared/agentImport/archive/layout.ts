/** Finds the agent's home in an archive: by the backup's own manifest, or by its settings file. */
import { z } from "zod";
import { AgentImportArchiveError, type ArchiveEntry, safeArchivePath } from "./entryNames";

/** From a path in the archive to one in the home folder. Nothing for files outside of it. */
type Layout = (path: string) => string | undefined;

const MANIFEST = /^([^/]+)\/manifest\.json$/;

const ManifestSchema = z.object({
  schemaVersion: z.literal(1),
  archiveRoot: z.string().optional(),
  assets: z.array(z.object({ kind: z.string(), archivePath: z.string().optional() })),
});
type Asset = z.infer<typeof ManifestSchema>["assets"][number];

export function archiveLayout(entries: readonly ArchiveEntry[]): Layout {
  const paths = entries.map((entry) => entry.path);
  const manifest = entries.find((entry) => MANIFEST.test(entry.path));
  const roots = manifest && openClawRoots(manifest, paths);
  if (roots) {
    return (path) =>
      moved(path, roots.home, ".openclaw/") ??
      (roots.workspace && moved(path, roots.workspace, ".openclaw/workspace/"));
  }

  const settings = paths
    .filter((path) => path === "openclaw.json" || path.endsWith("/openclaw.json"))
    .reduce<string | undefined>(
      (shortest, path) => (shortest && shortest.length <= path.length ? shortest : path),
      undefined,
    );
  if (settings !== undefined) {
    const root = settings.slice(0, -"/openclaw.json".length);
    return (path) => (root ? moved(path, root, ".openclaw/") : `.openclaw/${path}`);
  }

  const isHermes = paths.some(
    (path) => path === "config.yaml" || path === "SOUL.md" || path.startsWith("memories/"),
  );
  return (path) => (isHermes ? `.hermes/${path}` : path);
}

/** Nothing when the manifest can't be used. One that contradicts the archive is an error. */
function openClawRoots(manifest: ArchiveEntry, paths: readonly string[]) {
  const content = manifest.data && parseManifest(manifest.data);
  if (!content) return undefined;
  const top = MANIFEST.exec(manifest.path)?.[1] ?? "";
  if (content.archiveRoot !== undefined && content.archiveRoot !== top) throw unreadable();

  const assets = content.assets
    .filter((asset) => asset.archivePath !== undefined)
    .map((asset) => ({ kind: asset.kind, path: assetPath(asset, top) }));
  const home = assets.find((asset) => asset.kind === "state" && asset.path)?.path;
  if (!home) return undefined;

  const sorted = [...paths].sort();
  for (const { kind, path } of assets) {
    const isThere =
      path !== undefined &&
      (sorted[firstFrom(sorted, `${path}/`)]?.startsWith(`${path}/`) ||
        (kind === "config" && sorted[firstFrom(sorted, path)] === path));
    if (!isThere) throw unreadable();
  }
  const workspace = assets.find(
    ({ kind, path }) => kind === "workspace" && path && !path.startsWith(`${home}/`),
  )?.path;
  return { home, workspace };
}

function parseManifest(data: Uint8Array) {
  try {
    return ManifestSchema.safeParse(JSON.parse(new TextDecoder().decode(data))).data;
  } catch {
    return undefined;
  }
}

/** An asset's path counts from the archive's top folder, whether or not it names it. */
function assetPath({ archivePath = "" }: Asset, top: string): string | undefined {
  let end = archivePath.length;
  while (archivePath[end - 1] === "/") end--;
  const path = safeArchivePath(archivePath.slice(0, end));
  return path === undefined || path.startsWith(`${top}/`) ? path : `${top}/${path}`;
}

function moved(path: string, from: string, to: string): string | undefined {
  return path.startsWith(`${from}/`) ? to + path.slice(from.length + 1) : undefined;
}

/** A manifest can name as many assets as the archive has files, so each is looked up, not sought. */
function firstFrom(sorted: readonly string[], text: string): number {
  let low = 0;
  let high = sorted.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((sorted[middle] ?? "") < text) low = middle + 1;
    else high = middle;
  }
  return low;
}

const unreadable = () => new AgentImportArchiveError("unreadable");
