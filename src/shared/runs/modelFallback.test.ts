import { modelFallbackFailure, parseModelFallbackFailure } from "./modelFallback";

const backup = { provider: "p", modelId: "m", reason: "busy", status: "failed", attempt: 2 };
const record = { modelFallbackVersion: 1, primaryError: "429", backups: [backup] };

test("what is read can be written again, members of later versions included", () => {
  const text = JSON.stringify(record);
  const failure = parseModelFallbackFailure(`\n ${text} `);
  expect(failure && modelFallbackFailure(failure.primaryError, failure.backups)).toBe(text);
});

test.each([
  ["a sentence", "The model is busy"],
  ["a cut record", JSON.stringify(record).slice(0, -1)],
  ["a list", JSON.stringify([record])],
  ["another version", JSON.stringify({ ...record, modelFallbackVersion: 2 })],
  ["no backups", JSON.stringify({ ...record, backups: [] })],
  ["a missing backup", JSON.stringify({ ...record, backups: [null] })],
  ["an unknown status", JSON.stringify({ ...record, backups: [{ ...backup, status: "running" }] })],
])("%s is an ordinary error", (_, text) => {
  expect(parseModelFallbackFailure(text)).toBeUndefined();
});
