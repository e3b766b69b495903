import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "@/client/cache/queryCache";
import { mockScreen } from "@/client/screen/mockScreen";
import { setSelectedSpace } from "@/client/server/selectedSpace";
import type { Routine } from "@/contract/bots/routines";
import { dialogs } from "@/platform/dialogs";
import { useBotRoutines } from "./useBotRoutines";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
jest.mock("expo-router", () => ({ useNavigation: () => mockScreen }));

const routine = { id: "r", name: "News", crons: ["0 9 * * *"], active: true } as Routine;

/** The changes that were sent, each with its space, and the answers that are still owed. */
let sent: string[];
let answers: ((failure?: Error) => void)[];
const alert = jest.spyOn(dialogs, "alert").mockImplementation(() => {});

beforeEach(() => {
  sent = [];
  answers = [];
  mockRpc.mockImplementation(async (procedure, { active }, { requestContext }) => {
    if (procedure === "routines/list") return [routine];
    sent.push(`${active} ${requestContext.headers["x-tuvi-space-id"]}`);
    return new Promise<void>((resolve, reject) => {
      answers.push((failure) => (failure ? reject(failure) : resolve()));
    });
  });
});
afterEach(clearQueries);

const answer = (at: number, failure?: Error) => act(async () => answers[at]?.(failure));
const goTo = (space: string) => act(async () => setSelectedSpace(space));

async function open() {
  await goTo("home");
  const { result } = renderHook(() => useBotRoutines("b"));
  await act(async () => {});
  return {
    isActive: () => result.current.routines?.[0]?.active,
    turn: (active: boolean) => act(async () => void result.current.setActive(routine, active)),
  };
}

test("of several quick switches the last one counts, in the space where it was made", async () => {
  const { isActive, turn } = await open();
  for (const active of [false, true, false, true]) await turn(active);
  expect(isActive()).toBe(true);
  await goTo("elsewhere");
  await answer(0);
  await answer(1);
  expect(sent).toEqual(["false home", "true home"]);
});

test("a switch that fails goes back and says so", async () => {
  const { isActive, turn } = await open();
  await turn(false);
  expect(isActive()).toBe(false);
  await answer(0, new Error("no"));
  expect(isActive()).toBe(true);
  expect(alert).toHaveBeenCalledTimes(1);
});
