import { signUpPerson } from "../dev/signUpPerson";
import { startServer, type TestServer } from "../dev/startServer";

let server: TestServer | undefined;
afterEach(() => server?.stop());

async function somebodyWithABot(env?: Partial<NodeJS.ProcessEnv>) {
  server = await startServer(env);
  const person = await signUpPerson(server.url);
  const [bot] = await person.call("bots/list");
  return { person, botId: bot?.id ?? "" };
}

test("without a browser a computer says what is missing", async () => {
  const { person, botId } = await somebodyWithABot({ CHROMIUM: "/no/browser" });
  await expect(person.call("computer/boot", { botId })).rejects.toThrow(
    "This server needs Chromium for its computers, and there is none at /no/browser.",
  );
  expect(await person.call("computer/status", { botId })).toMatchObject({ state: "error" });
});

test("only who holds the computer may type there, and only as long", async () => {
  const { person, botId } = await somebodyWithABot();
  await person.call("computer/boot", { botId });
  const address = async () => (await person.call("computer/screenUrl", { botId })).url ?? "";
  const type = async (url: string) => {
    const body = JSON.stringify({ hands: [{ type: "text", text: "a" }] });
    return (await fetch(new URL("hands", url), { method: "POST", body })).status;
  };
  const watching = await address();
  expect(await type(watching)).toBe(403);
  await person.call("computer/takeover", { botId });
  const holding = await address();
  expect([await type(holding), await type(watching)]).toEqual([204, 403]);
  expect(await type(watching.replace("/view/", "/control/"))).toBe(403);
  await person.call("computer/release", { botId });
  expect(await type(holding)).toBe(403);
});
