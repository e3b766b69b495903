/*
 * Drives the store of the one pending share through its exported functions, with fake timers in
 * place of the five minutes and spies in place of what the platform hands over. The store lives in
 * module variables, so each test starts with a share of its own and leaves nothing behind.
 */
import { files } from "@/platform/files";
import { type IncomingItem, share } from "@/platform/share";
import {
  cancelIncomingShare,
  getIncomingShare,
  hasIncomingShare,
  receiveIncomingShare,
  retryIncomingShare,
  takeIncomingShare,
} from "./incomingShare";

const item = (kind: IncomingItem["kind"], value: string) => ({ kind, value, mimeType: null });

function receive(...items: IncomingItem[]) {
  jest.spyOn(share, "incoming").mockReturnValue(items);
  // Publishing happens at once, while names are asked for in the background. What is returned
  // therefore still has the names taken from the addresses.
  receiveIncomingShare(true, false);
  return getIncomingShare();
}

beforeEach(() => jest.useFakeTimers());
// Also stops the expiry timer, and raises the generation so that names still on their way are
// dropped.
afterEach(cancelIncomingShare);

test("texts and links are joined, and files keep their name", () => {
  const photo = "content://photos/album/A%20view.jpg?size=2";
  const shared = receive(
    item("text", " Look "),
    item("text", " "),
    item("url", "https://a.example"),
    item("file", photo),
  );
  expect(shared?.text).toBe("Look\nhttps://a.example");
  expect(shared?.files).toEqual([{ uri: photo, name: "A view.jpg", mimeType: null }]);
});

test("a file is called what the other app calls it", async () => {
  const described = { name: "Invoice.pdf", mimeType: null, size: 1 };
  jest.spyOn(files, "describe").mockResolvedValueOnce(described).mockRejectedValueOnce(new Error());
  receive(item("file", "content://documents/17"), item("file", "content://documents/18"));
  await jest.advanceTimersByTimeAsync(0);
  // The second request fails and adds no name, so that file keeps the last segment of its address,
  // "18".
  expect(getIncomingShare()?.files.map(({ name }) => name)).toEqual(["Invoice.pdf", "18"]);
});

test("a name that comes late brings back no file that a chat has taken", async () => {
  const late = { name: "Invoice.pdf", mimeType: null, size: 1 };
  jest.spyOn(files, "describe").mockResolvedValue(late);
  const shared = receive(
    item("file", "content://documents/17"),
    item("file", "content://documents/18"),
  );
  takeIncomingShare();
  // The record keeps its generation, so the late names still apply to it. They are laid over the
  // files that are pending by then, which no longer include the first.
  if (shared) retryIncomingShare({ ...shared, files: shared.files.slice(1) });
  await jest.advanceTimersByTimeAsync(0);
  expect(getIncomingShare()?.files).toMatchObject([
    { uri: "content://documents/18", name: late.name },
  ]);
});

test.each([
  "file:///data/data/app.tuvi/databases/secure",
  "content://app.tuvi.FileSystemFileProvider/cached/notes.txt",
  "content://0@APP.TUVI/notes.txt",
  "content://app%2Etuvi.FileSystemFileProvider/cached/notes.txt",
  "content://0%40app.tuvi/notes.txt",
  "/data/notes.txt",
])("another app can't have this app's own file sent: %s", (uri) => {
  expect(receive(item("file", uri))).toBeUndefined();
});

test("a share lasts five minutes, and a taken one can come back for the rest of them", () => {
  receive(item("text", "Look"));
  // This leaves 300,000 - 299,999 = 1 ms. Giving the share back keeps its `arrivedAt`, so the new
  // timer runs for that 1 ms and not for another five minutes.
  jest.advanceTimersByTime(299_999);
  const taken = takeIncomingShare();
  expect(taken?.text).toBe("Look");
  if (taken) retryIncomingShare(taken);
  expect(hasIncomingShare()).toBe(true);
  jest.advanceTimersByTime(1);
  expect(hasIncomingShare()).toBe(false);
});

test("a newer share replaces the older one, which then can't come back", () => {
  receive(item("text", "Old"));
  const old = takeIncomingShare();
  receive(item("text", "New"));
  takeIncomingShare();
  // Nothing is pending, so only the generation, raised by the newer share, keeps the old one out.
  if (old) retryIncomingShare(old);
  expect(hasIncomingShare()).toBe(false);
});

test("a link that starts the app ends an earlier share, and one that comes later doesn't", () => {
  receive(item("text", "Look"));
  receiveIncomingShare(false, false);
  expect(hasIncomingShare()).toBe(true);
  receiveIncomingShare(false, true);
  expect(hasIncomingShare()).toBe(false);
});
