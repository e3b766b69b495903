import { createRoutineMentionBatcher } from "./routineMentions";

function loaders(failing = false) {
  const batches: string[][] = [];
  const singles: string[] = [];
  const load = createRoutineMentionBatcher<string>(
    async (botIds) => {
      batches.push(botIds);
      if (failing) throw new Error("busy");
      return botIds
        .filter((id) => id !== "b0")
        .map((botId) => ({ botId, routines: `many ${botId}` }));
    },
    async (botId) => {
      singles.push(botId);
      return `one ${botId}`;
    },
  );
  return { load, batches, singles };
}
const ids = (count: number) => Array.from({ length: count }, (_, at) => `b${at}`);

test("few bots are asked for one by one, many together", async () => {
  const few = loaders();
  await Promise.all(ids(4).map((id) => few.load(id)));
  expect([few.singles.length, few.batches.length]).toEqual([4, 0]);

  const many = loaders();
  const answers = await Promise.all([...ids(250), "b1"].map((id) => many.load(id)));
  expect(many.batches.map((batch) => batch.length)).toEqual([100, 100, 51]);
  expect(many.singles).toEqual(["b0"]);
  expect(answers.slice(0, 2)).toEqual(["one b0", "many b1"]);
});

test("a failed batch is asked for one by one", async () => {
  const { load, singles } = loaders(true);
  await Promise.all(ids(6).map((id) => load(id)));
  expect(singles).toEqual(ids(6));
});

test("whoever gives up is told at once, and the others get their answer", async () => {
  const { load } = loaders();
  const leaving = new AbortController();
  const left = load("b1", leaving.signal);
  const stays = ids(5).map((id) => load(id));
  leaving.abort(new Error("left"));
  await expect(left).rejects.toThrow("left");
  await expect(load("b1", leaving.signal)).rejects.toThrow("left");
  await expect(Promise.all(stays)).resolves.toHaveLength(5);
});
