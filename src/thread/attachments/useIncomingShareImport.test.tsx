import { act, renderHook } from "@testing-library/react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import { files } from "@/platform/files";
import { share } from "@/platform/share";
import {
  cancelIncomingShare,
  getIncomingShare,
  receiveIncomingShare,
} from "@/ui/navigation/incomingShare";
import { useIncomingShareImport } from "./useIncomingShareImport";
import { useThreadAttachments } from "./useThreadAttachments";

jest.mock("expo-router", () => ({ useFocusEffect: () => {} }));
jest.mock("@/client/files/knownPictures", () => ({ measurePicture() {} }));

beforeAll(() => activateUiLocale("en"));
afterEach(cancelIncomingShare);

const account = {};
const insert = jest.fn();
const composerRef = {
  current: { insert, snapshot: jest.fn(), reset: jest.fn(), focus: jest.fn() },
};

function receive(...names: string[]) {
  jest.spyOn(share, "incoming").mockReturnValue([
    { kind: "text", value: "Look", mimeType: null },
    ...names.map((name) => ({
      kind: "file" as const,
      value: `content://photos/${name}`,
      mimeType: null,
    })),
  ]);
  receiveIncomingShare(true, false);
}

function openChat(botId: string) {
  return renderHook(
    (chat: { botId: string; account: object }) => {
      const attachments = useThreadAttachments({ ...chat, readOnly: false });
      const threadKey = chat.botId;
      useIncomingShareImport({ ...chat, attachments, composerRef, readOnly: false, threadKey });
      return attachments;
    },
    { initialProps: { botId, account } },
  );
}

const settle = () => act(async () => {});
const inChat = (attachments: ReturnType<typeof useThreadAttachments>) =>
  attachments.pendingAttachments.map(({ threadKey, name }) => `${threadKey}: ${name}`);

beforeEach(() => {
  insert.mockClear();
  jest.spyOn(files, "copyIn").mockResolvedValue();
  jest.spyOn(files, "size").mockReturnValue(1);
  jest.spyOn(files, "readBase64").mockResolvedValue("YQ==");
  jest.spyOn(files, "describe").mockImplementation(async (uri) => ({
    name: uri.split("/").at(-1) ?? "",
    mimeType: null,
    size: uri.endsWith("locked.png") ? null : 1,
  }));
});

test("what can't be read yet is named, and tried again when the chat is next opened", async () => {
  receive("a.png", "locked.png");
  const { result, rerender } = await openChat("ada");
  await settle();
  expect(inChat(result.current)).toEqual(["ada: a.png"]);
  expect(result.current.attachmentNotice).toBe("Skipped locked.png (could not read)");
  expect(getIncomingShare()).toMatchObject({ text: "", files: [{ name: "locked.png" }] });

  jest.mocked(files.describe).mockResolvedValue({ name: "locked.png", mimeType: null, size: 1 });
  await rerender({ botId: "ada", account: {} });
  await settle();
  expect(inChat(result.current)).toEqual(["ada: a.png", "ada: locked.png"]);
  expect(insert.mock.calls).toEqual([["Look"]]);
  expect(getIncomingShare()).toBeUndefined();
});

test("a share that is still being read follows the user into the next chat, once", async () => {
  let finish = (_content: string) => {};
  jest.mocked(files.readBase64).mockReturnValueOnce(new Promise((done) => (finish = done)));
  receive("a.png");
  const { result, rerender } = await openChat("ada");
  await settle();
  await rerender({ botId: "bo", account });
  expect(insert).not.toHaveBeenCalled();
  await act(async () => finish("YQ=="));
  await settle();
  expect(inChat(result.current)).toEqual(["bo: a.png"]);
  expect(insert.mock.calls).toEqual([["Look"]]);
  expect(result.current.shareImporting).toBe(false);
});

test("a share that is being read when its chat closes waits for the next one", async () => {
  let finish = (_content: string) => {};
  jest.mocked(files.readBase64).mockReturnValueOnce(new Promise((done) => (finish = done)));
  receive("a.png");
  const { unmount } = await openChat("ada");
  await settle();
  await unmount();
  await act(async () => finish("YQ=="));
  expect(getIncomingShare()).toMatchObject({ text: "Look", files: [{ name: "a.png" }] });
  expect(insert).not.toHaveBeenCalled();
});
