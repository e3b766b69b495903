import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { createRef } from "react";
import { TextInput } from "react-native";
import { t } from "@/i18n/translate";
import { readComposerDraft, writeComposerDraft } from "./composerDrafts";
import { type ComposerHandle, type ComposerProps, ThreadComposer } from "./ThreadComposer";

jest.mock("@/ui/controls/NativeSymbol", () => ({ NativeSymbol: () => null }));

const scope = { apiBase: "https://a.example", userId: "ada", threadKey: "bot:b1" };
const skill = { id: "s1", name: "plan-week", description: "Plans the week" };
const nothing = () => {};

function open(more: Partial<ComposerProps> = {}) {
  const ref = createRef<ComposerHandle>();
  const props: ComposerProps = {
    ref,
    draftScope: scope,
    agentSkills: [skill],
    composerPrompt: "Message Nora",
    composerMentionTargets: [{ kind: "bot", id: "b1", name: "Nora" }],
    replyTargetId: undefined,
    replyQuote: undefined,
    attachmentIds: [],
    botId: "b1",
    onCall: false,
    working: false,
    sending: false,
    attachActions: [],
    attachFrom: nothing,
    onMentionRequested: nothing,
    send: nothing,
    stop: nothing,
    startVoiceCall: nothing,
    onSlashAction: nothing,
    ...more,
  };
  render(<ThreadComposer {...props} />);
  return { ref, field: screen.getByLabelText("Message Nora") };
}

const setSelection = jest.fn();
beforeEach(() => {
  jest.useFakeTimers();
  TextInput.prototype.setSelection = setSelection.mockClear();
});
afterEach(() => {
  writeComposerDraft(scope, "", []);
  jest.useRealTimers();
});

test.each<[string, Partial<ComposerProps>, string, boolean]>([
  ["an empty field offers a call", {}, "Call", true],
  ["a group can't be called", { botId: undefined }, "Send", false],
  ["nobody is called twice", { onCall: true }, "Send", false],
  ["a file alone can be sent", { attachmentIds: ["f1"] }, "Send", true],
  ["nothing is sent during a stop", { attachmentIds: ["f1"], sending: true }, "Send", false],
])("%s", (_, props, label, isEnabled) => {
  open(props);
  expect(screen.getAllByRole("button")).toHaveLength(1);
  screen.getByRole("button", { name: t(label), disabled: !isEnabled });
});

test("who taps Send twice calls nobody", () => {
  const startVoiceCall = jest.fn();
  const { ref, field } = open({ startVoiceCall, send: () => ref.current?.reset() });
  fireEvent.changeText(field, "Hello");
  fireEvent.press(screen.getByRole("button", { name: t("Send") }));
  fireEvent.press(screen.getByRole("button", { name: t("Call") }));
  expect(startVoiceCall).not.toHaveBeenCalled();
  jest.advanceTimersByTime(600);
  fireEvent.press(screen.getByRole("button", { name: t("Call") }));
  expect(startVoiceCall).toHaveBeenCalledTimes(1);
});

test("a skill takes the place of its command, and goes with a Backspace of its own", () => {
  const { ref, field } = open();
  fireEvent.changeText(field, "/pl");
  fireEvent.press(screen.getByRole("button", { name: /plan-week/ }));
  expect(ref.current?.snapshot()).toMatchObject({ promptText: "/plan-week", skill });

  fireEvent.changeText(field, "a");
  fireEvent.changeText(field, "");
  const backspace = { nativeEvent: { key: "Backspace" } };
  fireEvent(field, "keyPress", backspace);
  expect(ref.current?.snapshot().skill).toEqual(skill);
  jest.advanceTimersByTime(200);
  fireEvent(field, "keyPress", backspace);
  expect(ref.current?.snapshot().skill).toBeUndefined();
});

test("the caret moves once the text is there that belongs to it", () => {
  const { field } = open();
  fireEvent.changeText(field, "Ask @no, too");
  fireEvent(field, "selectionChange", { nativeEvent: { selection: { start: 7, end: 7 } } });
  fireEvent.press(screen.getByRole("button", { name: "@Nora" }));
  expect(field.props.selection).toBeUndefined();
  expect(setSelection).not.toHaveBeenCalled();
  jest.advanceTimersByTime(20);
  expect(setSelection).toHaveBeenCalledWith(9, 9);
});

test("a draft is saved after a pause and when the chat closes, and sending deletes it", () => {
  const { field } = open();
  const saved = () => readComposerDraft(scope).text;
  fireEvent.changeText(field, "Hello");
  expect(saved()).toBe("");
  jest.advanceTimersByTime(500);
  expect(saved()).toBe("Hello");

  fireEvent.changeText(field, "Hello there");
  act(() => screen.unmount());
  expect(saved()).toBe("Hello there");
  const again = open();
  expect(again.ref.current?.snapshot().promptText).toBe("Hello there");
  act(() => again.ref.current?.reset());
  expect(saved()).toBe("");
});
