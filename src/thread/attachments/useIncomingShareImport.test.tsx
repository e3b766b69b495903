import { act, renderHook } from "@testing-library/react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import { files } from "@/platform/files";
import { share } from "@/platform/share";
import {
  addressIncomingShare,
  cancelIncomingShare,
  getIncomingShare,
  receiveIncomingShare,
} from "@/ui/navigation/incomingShare";
import { setPendingAttachments } from "./pendingAttachments";
import { useIncomingShareImport } from "./useIncomingShareImport";
import { useThreadAttachments } from "./useThreadAttachments";

jest.mock("expo-router", () => ({ useFocusEffect: () => {} }));
jest.mock("@/client/files/knownPictures", () => ({ measurePicture() {} }));

beforeAll(() => activateUiLocale("en"));
afterEach(() => {
  cancelIncomingShare();
  setPendingAttachments(() => []);
});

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
  addressIncomingShare("ada");
}

interface OpenChat {
  botId: string;
  account: { maxUploadSizeBytes?: number } | undefined;
}

function openChat(initialProps: OpenChat) {
  return renderHook(
    (chat: OpenChat) => {
      const attachments = useThreadAttachments({ ...chat, readOnly: false });
      const threadKey = chat.botId;
      useIncomingShareImport({ ...chat, attachments, composerRef, readOnly: false, threadKey });
      return attachments;
    },
    { initialProps },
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
  const { result, rerender } = await openChat({ botId: "ada", account });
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

test("a share that is still being read stays with its chat, and goes nowhere else", async () => {
  let finish = (_content: string) => {};
  jest.mocked(files.readBase64).mockReturnValueOnce(new Promise((done) => (finish = done)));
  receive("a.png");
  const { result, rerender } = await openChat({ botId: "ada", account });
  await settle();
  await rerender({ botId: "bo", account });
  await act(async () => finish("YQ=="));
  await settle();
  expect(inChat(result.current)).toEqual([]);
  expect(insert).not.toHaveBeenCalled();

  await rerender({ botId: "ada", account });
  await settle();
  expect(inChat(result.current)).toEqual(["ada: a.png"]);
  expect(insert.mock.calls).toEqual([["Look"]]);
  expect(result.current.shareImporting).toBe(false);
});

test("without a network the share appears at once, and what the account may allow a bit later", async () => {
  jest.mocked(files.describe).mockResolvedValue({ name: "", mimeType: null, size: 20_000_000 });
  receive("film.mp4");
  const { result, rerender } = await openChat({ botId: "ada", account: undefined });
  await settle();
  expect(insert.mock.calls).toEqual([["Look"]]);
  expect(result.current.attachmentNotice).toBe("Skipped film.mp4 (over 10 MiB)");
  await rerender({ botId: "ada", account: { maxUploadSizeBytes: 30_000_000 } });
  await settle();
  expect(inChat(result.current)).toEqual(["ada: film.mp4"]);
  expect(result.current.attachmentNotice).toBeUndefined();
});

test("a share that is being read when its chat closes waits for it", async () => {
  let finish = (_content: string) => {};
  jest.mocked(files.readBase64).mockReturnValueOnce(new Promise((done) => (finish = done)));
  receive("a.png");
  const { unmount } = await openChat({ botId: "ada", account });
  await settle();
  await unmount();
  await act(async () => finish("YQ=="));
  expect(getIncomingShare()).toMatchObject({ text: "Look", files: [{ name: "a.png" }] });
  expect(insert).not.toHaveBeenCalled();
});
