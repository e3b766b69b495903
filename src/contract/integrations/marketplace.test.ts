/*
 * Checks what a plugin submission must contain and that a rejection needs a reason, by laying
 * single changes over one valid submission.
 */
import { PluginSubmissionInputSchema, PluginSubmissionReviewSchema } from "./marketplace";

/**
 * The blanks around `source` are deliberate: the https check looks at the start of the text, so it
 * passes only after trimming.
 */
const submission = {
  email: "ana@example.com",
  name: "Notes",
  logo: "https://a.example/logo.png",
  source: " https://a.example/notes ",
  description: "Keeps notes.",
  testing: "By hand.",
  tested: true,
};

// A website of blanks gives one complaint, because a failed URL check stops the https check after
// it.
test.each([
  ["no website", {}, []],
  ["an open address", { logo: "http://a.example" }, ["logo: Use an https:// URL"]],
  ["a website of blanks", { website: "  " }, ["website: Invalid URL"]],
  ["a plugin that nobody has tried", { tested: false }, [expect.stringMatching(/^tested: /)]],
])("a submission with %s", (_, changes, complaints) => {
  const { error } = PluginSubmissionInputSchema.safeParse({ ...submission, ...changes });
  expect(error?.issues.map((issue) => `${issue.path}: ${issue.message}`) ?? []).toEqual(complaints);
});

test("a plugin is rejected only with a reason", () => {
  const accepts = (review: object) => PluginSubmissionReviewSchema.safeParse(review).success;
  expect(accepts({ id: "p", decision: "approve" })).toBe(true);
  expect(accepts({ id: "p", decision: "reject", reason: "No licence" })).toBe(true);
  expect(accepts({ id: "p", decision: "reject", reason: "  " })).toBe(false);
});
