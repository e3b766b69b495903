import { router, Stack } from "expo-router";
import { act, renderRouter, screen } from "expo-router/testing-library";
import { selectedSpaceId, setSelectedSpace } from "@/client/server/selectedSpace";
import {
  completeSessionGeneration,
  moveSessionGeneration,
} from "@/client/session/sessionGeneration";
import { activateUiLocale } from "@/i18n/activeLocale";
import { dialogs } from "@/platform/dialogs";
import { secureStorage } from "@/platform/secureStorage";
import { ThreadRoute } from "./ThreadRoute";

const mockOpened = jest.fn();
jest.mock("./Thread", () => {
  const { Text } = jest.requireActual("react-native");
  const { useEffect } = jest.requireActual("react");
  return {
    Thread({ userId }: { userId: string }) {
      useEffect(() => mockOpened(userId), []);
      return <Text>The chat</Text>;
    },
  };
});
let mockUserId: string;
const mockRefusals: Error[] = [];
jest.mock("@/client/cache/integrationsScope", () => ({
  async integrationsCacheScope() {
    const refusal = mockRefusals.shift();
    if (refusal) throw refusal;
    return { userId: mockUserId };
  },
}));

const go = (move: () => void) =>
  act(async () => {
    move();
    await jest.advanceTimersByTimeAsync(100);
  });
const isOpen = () => screen.queryByText("The chat") !== null;

beforeAll(() => activateUiLocale("en"));
beforeEach(async () => {
  mockUserId = "ana";
  mockOpened.mockClear();
  setSelectedSpace("home");
  renderRouter({ _layout: () => <Stack />, index: () => null, thread: ThreadRoute });
});
afterEach(() => jest.restoreAllMocks());

test.each([
  ["a chat that names its space", "&spaceId=home"],
  ["a chat that was opened in the selected space", ""],
])("%s brings the user back there", async (_, space) => {
  await go(() => router.push(`/thread?botId=scout${space}`));
  await go(() => router.push("/thread?botId=ines&spaceId=studio"));
  expect([selectedSpaceId(), isOpen()]).toEqual(["studio", true]);
  await go(() => router.back());
  expect([selectedSpaceId(), isOpen()]).toEqual(["home", true]);
});

test.each([
  ["no space", "", true],
  ["a blank space", "&spaceId=%20", false],
  ["two spaces", "&spaceId=studio&spaceId=home", false],
])("a link with %s leaves the selected one", async (_, space, opens) => {
  await go(() => router.push(`/thread?botId=scout${space}`));
  expect([selectedSpaceId(), isOpen()]).toEqual(["home", opens]);
  expect(screen.queryByText("Could not switch spaces") === null).toBe(opens);
});

test("a space that can't be selected shows no chat", async () => {
  jest.spyOn(secureStorage, "set").mockRejectedValue(new Error("Full"));
  await go(() => router.push("/thread?botId=ines&spaceId=studio"));
  expect(screen.getByText("Could not switch spaces")).toBeTruthy();
  expect([selectedSpaceId(), isOpen()]).toEqual(["home", false]);
});

test("another chat in the same screen begins anew", async () => {
  await go(() => router.push("/thread?botId=scout"));
  await go(() => router.setParams({ name: "Scout" }));
  expect(mockOpened).toHaveBeenCalledTimes(1);
  await go(() => router.setParams({ botId: "ines" }));
  expect(mockOpened).toHaveBeenCalledTimes(2);
});

test("a chat opens by itself once a refusal has passed", async () => {
  jest.spyOn(dialogs, "alert").mockImplementation();
  mockRefusals.push(Object.assign(new Error("Forbidden"), { status: 403 }));
  await go(() => router.push("/thread?botId=scout"));
  expect(isOpen()).toBe(false);
  await act(() => jest.advanceTimersByTimeAsync(5_000));
  expect(isOpen()).toBe(true);
});

test("a new session hides the chat until it is known whose it is, and closes only another user's", async () => {
  await go(() => router.push("/thread?botId=scout"));
  for (const userId of ["ana", "ben"]) {
    mockUserId = userId;
    let session = 0;
    await go(() => {
      session = moveSessionGeneration();
    });
    expect(isOpen()).toBe(false);
    await go(() => completeSessionGeneration(session));
    expect(isOpen()).toBe(true);
  }
  expect(mockOpened.mock.calls).toEqual([["ana"], ["ben"]]);
});
