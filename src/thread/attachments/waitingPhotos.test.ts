import { takeIncomingShare } from "@/ui/navigation/incomingShare";
import { pickFor, receiveWaitingPhotos } from "./waitingPhotos";

const mockPhoto = { uri: "file:///a.jpg", name: "a.jpg", mimeType: "image/jpeg" };
jest.mock("@/platform/pickers", () => ({ pickers: { waitingPhotos: async () => [mockPhoto] } }));

test("a photo taken while the app was ended reaches the chat for which it was taken", async () => {
  await pickFor("ada", async () => {});
  expect(await receiveWaitingPhotos()).toBe(false);

  void pickFor("ada", () => new Promise(() => {}));
  expect(await receiveWaitingPhotos()).toBe(true);
  expect(takeIncomingShare("bo")).toBeUndefined();
  expect(takeIncomingShare("ada")?.files).toEqual([mockPhoto]);
  expect(await receiveWaitingPhotos()).toBe(false);
});
