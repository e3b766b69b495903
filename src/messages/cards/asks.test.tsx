import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import type { BlockOf } from "../bubble/bubbleRules";
import type { ThreadRowActions } from "../types";
import { askActionLabel } from "./AskActions";
import { AskBlock } from "./AskBlock";

jest.mock("@expo/vector-icons/Ionicons", () => "Icon");
jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, bottom: 0 }),
}));
afterEach(() => jest.useRealTimers());
// Nobody answers two questions within a second.
let hour = 0;
beforeEach(() => {
  hour += 3_600_000;
  jest.spyOn(Date, "now").mockReturnValue(hour);
});
beforeAll(() => activateUiLocale("en"));

function question(ask: Partial<BlockOf<"ask">>, row: object) {
  const message = { id: "m1", role: "bot", runId: "r1", blocks: [] } as never;
  const shown = { message, canAnswer: true, canDismiss: true, columnWidth: 400, ...row };
  const block = { kind: "ask", text: "Which one?", ...ask } as BlockOf<"ask">;
  return <AskBlock ask={block} row={shown as never} actionProps={{ onLongPress() {} }} />;
}

function show(ask: Partial<BlockOf<"ask">>, { answer = jest.fn(), canDismiss = true } = {}) {
  render(question(ask, { actions: { answer }, canDismiss }));
  return answer as jest.MockedFunction<ThreadRowActions["answer"]>;
}

const login = {
  input: "secret",
  credential: { name: "bank", origin: "https://bank.example:8443", auth: { type: "login" } },
} as const;

test("an answer is sent without blanks around it", async () => {
  const answer = show({});
  fireEvent.changeText(screen.getByLabelText("Answer"), "  the blue one ");
  fireEvent.press(screen.getByText("Send answer"));
  await waitFor(() => expect(answer).toHaveBeenCalledWith(expect.anything(), "the blue one"));
});

test("a refused secret is gone from the screen, whatever the server says about it", async () => {
  const answer = jest.fn().mockRejectedValue(new Error("4711 is wrong"));
  show({ input: "secret" }, { answer });
  fireEvent.changeText(screen.getByLabelText("Code"), " 4711");
  fireEvent.press(screen.getByText("Save"));
  await waitFor(() => expect(screen.getByText("Could not send answer")).toBeTruthy());
  expect(answer).toHaveBeenCalledWith(expect.anything(), " 4711");
  expect(screen.getByLabelText("Code").props.value).toBe("");
  expect(screen.queryByText(/4711/)).toBeNull();
});

test("an answer that arrived is no failure, though its confirmation was lost", async () => {
  show({}, { answer: jest.fn().mockRejectedValue(new Error("Connection lost")) });
  fireEvent.changeText(screen.getByLabelText("Answer"), "blue");
  await act(async () => fireEvent.press(screen.getByText("Send answer")));
  expect(screen.getByRole("alert")).toBeTruthy();
  screen.rerender(question({ status: "answered", answer: "blue" }, { canAnswer: false }));
  expect(screen.getByText("Answered: blue")).toBeTruthy();
  expect(screen.queryByRole("alert")).toBeNull();
});

test("a question whose run was stopped waits for nobody", async () => {
  let settle = () => {};
  const answer = () => new Promise<void>((done) => (settle = done));
  const { rerender } = render(question({}, { actions: { answer } }));
  fireEvent.changeText(screen.getByLabelText("Answer"), "blue");
  fireEvent.press(screen.getByText("Send answer"));
  rerender(question({}, { canAnswer: false }));
  expect(screen.getByText("Waiting for this bot’s response.")).toBeTruthy();
  await act(async () => settle());
  expect(screen.getByText("No longer active")).toBeTruthy();
});

test("half an answer can be copied when another device was quicker, but for a secret", () => {
  show({});
  fireEvent.changeText(screen.getByLabelText("Answer"), "the blue o");
  screen.rerender(question({ status: "answered", answer: "red" }, { canAnswer: false }));
  expect(screen.getByText("Answered: red")).toBeTruthy();
  expect(screen.getByText("the blue o")).toBeTruthy();
  screen.rerender(question({ status: "answered", answer: "the blue o" }, { canAnswer: false }));
  expect(screen.queryByText("Copy")).toBeNull();

  screen.rerender(question({ input: "secret" }, {}));
  fireEvent.changeText(screen.getByLabelText("Code"), "4711");
  screen.rerender(question({ input: "secret", status: "answered" }, { canAnswer: false }));
  expect(screen.queryByText("4711")).toBeNull();
});

test("two presses in one moment send a secret once", async () => {
  const answer = show({ input: "secret" });
  fireEvent.changeText(screen.getByLabelText("Code"), "4711");
  const save = screen.getByText("Save");
  await act(async () => {
    fireEvent.press(save);
    fireEvent.press(save);
  });
  expect(answer).toHaveBeenCalledTimes(1);
  expect(screen.getByText("Saved")).toBeTruthy();
});

test("a refused login has left the sheet, which then waits for another", async () => {
  const answer = jest.fn().mockRejectedValue(new Error("s3cret is wrong"));
  show(login, { answer });
  fireEvent.press(screen.getByText("Continue"));
  fireEvent.changeText(screen.getByLabelText("Username"), "ada");
  fireEvent.changeText(screen.getByLabelText("Password"), "s3cret");
  await act(async () => fireEvent.press(screen.getByText("Save")));
  const fields = [
    { label: "Username", value: "ada", hidden: false },
    { label: "Password", value: "s3cret", hidden: true },
  ];
  expect(answer).toHaveBeenCalledWith(expect.anything(), "", fields, undefined, undefined);
  expect(screen.getByText("Could not send answer")).toBeTruthy();
  expect(screen.getByLabelText("Username").props.value).toBe("");
  expect(screen.getByLabelText("Password").props.value).toBe("");
  expect(screen.queryByText(/s3cret/)).toBeNull();
});

test("a login that is answered elsewhere takes its sheet along, and what was typed", () => {
  jest.useFakeTimers();
  show(login);
  fireEvent.press(screen.getByText("Continue"));
  fireEvent.changeText(screen.getByLabelText("Password"), "s3cret");
  screen.rerender(question({ ...login, status: "answered" }, { canAnswer: false }));
  expect(screen.getByLabelText("Password").props.value).toBe("");
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByLabelText("Password")).toBeNull();
  expect(screen.getByText("bank.example:8443")).toBeTruthy();
});

test("only whoever started the run can say where a secret goes", () => {
  const credential = { name: "bank", origin: "https://bank.example", auth: { type: "bearer" } };
  show({ input: "secret", credential: credential as never }, { canDismiss: false });
  expect(screen.getByText("https://bank.example")).toBeTruthy();
  expect(screen.queryByText("Save")).toBeNull();
});

test.each([
  [{ id: "allow", label: "Permitir neste chat" }, "Allow for this chat"],
  [{ id: "allow", label: "Yes" }, "Allow once"],
  [{ id: "allow", label: "Yes", outcome: "created" }, "Create space"],
  [{ id: "always", label: "Yes" }, "Always allow a.example"],
  [{ id: "later", label: "Later" }, "Later"],
] as const)("an approval offers %j as %s", (action, label) => {
  expect(askActionLabel(action, { approval: true, site: "a.example" })).toBe(label);
});
