import { share } from "./share";

const mockPayload = { value: "", shareType: "", mimeType: "" };
jest.mock("expo-sharing", () => ({ getSharedPayloads: () => [mockPayload] }));

test.each([
  ["words", "Have a look", "text", "text/plain", "text"],
  ["a link", "https://tuvi.app", "url", "text/plain", "url"],
  ["a photo", "content://photos/7", "image", "image/jpeg", "file"],
  ["a table, which Android calls a text", "content://files/7", "text", "text/csv", "file"],
])("%s", (_, value, shareType, mimeType, kind) => {
  Object.assign(mockPayload, { value, shareType, mimeType });
  expect(share.incoming()).toEqual([{ value, kind, mimeType }]);
});
