import { readdirSync } from "node:fs";
import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { Text } from "react-native";
import { setSelectedSpace } from "@/client/server/selectedSpace";
import { setChildSessionActive } from "@/client/session/childSession";
import { saveSessionToken } from "@/client/session/sessionToken";
import { UI_LOCALE_STORAGE_KEY } from "@/i18n/uiLocales";
import { type NotificationResponse, notifications } from "@/platform/notifications";
import { secureStorage } from "@/platform/secureStorage";
import { splash } from "@/platform/splash";
import * as splitPane from "@/ui/layout/splitPane";
import { UI_APPEARANCE_STORAGE_KEY } from "@/ui/tokens/appearance";
import { Layout, unstable_settings } from "./RootLayout";
import { rootScreens } from "./rootStack";
import { SettingsLayout } from "./SettingsLayout";
import { systemPath } from "./systemPath";

jest.mock("@/home/session/InboxPane", () => {
  const { Text } = jest.requireActual("react-native");
  return {
    InboxPane: ({ onSelectSpace }: { onSelectSpace: (id: string) => void }) => (
      <>
        <Text>The inbox</Text>
        <Text onPress={() => onSelectSpace("private")}>Private</Text>
        <Text onPress={() => onSelectSpace("studio")}>Studio</Text>
      </>
    ),
  };
});

const tap = (botId: string, deliveryId: string): NotificationResponse => ({
  id: "n1",
  data: { botId, deliveryId },
  isTap: true,
});

let report: (response: NotificationResponse) => void;
let broken = false;

function Home() {
  if (broken) throw new Error("No home");
  return <Text>Home</Text>;
}

async function start() {
  const app = renderRouter({
    _layout: { default: Layout, unstable_settings },
    index: Home,
    thread: () => <Text>Chat</Text>,
    "(settings)/_layout": SettingsLayout,
    "(settings)/account": () => <Text>Account</Text>,
    "(settings)/about": () => <Text>About</Text>,
  });
  await settle();
  return app;
}
const stackOf = (app: Awaited<ReturnType<typeof start>>) =>
  app.getRouterState()?.routes[0]?.state?.routes.map(({ name }) => name);
const settle = () => act(() => jest.advanceTimersByTimeAsync(100));

beforeEach(async () => {
  // The router warns of every screen that the frame knows and this small app lacks.
  jest.spyOn(console, "warn").mockImplementation();
  await secureStorage.set(UI_LOCALE_STORAGE_KEY, "en");
  await saveSessionToken("token");
  jest.spyOn(notifications, "onResponse").mockImplementation((listener) => {
    report = listener;
    return () => {};
  });
});
afterEach(() => {
  jest.restoreAllMocks();
  setChildSessionActive(false);
  broken = false;
});

test("one failed preference opens the app at once, behind the splash until the colours are known", async () => {
  const hide = jest.spyOn(splash, "hide").mockResolvedValue();
  let finish: (value: null) => void = () => {};
  jest.spyOn(secureStorage, "get").mockImplementation(async (key) => {
    if (key === UI_APPEARANCE_STORAGE_KEY) return new Promise((resolve) => (finish = resolve));
    return key === UI_LOCALE_STORAGE_KEY ? "en" : null;
  });
  jest.spyOn(splitPane, "loadInboxWidth").mockRejectedValue(new Error("locked"));
  await start();
  expect(screen.getByText("Home")).toBeTruthy();
  expect(hide).not.toHaveBeenCalled();
  finish(null);
  await settle();
  expect(hide).toHaveBeenCalledTimes(1);
});

test("the tap that started the app opens its chat once, and a chat stands in the stack once", async () => {
  const first = tap("nora", "d1");
  jest.spyOn(notifications, "lastResponse").mockReturnValue(first);
  const app = await start();
  expect(app.getPathnameWithParams()).toBe("/thread?botId=nora");
  report(first);
  report(tap("nora", "d2"));
  await settle();
  expect(stackOf(app)).toEqual(["index", "thread"]);
});

test("a tap closes the settings, however deep they are open", async () => {
  const app = await start();
  act(() => router.push("/account"));
  act(() => router.push("/about"));
  report(tap("nora", "d4"));
  await settle();
  expect(stackOf(app)).toEqual(["index", "thread"]);
});

test("picking another space closes the chat that a link has brought from elsewhere", async () => {
  const app = await start();
  setSelectedSpace("private");
  act(() => router.push("/thread?botId=ines&spaceId=studio"));
  fireEvent.press(screen.getByText("Studio"));
  expect(app.getPathname()).toBe("/thread");
  fireEvent.press(screen.getByText("Private"));
  expect(app.getPathname()).toBe("/");
});

test("a child finds no way to the parent's chats", async () => {
  const app = await start();
  expect(screen.getByText("The inbox")).toBeTruthy();
  act(() => setChildSessionActive(true));
  expect(screen.queryByText("The inbox")).toBeNull();
  report(tap("nora", "d3"));
  await settle();
  expect(app.getPathname()).toBe("/");
  const openChat = jest.fn();
  expect(
    await systemPath({ path: "tuvi://thread?botId=nora", initial: false }, openChat),
  ).toBeNull();
  expect(openChat).not.toHaveBeenCalled();
});

test("every screen has a name in the stack, so that none stays open to a child", () => {
  const split = { split: false, inboxHidden: false, foldActive: false };
  const named = rootScreens(String, split).map(([name]) => name);
  const screens = readdirSync("src/app").map((file) => file.replace(/\.tsx$/, ""));
  const isScreen = (name: string) => !/^_layout$|\.ts$/.test(name);
  expect(screens.filter(isScreen).sort()).toEqual([...named].sort());
});

test("a screen that fails leaves a way to begin anew", async () => {
  jest.spyOn(console, "error").mockImplementation();
  broken = true;
  await start();
  broken = false;
  fireEvent.press(screen.getByRole("button", { name: "Try again" }));
  await settle();
  expect(screen.getByText("Home")).toBeTruthy();
});
