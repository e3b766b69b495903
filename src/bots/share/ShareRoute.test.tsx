import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { Text } from "react-native";
import { replaceWithSignIn } from "@/account/signIn/signInRoute";
import { activateUiLocale } from "@/i18n/activeLocale";
import { share } from "@/platform/share";
import {
  cancelIncomingShare,
  getIncomingShare,
  receiveIncomingShare,
} from "@/ui/navigation/incomingShare";
import { ShareRoute } from "./ShareRoute";

jest.mock("@/home/session/HomeSession", () => {
  const { Text } = jest.requireActual("react-native");
  return {
    HomeSession: ({ onShareSelect }: { onShareSelect: (bot: object) => void }) => (
      <Text onPress={() => onShareSelect({ id: "b1", name: "Ada" })}>Ada</Text>
    ),
  };
});

beforeAll(() => activateUiLocale("en"));
afterEach(cancelIncomingShare);

/** Something is shared while another chat is open. */
async function openShare() {
  jest.spyOn(share, "incoming").mockReturnValue([{ kind: "text", value: "Look", mimeType: null }]);
  const app = renderRouter({
    index: () => <Text>Home</Text>,
    thread: () => <Text>Chat</Text>,
    "sign-in": () => <Text>Sign in</Text>,
    share: ShareRoute,
  });
  await go(() => router.push("/thread?botId=b2"));
  receiveIncomingShare(true, false);
  await go(() => router.push("/share"));
  expect(screen.getByText("Look")).toBeTruthy();
  return {
    names: () => app.getRouterState()?.routes[0]?.state?.routes.map(({ name }) => name),
    params: () => app.getSearchParams(),
  };
}
const go = (step: () => void) =>
  act(async () => {
    step();
    await jest.advanceTimersByTimeAsync(100);
  });

test("the chosen chat lies on the home screen, and the share waits for it", async () => {
  const stack = await openShare();
  await go(() => fireEvent.press(screen.getByText("Ada")));
  expect(stack.names()).toEqual(["index", "thread"]);
  expect(stack.params()).toEqual({ botId: "b1", name: "Ada" });
  expect(getIncomingShare()?.text).toBe("Look");
});

test.each([
  ["going back", () => router.back()],
  ["closing", () => void fireEvent.press(screen.getByTestId("share-close"))],
  ["a share that has expired", () => void jest.advanceTimersByTime(300_000)],
])("%s leads home without the share", async (_way, leave) => {
  const stack = await openShare();
  await go(leave);
  expect(stack.names()).toEqual(["index"]);
  expect(getIncomingShare()).toBeUndefined();
});

test.each([
  ["is missing", () => router.replace("/sign-in")],
  ["has ended", () => replaceWithSignIn("/sign-in")],
])("the share outlives the sign-in when the session %s", async (_why, leave) => {
  const stack = await openShare();
  await go(leave);
  expect(stack.names()?.at(-1)).toBe("sign-in");
  expect(getIncomingShare()?.text).toBe("Look");
});
