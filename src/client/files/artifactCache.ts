/**
 * Files of chats, kept on this device. Each belongs to one login session, server, user and chat, and
 * whatever arrives after one of these has changed is dropped.
 */
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import { rpc } from "../rpc/rpc";
import { placeKey, rememberPlace } from "../server/place";
import { type ApiRequestContext, captureApiRequestContext } from "../server/requestContext";
import { artifactCacheSession } from "../session/artifactSession";
import { loadSessionToken } from "../session/sessionToken";
import type { ThreadTarget } from "../thread/threadTarget";
import { ARTIFACT_FOLDERS } from "./artifactFolders";
import { ARTIFACT_DOWNLOAD_TIMEOUT_MS } from "./artifactRequests";
import { artifactCacheFileName } from "./fileNames";
import type { Size } from "./inlineImages";
import { createKeyedPromiseCache } from "./keyedPromiseCache";
import { forgetPictures, readPictureSize, rememberPictureSize } from "./knownPictures";

interface ArtifactScope {
  context: ApiRequestContext;
  isCurrent: () => boolean;
  userId: string;
  namespace: string;
}

interface CachedFile {
  target: ThreadTarget;
  artifactId: string;
  mimeType: string;
}

const sessionChanged = () => new Error("Artifact session changed");

let memo: { key: string; scope: Promise<ArtifactScope> } | undefined;

function artifactScope(): Promise<ArtifactScope> {
  const key = placeKey();
  if (memo?.key === key) return memo.scope;
  imageRequests.clear();
  imageFiles.clear();
  imageSizes.clear();
  if (memo) forgetPictures();
  const scope = makeScope();
  const own = { key, scope };
  memo = own;
  scope.catch(() => {
    if (memo === own) memo = undefined;
  });
  return scope;
}

async function makeScope(): Promise<ArtifactScope> {
  const isCurrent = rememberPlace();
  const context = await captureApiRequestContext();
  const token = await loadSessionToken();
  if (!isCurrent()) throw sessionChanged();
  const { userId } = await rpc("me", {}, { requestContext: context });
  if (!userId) throw new Error("Missing artifact owner");
  const namespace = await artifactCacheSession(token);
  const scope = { context, isCurrent, userId, namespace };
  assertCurrent(scope);
  return scope;
}

function assertCurrent({ isCurrent }: ArtifactScope) {
  if (!isCurrent()) throw sessionChanged();
}

const targetKey = (target: ThreadTarget): [kind: string, id: string] =>
  "botId" in target ? ["bot", target.botId] : ["group", target.groupId];

const requestKey = ({ target, artifactId, mimeType }: CachedFile) =>
  JSON.stringify([...targetKey(target), artifactId, mimeType]);

function folderOf(scope: ArtifactScope, { target, artifactId, mimeType }: CachedFile): Place {
  const segments = [
    ARTIFACT_FOLDERS.previews,
    scope.namespace,
    `endpoint-${encodeURIComponent(scope.context.apiBase)}`,
    `user-${encodeURIComponent(scope.userId)}`,
    `target-${encodeURIComponent(targetKey(target).join(":"))}`,
    `artifact-${encodeURIComponent(artifactId)}`,
    `mime-${encodeURIComponent(mimeType)}`,
  ];
  return { root: "cache", segments };
}

const inFolder = (folder: Place, name: string): Place => ({
  ...folder,
  segments: [...folder.segments, name],
});

/** Downloads a file, unless a whole copy of it is here. */
export async function cacheMobileArtifact(file: CachedFile, given?: ArtifactScope): Promise<Place> {
  const scope = given ?? (await artifactScope());
  assertCurrent(scope);
  const { target, artifactId, mimeType } = file;
  const key = requestKey(file);
  const folder = folderOf(scope, file);
  const name = artifactCacheFileName(artifactId, mimeType);
  const content = inFolder(folder, name);
  // Written last, it says that the file beside it is whole.
  const proof = inFolder(folder, `${name}.json`);
  if (files.exists(content) && isProofOf(proof, key)) return content;

  const options = { timeoutMs: ARTIFACT_DOWNLOAD_TIMEOUT_MS, requestContext: scope.context };
  const { contentBase64 } = await rpc("artifacts/get", { ...target, artifactId }, options);
  assertCurrent(scope);
  files.makeDirectory(folder);
  files.remove(proof);
  files.writeBase64(content, contentBase64);
  files.writeText(proof, JSON.stringify({ key }));
  return content;
}

function isProofOf(proof: Place, key: string): boolean {
  try {
    return JSON.parse(files.readText(proof)).key === key;
  } catch {
    return false;
  }
}

const imageRequests = new Map<string, { file: CachedFile; scope: ArtifactScope }>();

const imageFiles = createKeyedPromiseCache(async (key) => {
  const request = imageRequests.get(key);
  if (!request) throw new Error("unknown image artifact");
  return cacheMobileArtifact(request.file, request.scope);
});

const imageSizes = createKeyedPromiseCache(readPictureSize);

async function imagePlace(file: CachedFile, scope: ArtifactScope): Promise<Place> {
  assertCurrent(scope);
  const { context, userId, namespace } = scope;
  const key = JSON.stringify([context.apiBase, userId, namespace, requestKey(file)]);
  imageRequests.set(key, { file, scope });
  const loading = imageFiles.get(key);
  const place = await loading;
  assertCurrent(scope);
  if (files.exists(place)) return place;
  // The system has emptied the cache meanwhile.
  imageFiles.forget(key, loading);
  const again = await imageFiles.get(key);
  assertCurrent(scope);
  return again;
}

export async function imageArtifactUri(
  target: ThreadTarget,
  artifactId: string,
  mimeType: string,
): Promise<string> {
  return files.uri(await imagePlace({ target, artifactId, mimeType }, await artifactScope()));
}

export async function imageArtifactPreview(
  target: ThreadTarget,
  artifactId: string,
  mimeType: string,
): Promise<{ uri: string; size: Size }> {
  const scope = await artifactScope();
  const uri = files.uri(await imagePlace({ target, artifactId, mimeType }, scope));
  const size = await imageSizes.get(uri);
  assertCurrent(scope);
  rememberPictureSize(artifactId, size);
  return { uri, size };
}

export async function audioArtifactUri(
  target: ThreadTarget,
  artifactId: string,
  mimeType: string,
): Promise<string> {
  return files.uri(await cacheMobileArtifact({ target, artifactId, mimeType }));
}

export async function readMobileArtifactText(
  target: ThreadTarget,
  artifactId: string,
  mimeType: string,
): Promise<string> {
  return files.readText(await cacheMobileArtifact({ target, artifactId, mimeType }));
}

/** For a file that is shown on its own, outside of any chat. */
export function writeArtifactCacheFile(
  artifactId: string,
  mimeType: string,
  contentBase64: string,
): Place {
  const segments = [ARTIFACT_FOLDERS.shown, artifactCacheFileName(artifactId, mimeType)];
  const place: Place = { root: "cache", segments };
  files.writeBase64(place, contentBase64);
  return place;
}
