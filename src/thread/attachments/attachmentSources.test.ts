import { activateUiLocale } from "@/i18n/activeLocale";
import { files } from "@/platform/files";
import { type PickedPhoto, pickers } from "@/platform/pickers";
import { skippedNotice } from "./attachmentRules";
import { pickDocuments, pickFromLibrary, takePhoto } from "./attachmentSources";

jest.mock("@/platform/pickers", () => ({
  pickers: {
    photos: jest.fn(),
    takePhoto: jest.fn(),
    documents: jest.fn(),
    resizePhoto: jest.fn(),
  },
}));
const picker = jest.mocked(pickers);
const limits = { maxBytes: 1_000, maxCount: 4 };
let size = 10;
const readBase64 = jest.spyOn(files, "readBase64").mockResolvedValue("YQ==");

beforeAll(() => activateUiLocale("en"));
beforeEach(() => {
  size = 10;
  readBase64.mockClear();
  jest
    .spyOn(files, "describe")
    .mockImplementation(async () => ({ name: "", mimeType: null, size }));
  jest.spyOn(files, "copyIn").mockResolvedValue();
  picker.resizePhoto.mockImplementation(async (uri) => `${uri}-small`);
});

const photo = (name: string, width = 100, height = 100): PickedPhoto => ({
  uri: `file:///${name}`,
  id: "1",
  name,
  mimeType: undefined,
  width,
  height,
});

test("what has no room left is named, and not read", async () => {
  picker.photos.mockResolvedValue([photo("a.png"), photo("b.png"), photo("c.png")]);
  const { attachments, skipped } = await pickFromLibrary(3, limits);
  expect(attachments.map(({ name }) => name)).toEqual(["a.png"]);
  expect(skippedNotice(skipped)).toBe(
    "Skipped b.png (max 4 attachments), c.png (max 4 attachments)",
  );
  expect(readBase64).toHaveBeenCalledTimes(1);
});

test.each([
  [photo("big.png", 4_000, 3_000), "big.png", "image/png", { width: 1_600 }],
  [photo("tall.heic", 3_000, 4_000), "tall.jpg", "image/jpeg", { height: 1_600 }],
  [photo(".jpg", 4_000, 3_000), "photo.jpg", "image/jpeg", { width: 1_600 }],
  [photo("moves.gif", 4_000, 3_000), "moves.gif", "image/gif", undefined],
  [photo("small.heic"), undefined, undefined, undefined],
])("a photo becomes no larger than it has to be: %j", async (picked, name, mimeType, edge) => {
  picker.resizePhoto.mockClear();
  picker.photos.mockResolvedValue([picked]);
  const { attachments } = await pickFromLibrary(0, limits);
  expect(attachments[0]?.name).toBe(name);
  expect(attachments[0]?.mimeType).toBe(mimeType);
  expect(picker.resizePhoto.mock.calls[0]?.[1].edge).toEqual(edge);
});

test("a file over the limit is not read, and a refused camera says so", async () => {
  size = 2_000;
  picker.documents.mockResolvedValue([{ uri: "file:///a", name: "a.pdf", mimeType: undefined }]);
  expect((await pickDocuments(0, limits)).attachments).toEqual([]);
  expect(readBase64).not.toHaveBeenCalled();
  picker.takePhoto.mockResolvedValue("denied");
  const { skipped } = await takePhoto(0, limits);
  expect(skippedNotice(skipped)).toBe("Skipped Camera (permission denied)");
});

test("an empty file stays behind, and the others go along", async () => {
  const picked = ["empty.txt", "notes.txt"].map((name) => ({
    uri: name,
    name,
    mimeType: undefined,
  }));
  picker.documents.mockResolvedValue(picked);
  readBase64.mockResolvedValueOnce("");
  const { attachments, skipped } = await pickDocuments(0, limits);
  expect(attachments.map(({ name }) => name)).toEqual(["notes.txt"]);
  expect(skippedNotice(skipped)).toBe("Skipped empty.txt (could not read)");
});
