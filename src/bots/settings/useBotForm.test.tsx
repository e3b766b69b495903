import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "@/client/cache/queryCache";
import type { Bot } from "@/contract/bots/bots";
import { useBotForm, useEdited } from "./useBotForm";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
const mockBack = jest.fn();
let mockScreen = "settings";
jest.mock("expo-router", () => ({
  router: { canGoBack: () => true, back: () => mockBack() },
  useNavigation: () => ({ addListener: () => () => {}, isFocused: () => false }),
  useNavigationContainerRef: () => ({ getCurrentRoute: () => ({ key: mockScreen }) }),
}));

const bot = {
  id: "b",
  threadId: "t",
  name: "Nora",
  color: "#3EC5A8",
  description: "",
  instructions: "Be brief.",
  notifyOnFinish: true,
} as Bot;

let stored: Bot;
/** Comes between the server's work and its answer. */
let losesAnswer = false;
const updates = () => mockRpc.mock.calls.filter(([procedure]) => procedure === "bots/update");

beforeEach(() => {
  stored = bot;
  losesAnswer = false;
  mockScreen = "settings";
  mockBack.mockClear();
  mockRpc.mockReset().mockImplementation(async (procedure, { botId, ...input }) => {
    if (procedure === "bots/get") return stored;
    const { expectedInstructions = stored.instructions, ...changes } = input;
    if (changes.name === "") throw new Error("A name is missing");
    if (expectedInstructions !== stored.instructions) throw new Error("Changed meanwhile");
    stored = { ...stored, ...changes };
    if (losesAnswer) throw new TypeError("Network request failed");
    return stored;
  });
});
afterAll(clearQueries);

function open() {
  const { result } = renderHook(() => {
    const form = useBotForm(bot);
    const edited = {
      instructions: useEdited(form, "instructions"),
      color: useEdited(form, "color"),
    };
    return { ...form, edited };
  });
  return {
    form: result,
    edit: (part: Partial<Bot>) => act(() => result.current.edit(part)),
    save: () => act(() => result.current.save()),
  };
}

test("a refused name is told once, and keeps nothing else from being saved", async () => {
  const { form, edit, save } = open();
  await act(async () => form.current.name.update(""));
  expect(form.current).toMatchObject({ name: { value: "Nora" }, error: "A name is missing" });

  edit({ instructions: "Be kind.", description: "  " });
  await save();
  expect(updates().at(-1)?.[1]).toEqual({
    botId: "b",
    instructions: "Be kind.",
    expectedInstructions: "Be brief.",
  });
  expect(form.current.error).toBeUndefined();
  expect(mockBack).toHaveBeenCalledTimes(1);
});

test("what was stored is saved, though its answer got lost", async () => {
  const { edit, save } = open();
  edit({ instructions: "Be kind. " });
  losesAnswer = true;
  await save();
  expect(mockBack).toHaveBeenCalledTimes(1);
});

test("what somebody else wrote is told once, and only what was edited here replaces it", async () => {
  const { form, edit, save } = open();
  edit({ instructions: "Be kind." });
  stored = { ...bot, instructions: "Be quick.", color: "#FFFFFF" };
  await save();
  expect(form.current).toMatchObject({ error: "Changed meanwhile", hasChanges: true });
  expect(form.current.edited).toMatchObject({ instructions: "Be kind.", color: "#FFFFFF" });
  expect(mockBack).not.toHaveBeenCalled();
  await save();
  expect(stored).toMatchObject({ instructions: "Be kind.", color: "#FFFFFF" });
  expect(mockBack).toHaveBeenCalledTimes(1);
});

test("whoever has gone back while it was saved is not sent back once more", async () => {
  const { form, edit } = open();
  edit({ instructions: "Be kind." });
  await act(async () => {
    const saved = form.current.save();
    mockScreen = "chat";
    await saved;
  });
  expect(stored.instructions).toBe("Be kind.");
  expect(mockBack).not.toHaveBeenCalled();
});
