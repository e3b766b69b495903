import { files } from "@/platform/files";
import { composerDraftScope, readComposerDraft, writeComposerDraft } from "./composerDrafts";

const scope = { apiBase: "https://a.example", userId: "ada", threadKey: "bot:b1" };
afterEach(() => writeComposerDraft(scope, "", []));

test("a draft comes back with the mentions that still fit its text", () => {
  const mention = { kind: "bot" as const, id: "b1", name: "Nora" };
  writeComposerDraft(scope, "@Nora hello", [
    { start: 0, end: 5, mention },
    { start: 6, end: 11, mention },
  ]);
  expect(readComposerDraft(scope)).toEqual({
    text: "@Nora hello",
    bindings: [{ start: 0, end: 5, mention }],
  });
  writeComposerDraft(scope, "", []);
  expect(readComposerDraft(scope).text).toBe("");
});

test("a write that broke off before its last step loses nothing", () => {
  jest.spyOn(files, "move").mockImplementationOnce(() => {
    throw new Error("The app is gone");
  });
  expect(writeComposerDraft(scope, "Hello", [])).toBe(false);
  // What is in memory goes with the app, and the files stay.
  jest.isolateModules(() => {
    jest.doMock("@/platform/files", () => ({ files }));
    const afterRestart: typeof import("./composerDrafts") = require("./composerDrafts");
    expect(afterRestart.readComposerDraft(scope).text).toBe("Hello");
  });
});

test("nobody's text has no place", () => {
  expect(composerDraftScope(undefined, "b1", undefined)).toBeUndefined();
  expect(composerDraftScope("ada", undefined, undefined)).toBeUndefined();
  expect(composerDraftScope("ada", "b1", "g1")?.threadKey).toBe("group:g1");
});
