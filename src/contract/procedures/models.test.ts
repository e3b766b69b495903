/*
 * Parses inputs of voice.connect with the contract's own schema and compares the complaints, to
 * show that the server address is demanded of one provider and not of another.
 */
import { voice } from "./models";

test.each([
  ["a provider with an address of its own", { provider: "acme" }, []],
  [
    "a speech server at no address",
    { provider: "openai-compatible", baseUrl: " " },
    ["baseUrl: Enter a server URL."],
  ],
])("connecting a voice: %s", (_, input, complaints) => {
  const error = voice.connect["~orpc"].inputSchema?.safeParse(input).error;
  expect(error?.issues.map((issue) => `${issue.path}: ${issue.message}`) ?? []).toEqual(complaints);
});
