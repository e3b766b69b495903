import type { MessageBlock } from "@/contract/thread/messageBlocks";
import {
  answerableAskMessageIds,
  dismissableAskMessageIds,
  isApprovalAskBlock,
  isSecretAskBlock,
  plainAskTitle,
  resolveAskChoice,
  savedAskMessageIds,
} from "./asks";

type Ask = Extract<MessageBlock, { kind: "ask" }>;
const ask = (more: object = {}): Ask => ({ kind: "ask", text: "?", ...more });
const actions = (...ids: string[]) => ids.map((id) => ({ id, label: `${id} it` }));

test("approvals, secrets and questions are told apart", () => {
  const approval = (...ids: string[]) => ask({ approvalEffectId: "e", actions: actions(...ids) });
  expect(isApprovalAskBlock(approval("allow", "always", "deny"))).toBe(true);
  expect(isApprovalAskBlock(approval("allow", "always"))).toBe(false);
  expect(isApprovalAskBlock(approval("allow", "deny", "later"))).toBe(false);
  expect(isSecretAskBlock(ask({ input: "secret" }))).toBe(true);
  expect(isSecretAskBlock(ask({ input: "secret", approvalEffectId: "e" }))).toBe(false);
});

test("only open questions of a waiting run can be answered", () => {
  const run = { id: "r1", status: "waiting_input", userId: "u1" } as never;
  const message = (id: string, block: MessageBlock, runId = "r1") => ({
    id,
    runId,
    blocks: [block],
  });
  const messages = [
    message("first", ask()),
    message("secret", ask({ input: "secret" })),
    message("answered", ask({ status: "answered" })),
    message("other run", ask(), "r2"),
  ];
  expect([...answerableAskMessageIds({ messages, run })]).toEqual(["first", "secret"]);
  expect([...answerableAskMessageIds({ messages, run, activeRuns: [] })]).toEqual([]);
  expect([...dismissableAskMessageIds({ messages, run }, "u1")]).toEqual(["secret"]);
  expect([...dismissableAskMessageIds({ messages, run }, "u2")]).toEqual([]);
});

test("what was asked since the user last wrote can be answered before the server says so", () => {
  const message = (id: string, role: string, block: MessageBlock) =>
    ({ id, role, blocks: [block] }) as never;
  const messages = [
    message("given up", "bot", ask()),
    message("written", "user", { kind: "text", text: "Never mind" } as MessageBlock),
    message("answered", "bot", ask({ status: "answered" })),
    message("open", "bot", ask()),
  ];
  expect([...savedAskMessageIds(messages)]).toEqual(["open"]);
});

test("an answer names its action by id or by label", () => {
  const offered = [{ id: "allow", label: "Allow once" }];
  expect(resolveAskChoice(" allow once ", offered)).toBe(offered[0]);
  expect(resolveAskChoice("allow", offered)).toBe(offered[0]);
  expect(resolveAskChoice("Allow", offered)).toBeUndefined();
});

test("titles lose the marks that were put in for Markdown, and no others", () => {
  expect(plainAskTitle(String.raw`Delete \*all\* of C:\new \\*?`)).toBe(
    String.raw`Delete *all* of C:\new \*?`,
  );
});
