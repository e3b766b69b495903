import { MessageBlock } from "./messageBlocks";
import { ProductEventSchema } from "./messagesAndEvents";

const rows = (count: number) => Array<number>(count).fill(0);
const chart = (data: number, spec: number, mark: number) => ({
  kind: "chart",
  name: "Sales",
  spec: { data: rows(spec), marks: [{ data: rows(mark) }, null, "line", { data: "none" }] },
  data: rows(data),
});

test("the rows of a chart are counted wherever they lie", () => {
  expect(MessageBlock.safeParse(chart(3000, 1500, 500)).success).toBe(true);
  for (const block of [chart(3001, 1500, 500), chart(3000, 1501, 500), chart(3000, 1500, 501)]) {
    expect(MessageBlock.safeParse(block).error?.issues).toMatchObject([
      { path: [], message: "Chart data exceeds the 5,000-row limit" },
    ]);
  }
  const { error } = MessageBlock.safeParse(chart(5001, 0, 0));
  expect(error?.issues.map((issue) => issue.path)).toEqual([["data"], []]);
});

test.each([
  ["an unknown kind", { kind: "poem", text: "" }],
  ["a negative size", { kind: "file", artifactId: "a", mimeType: "", name: "", size: -1 }],
  ["an ask that says it was not dismissed", { kind: "ask", text: "", dismissed: false }],
])("a block is refused: %s", (_, block) => {
  expect(MessageBlock.safeParse(block).success).toBe(false);
});

test("a question may ask for a key that goes to the user's own network", () => {
  const credential = { name: "router", origin: "http://192.168.1.1", auth: { type: "bearer" } };
  const block = { kind: "ask", text: "The router's key?", input: "secret", credential };
  expect(MessageBlock.safeParse(block).error?.issues).toBeUndefined();
});

const meta = {
  id: "e1",
  spaceId: "s1",
  threadId: "t1",
  botId: "b1",
  seq: 1,
  type: "thread.meta",
  createdAt: "",
};

test.each([
  ["of a run", { runId: "r1", payload: { activity: { thinking: true } } }, true],
  ["of no run", { payload: { activity: { thinking: true } } }, false],
  ["with more beside it", { runId: "r1", payload: { activity: { thinking: true }, a: 1 } }, false],
  ["with more inside", { runId: "r1", payload: { activity: { thinking: true, a: 1 } } }, false],
  ["that isn't there", { payload: { activity: null } }, true],
])("a mark of thinking %s", (_, rest, accepted) => {
  const { error } = ProductEventSchema.safeParse({ ...meta, ...rest });
  const refusal = { path: ["payload"], message: "Invalid run activity" };
  expect(error?.issues ?? []).toMatchObject(accepted ? [] : [refusal]);
});
