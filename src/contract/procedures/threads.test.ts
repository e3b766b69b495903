/*
 * Sends replies to a bot's question through the input schema of threads.answer and compares the
 * messages. Two rules are covered: a reply is either an answer or a lone dismissal, and `remember:
 * false` belongs to a login. A reply that breaks both gets both messages, in the order in which
 * the rules are declared.
 */
import { threads } from "./threads";
import type { ProcedureInput } from "./types";

const LOGIN = "Only a website login can be used without saving it";
const EITHER = "Send either an answer or a dismissal";
const fields = [{ label: "PIN", value: "1", hidden: true }];

test.each<[string, Partial<ProcedureInput<"threads/answer">>, string[]]>([
  ["a text", { answer: "yes" }, []],
  ["nothing", {}, [EITHER]],
  ["a dismissal", { dismiss: true }, []],
  ["a dismissal that answers", { dismiss: true, answer: "no" }, [EITHER]],
  ["a dismissal with a nonce", { dismiss: true, clientNonce: "n" }, [EITHER]],
  ["a login used once", { fields, remember: false }, []],
  ["a login beside a text", { fields, answer: "yes" }, [EITHER]],
  ["a user name with its password", { username: "ada", answer: "secret", remember: false }, []],
  ["a text used once", { answer: "yes", remember: false }, [LOGIN]],
  ["nothing, used once", { remember: false }, [LOGIN, EITHER]],
])("answering a bot's question with %s", (_, answer, complaints) => {
  // The case is spread last and so replaces the blank answer. Because `answer` is a required
  // string, cases without one would otherwise fail on its type.
  const input = { botId: "b", runId: "r", messageId: "m", answer: "", ...answer };
  const error = threads.answer["~orpc"].inputSchema?.safeParse(input).error;
  expect(error?.issues.map((issue) => issue.message) ?? []).toEqual(complaints);
});
