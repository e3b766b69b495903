/** Files of a chat against the local server: what is downloaded, and what the device keeps. */

import { files } from "@/platform/files";
import { share } from "@/platform/share";
import { startServer, type TestServer } from "../../../server/dev/startServer";
import { signIn } from "../auth/signIn";
import { rpc } from "../rpc/rpc";
import { setCachedApiBase } from "../server/apiBase";
import { selectSpace } from "../server/spaceSelection";
import { registerSessionDiskCache } from "../session/sessionCaches";
import { imageArtifactUri, readMobileArtifactText, writeArtifactCacheFile } from "./artifactCache";
import { ARTIFACT_FOLDERS, clearArtifactFiles } from "./artifactFolders";
import { openMobileArtifact } from "./sharing";

const TEXT = "text/plain";
const previews = { root: "cache", segments: ["artifact-previews"] } as const;
const shares = { root: "cache", segments: ["artifact-shares"] } as const;

let server: TestServer;
let chat: { botId: string };

beforeAll(async () => {
  // The page of the tests shows no files.
  URL.createObjectURL = () => "blob:file";
  server = await startServer();
  setCachedApiBase(server.url);
  await signIn("demo@tuvi.test", "tuvi-demo-1");
  const [bot] = await rpc("bots/list");
  chat = { botId: bot?.id ?? "" };
});
afterAll(() => server.stop());
afterEach(() => server.setFaults([]));

let count = 0;
async function upload(text: string, mimeType = TEXT): Promise<string> {
  const clientNonce = `file-${++count}`;
  const contentBase64 = btoa(text);
  const file = { ...chat, clientNonce, name: "Notes.txt", mimeType, contentBase64 };
  return (await rpc("artifacts/create", file)).id;
}

const withoutDownloads = () =>
  server.setFaults([{ path: "/rpc/artifacts/get", times: 9, kind: { type: "refuse" } }]);

test("a file is downloaded once, and again for the next session", async () => {
  const id = await upload("Hello");
  expect(await readMobileArtifactText(chat, id, TEXT)).toBe("Hello");
  await withoutDownloads();
  expect(await readMobileArtifactText(chat, id, TEXT)).toBe("Hello");

  await signIn("demo@tuvi.test", "tuvi-demo-1");
  await expect(readMobileArtifactText(chat, id, TEXT)).rejects.toThrow();
  await server.setFaults([]);
  expect(await readMobileArtifactText(chat, id, TEXT)).toBe("Hello");
});

test("a copy whose writing was cut off is downloaded again", async () => {
  const id = await upload("Whole");
  await readMobileArtifactText(chat, id, TEXT);
  const isOfFile = (name = "") => name.startsWith(id);
  const written = files.listTree(previews).map(({ place }) => place);
  const [content, proof] = written.filter(({ segments }) => isOfFile(segments.at(-1)));
  if (!content || !proof) throw new Error("Nothing was kept");
  files.writeText(content, "Wh");
  files.remove(proof);
  expect(await readMobileArtifactText(chat, id, TEXT)).toBe("Whole");
});

test("a file that arrives after a change of space is dropped", async () => {
  const id = await upload("Late");
  const { current, spaces } = await rpc("spaces/list");
  await selectSpace(current.id);
  await readMobileArtifactText(chat, await upload("Before"), TEXT);
  const kept = files.listTree(previews).length;
  await server.setFaults([{ path: "/rpc/artifacts/get", kind: { type: "delay", ms: 500 } }]);
  const reading = expect(readMobileArtifactText(chat, id, TEXT)).rejects.toThrow(
    "Artifact session changed",
  );
  await selectSpace(spaces.at(-1)?.id ?? "");
  await reading;
  expect(files.listTree(previews)).toHaveLength(kept);
});

test("an image that the system has removed comes back", async () => {
  const id = await upload("pixels", "image/png");
  await imageArtifactUri(chat, id, "image/png");
  files.remove(previews);
  await imageArtifactUri(chat, id, "image/png");
  const names = files.listTree(previews).map(({ place }) => place.segments.at(-1));
  expect(names).toContain(`${id}.png`);
});

test("without a share sheet the copy stays, under the name that people know", async () => {
  jest.spyOn(share, "isAvailable").mockResolvedValue(false);
  const id = await upload("Hello");
  const sharing = openMobileArtifact(chat, id, "My notes: May.txt", TEXT);
  await expect(sharing).rejects.toThrow("My notes: May.txt");
  const names = files.listTree(shares).map(({ place }) => place.segments.at(-1));
  expect(names).toEqual(["My_notes_May.txt"]);
});

test("nothing that a session has downloaded is left for the next one", async () => {
  registerSessionDiskCache(clearArtifactFiles);
  const id = await upload("Private");
  await openMobileArtifact(chat, id, "Diary.txt", TEXT).catch(() => {});
  writeArtifactCacheFile(id, TEXT, btoa("Private"));
  const kept = () =>
    Object.values(ARTIFACT_FOLDERS).map(
      (folder) => files.listTree({ root: "cache", segments: [folder] }).length > 0,
    );
  expect(kept()).toEqual([true, true, true]);
  await signIn("demo@tuvi.test", "tuvi-demo-1");
  expect(kept()).toEqual([false, false, false]);
});
