import { queryClient, rpcQuery } from "@/client/cache/queryCache";
import { setSelectedSpace } from "@/client/server/selectedSpace";
import type { Routine } from "@/contract/bots/routines";
import { loadBotRoutines, removeBotRoutine, setRoutineActive } from "./botRoutines";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));

const routine = { id: "r", name: "News", active: true } as Routine;
const { queryKey } = rpcQuery("routines/list", { botId: "b" });
const shown = () => queryClient.getQueryData<Routine[]>(queryKey);
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));

/** What was asked of the server, and the answers that it still owes. */
let asked: string[];
let answers: ((fail?: boolean) => void)[];

beforeEach(() => {
  asked = [];
  answers = [];
  queryClient.setQueryData(queryKey, [routine]);
  mockRpc.mockImplementation((procedure: string, input: { active?: boolean }) => {
    asked.push(procedure === "routines/update" ? `switch ${input.active}` : procedure);
    if (procedure === "routines/list") return Promise.resolve([routine]);
    return new Promise((resolve, reject) => {
      const stored = { ...routine, ...input };
      answers.push((fail) => (fail ? reject(new Error("no")) : resolve(stored)));
    });
  });
});

test("a list is read after the switches that are under way, once", async () => {
  const onError = jest.fn();
  setRoutineActive("b", routine, false, onError);
  await settle();
  expect(shown()?.[0]?.active).toBe(false);
  await Promise.all([loadBotRoutines("b"), loadBotRoutines("b")]);
  setRoutineActive("b", routine, true, onError);
  expect(asked).toEqual(["switch false"]);
  answers[0]?.();
  await settle();
  expect(asked).toEqual(["switch false", "switch true"]);
  answers[1]?.();
  await settle();
  expect(asked).toEqual(["switch false", "switch true", "routines/list"]);
  expect(onError).not.toHaveBeenCalled();
});

test("a switch that fails goes back and says so", async () => {
  const onError = jest.fn();
  setRoutineActive("b", routine, false, onError);
  await settle();
  answers[0]?.(true);
  await settle();
  expect(shown()?.[0]?.active).toBe(true);
  expect(onError).toHaveBeenCalledTimes(1);
});

test("a deleted routine stays away, and nothing is deleted from another space", async () => {
  const removal = removeBotRoutine("b", "r");
  await settle();
  answers[0]?.();
  await removal;
  expect(shown()).toEqual([]);

  const late = removeBotRoutine("b", "r");
  setSelectedSpace("elsewhere");
  await late;
  expect(asked).toEqual(["routines/remove"]);
});
