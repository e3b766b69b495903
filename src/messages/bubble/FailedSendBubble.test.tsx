import { fireEvent, render, screen, userEvent } from "@testing-library/react-native";
import type { UnsentSend } from "@/client/outbox/unsentSend";
import { activateUiLocale } from "@/i18n/activeLocale";
import { dialogs } from "@/platform/dialogs";
import { FailedSendBubble } from "./FailedSendBubble";

jest.mock("@expo/vector-icons/Ionicons", () => "i");
beforeAll(() => activateUiLocale("en"));

const NO_MODEL = "Connect a model to start a run.";
const NO_IMAGES = { state: "failed", error: "No images", imageConfirmation: true };

function show(fields: object, needsModel?: boolean) {
  const alert = jest.spyOn(dialogs, "alert").mockReset();
  const payload = {
    displayText: "Hi",
    replyPreview: null,
    attachments: [{ id: "1", name: "a.png" }],
  };
  const [onRetry, onDelete] = [jest.fn(), jest.fn()];
  const send = { payload, artifactIds: new Map(), ...fields } as unknown as UnsentSend;
  render(
    <FailedSendBubble send={send} needsModel={needsModel} onRetry={onRetry} onDelete={onDelete} />,
  );
  const options = () => {
    const [title, message, buttons = []] = alert.mock.calls[0] ?? [];
    return [title, message, buttons.map(({ text }) => text).join(", ")];
  };
  return { bubble: screen.getByRole("button"), onRetry, alert, options };
}

test.each([
  [
    "a refused message",
    { state: "refused", error: "No" },
    "Not sent",
    "No",
    "Copy, Delete, Cancel",
  ],
  [
    "an unreachable server",
    { state: "queued", error: "Offline" },
    ...(["Not sent. Tap to retry", "Offline", "Try Again, Delete, Cancel"] as const),
  ],
  [
    "a fault of the server",
    { state: "failed", error: "Broken" },
    ...(["Not sent. Tap to retry", "Broken", "Try Again, Delete, Cancel"] as const),
  ],
  [
    "a missing model",
    { state: "failed", error: NO_MODEL },
    ...(["Not sent. No model", undefined, "Add Model, Delete, Cancel"] as const),
  ],
  [
    "a picture that the model can't read",
    NO_IMAGES,
    "Not sent. Tap for options",
    "No images\n\nThe bot can use the file but won't see the picture.",
    "Send as file, Delete, Cancel",
  ],
])("a long press after %s offers the ways out", (_, fields, title, message, buttons) => {
  const { bubble, options } = show(fields);
  expect(bubble.props.accessibilityLabel).toBe(`Hi, a.png. ${title}`);
  fireEvent(bubble, "longPress");
  expect(options()).toEqual([title, message, buttons]);
});

test("a tap tries again at once, unless there is something to decide", () => {
  const offline = show({ state: "failed", error: NO_MODEL }, false);
  fireEvent.press(offline.bubble);
  expect(offline.onRetry).toHaveBeenCalledTimes(1);
  expect(offline.alert).not.toHaveBeenCalled();
  screen.unmount();

  const picture = show(NO_IMAGES);
  fireEvent.press(picture.bubble);
  expect(picture.options()[2]).toBe("Send as file, Try Again, Cancel");
  picture.alert.mock.calls[0]?.[2]?.[0]?.onPress?.();
  expect(picture.onRetry.mock.calls[0][0]).toMatchObject({ imageHandling: "file" });
});

test("a message that is nothing but a link tries again, and opens nothing", async () => {
  const payload = { displayText: "https://example.com", replyPreview: null, attachments: [] };
  const { onRetry, alert } = show({ state: "failed", payload });
  await userEvent.press(screen.getByRole("link"));
  expect(onRetry).toHaveBeenCalledTimes(1);
  expect(alert).not.toHaveBeenCalled();
});

test("what is on its way can't be pressed", () => {
  const { bubble, onRetry, alert } = show({ state: "pending" });
  fireEvent.press(bubble);
  fireEvent(bubble, "longPress");
  expect(onRetry).not.toHaveBeenCalled();
  expect(alert).not.toHaveBeenCalled();
});
