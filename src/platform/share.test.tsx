import { share } from "./share";

let mockPayloads: object[] = [];
let mockTextFile: string | null = null;
jest.mock("expo-sharing", () => ({ getSharedPayloads: () => mockPayloads }));
jest.mock("./foreignFiles", () => ({ foreignFiles: { sharedTextFile: () => mockTextFile } }));

test.each([
  ["words", "Have a look", "text", "text/plain", "text"],
  ["a link", "https://tuvi.app", "url", "text/plain", "url"],
  ["a photo", "content://photos/7", "image", "image/jpeg", "file"],
  ["a table, which Android calls a text", "content://files/7", "text", "text/csv", "file"],
])("%s", (_, value, shareType, mimeType, kind) => {
  mockPayloads = [{ value, shareType, mimeType }];
  expect(share.incoming()).toEqual([{ value, kind, mimeType }]);
});

test("a text file that comes by itself", () => {
  mockPayloads = [];
  mockTextFile = "content://files/8";
  expect(share.incoming()).toEqual([{ value: mockTextFile, kind: "file", mimeType: "text/plain" }]);
});
