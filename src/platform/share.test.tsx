import { share } from "./share";

let mockPayloads: object[] = [];
let mockTextFile: string | null = null;
let mockCode = "";
jest.mock("expo-sharing", () => ({
  getSharedPayloads: () => mockPayloads,
  shareAsync: () => Promise.reject(Object.assign(new Error("Refused"), { code: mockCode })),
}));
let mockWords: string | null = null;
jest.mock("./foreignFiles", () => ({
  foreignFiles: { sharedTextFile: () => mockTextFile, sharedWords: () => mockWords },
}));

test.each([
  ["words", "Have a look", "text", "text/plain", "text"],
  ["a link", "https://tuvi.app", "url", "text/plain", "url"],
  ["a photo", "content://photos/7", "image", "image/jpeg", "file"],
  ["a table, which Android calls a text", "content://files/7", "text", "text/csv", "file"],
])("%s", (_, value, shareType, mimeType, kind) => {
  mockPayloads = [{ value, shareType, mimeType }];
  expect(share.incoming()).toEqual([{ value, kind, mimeType }]);
});

test("a voice message with words beside it", () => {
  mockWords = "Listen to this";
  const value = "content://voice/7";
  mockPayloads = [{ value, shareType: "audio", mimeType: "audio/ogg; codecs=opus" }];
  expect(share.incoming()).toEqual([
    { value: mockWords, kind: "text", mimeType: null },
    { value, kind: "file", mimeType: "audio/ogg" },
  ]);
});

test("a text file that comes by itself", () => {
  mockPayloads = [];
  mockTextFile = "content://files/8";
  expect(share.incoming()).toEqual([{ value: mockTextFile, kind: "file", mimeType: "text/plain" }]);
});

test("a second press while the sheet opens is no failure, and any other refusal is", async () => {
  const send = () => share.file("file:///a.txt", { mimeType: "text/plain" });
  mockCode = "ERR_SHARING_IN_PROGRESS";
  await send();
  mockCode = "ERR_SHARING_FAILED";
  await expect(send()).rejects.toThrow("Refused");
});
