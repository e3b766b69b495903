import { signUpPerson } from "../dev/signUpPerson";
import { startServer } from "../dev/startServer";

test("without a browser a computer says what is missing", async () => {
  const server = await startServer({ CHROMIUM: "/no/browser" });
  const { call } = await signUpPerson(server.url);
  const [bot] = await call("bots/list");
  const botId = bot?.id ?? "";
  await expect(call("computer/boot", { botId })).rejects.toThrow(
    "This server needs Chromium for its computers, and there is none at /no/browser.",
  );
  expect(await call("computer/status", { botId })).toMatchObject({ state: "error" });
  server.stop();
});
