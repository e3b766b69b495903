import { type Person, signUpPerson } from "../dev/signUpPerson";
import { startServer, type TestServer } from "../dev/startServer";

let server: TestServer;
let call: Person["call"];

beforeAll(async () => {
  server = await startServer({ BOT_PACE_MS: "0" });
  ({ call } = await signUpPerson(server.url));
});
afterAll(() => server.stop());

test("a stored key goes to the server for which it was stored, and to no other", async () => {
  const provider = "openai-compatible";
  const ownServer = {
    provider,
    baseUrl: server.url,
    modelId: "pocket-1",
    apiKey: "tuvi-model-key",
  };
  const { id: credentialId, hasKey } = await call("models/connect", ownServer);
  expect(hasKey).toBe(true);
  const find = (baseUrl: string) =>
    call("models/probeOpenAiCompatible", { baseUrl, credentialId }).then(({ models }) => models);
  expect(await find(server.url)).toContain("pocket-1");
  // The same server under another name.
  await expect(find(server.url.replace("127.0.0.1", "localhost"))).rejects.toThrow("rejected");

  const moved = { ...ownServer, baseUrl: `${server.url}/open`, apiKey: undefined, credentialId };
  expect(await call("models/connect", moved)).toMatchObject({ id: credentialId, hasKey: false });
});
