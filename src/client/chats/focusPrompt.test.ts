import {
  allowFocusPrompt,
  cancelFocusPrompt,
  FOCUS_PROMPT_DELAY_MS,
  focusPromptThreadActive,
  scheduleFocusPrompt,
} from "./focusPrompt";

const mockRpc = jest.fn(async (_procedure: string, _input: { botId: string }) => ({ ok: true }));
jest.mock("../rpc/rpc", () => ({
  rpc: (procedure: string, input: { botId: string }) => mockRpc(procedure, input),
}));
const asked = () => mockRpc.mock.calls.map(([, { botId }]) => botId);

beforeEach(() => {
  jest.useFakeTimers();
  mockRpc.mockClear();
  cancelFocusPrompt();
});
afterEach(() => jest.useRealTimers());

test.each<[string, () => void, string[]]>([
  ["a bot that is left alone speaks first", () => {}, ["new"]],
  ["its own chat on screen changes nothing", () => focusPromptThreadActive("new"), ["new"]],
  ["another bot's chat keeps it silent", () => focusPromptThreadActive("other"), []],
  ["a message to it keeps it silent", () => cancelFocusPrompt("new"), []],
  ["a message to another bot does not", () => cancelFocusPrompt("other"), ["new"]],
  ["a group chat keeps it silent", () => cancelFocusPrompt(), []],
])("%s", (_, happens, expected) => {
  allowFocusPrompt("new");
  scheduleFocusPrompt("new", false);
  jest.advanceTimersByTime(FOCUS_PROMPT_DELAY_MS - 1);
  expect(asked()).toEqual([]);
  happens();
  jest.advanceTimersByTime(1);
  expect(asked()).toEqual(expected);
});

test("the first bot speaks at once, a cancelled one never unless it is allowed anew", () => {
  allowFocusPrompt("first");
  scheduleFocusPrompt("first", true);
  cancelFocusPrompt("first");
  scheduleFocusPrompt("first", true);
  expect(asked()).toEqual(["first"]);
  allowFocusPrompt("first");
  scheduleFocusPrompt("first", true);
  expect(asked()).toEqual(["first", "first"]);
});
