/*
 * Opens a form in a nested stack and leaves it in several ways, watching whether the platform's
 * dialog is asked for. `hasUnsaved` is set before each rendering, and `leave` is what the hook
 * returned in the latest one.
 */
import { router, Stack } from "expo-router";
import { act, renderRouter } from "expo-router/testing-library";
import { DeviceEventEmitter, Text } from "react-native";
import { dialogs } from "@/platform/dialogs";
import { useLeaveQuestion } from "./useLeaveQuestion";

let leave = () => {};
let hasUnsaved = true;

function Form() {
  leave = useLeaveQuestion(hasUnsaved);
  return <Text>Form</Text>;
}

const step = (take: () => void) =>
  act(async () => {
    take();
    await jest.advanceTimersByTimeAsync(100);
  });

async function openForm() {
  // The reset drops calls counted by earlier cases and leaves the dialog unanswered, so the form
  // stays until a test presses a button itself.
  const ask = jest.spyOn(dialogs, "alert").mockReset();
  const app = renderRouter({
    _layout: () => <Stack />,
    index: () => <Text>Home</Text>,
    "sign-in": () => <Text>Sign in</Text>,
    "(settings)/_layout": () => <Stack />,
    "(settings)/support": Form,
  });
  await step(() => router.push("/support"));
  expect(app.getPathname()).toBe("/support");
  return { ask, path: () => app.getPathname() };
}

test.each([
  ["the arrow", () => router.back()],
  ["the device's button", () => DeviceEventEmitter.emit("hardwareBackPress")],
])("going back by %s asks before anything is lost", async (_way, goBack) => {
  hasUnsaved = true;
  const { ask, path } = await openForm();
  await step(goBack);
  expect(path()).toBe("/support");
  // Presses the last button of the latest dialog, which discards. That sends off again the action
  // that had been held up.
  await step(() => ask.mock.lastCall?.[2]?.at(-1)?.onPress?.());
  expect(path()).toBe("/");
});

test.each([
  ["with nothing to lose", false, () => router.back(), "/"],
  ["once all is stored", true, () => leave(), "/"],
  [
    "when the session has ended",
    true,
    () => {
      // Neither of these steps is a `GO_BACK` or `POP`, so they pass although something is
      // unsaved.
      router.dismissAll();
      router.replace("/sign-in");
    },
    "/sign-in",
  ],
])("%s nobody is asked", async (_when, isUnsaved, goBack, target) => {
  hasUnsaved = isUnsaved;
  const { ask, path } = await openForm();
  await step(goBack);
  expect(path()).toBe(target);
  expect(ask).not.toHaveBeenCalled();
});
