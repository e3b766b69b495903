/** Whoever trusts the app with a secret finds it in the one request that needs it, and nowhere else. */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { expect, test } from "./test";

const SECRET = "marked-secret";

/** Another server, which tells what it was asked. */
async function startStranger() {
  const heard: string[] = [];
  const server = createServer(async (request, response) => {
    const body = await request.setEncoding("utf8").toArray();
    heard.push([request.url, ...request.rawHeaders, ...body].join("\n"));
    response.setHeader("content-type", "application/json");
    response.end(JSON.stringify({ json: { ok: true }, data: [] }));
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  return { heard, address: `http://127.0.0.1:${port}`, stop: () => server.close() };
}

test("what a server's gateway wants to know goes to no other server", async ({
  phone,
  baseURL,
}) => {
  const stranger = await startStranger();
  const headers = { "X-Gateway": SECRET };
  phone.start({
    isSignedIn: false,
    kept: { "tuvi.server_headers": JSON.stringify({ apiBase: baseURL, headers }) },
  });
  await phone.press(/custom server/i);
  await phone.type("Header name", "X-Gate");
  await phone.type("Server", stranger.address);
  await phone.seesNo("Header name");
  await phone.press("Save");
  await phone.until("the other server is in use", () =>
    stranger.heard.some((request) => request.includes("capabilities")),
  );
  expect(stranger.heard.join()).not.toContain(SECRET);
  const elsewhere = phone.placesOf(SECRET).filter((place) => !place.includes(` ${baseURL}/`));
  expect(elsewhere).toEqual([]);
  stranger.stop();
});

test("a typed key stays when the address beside it is corrected", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Models");
  await phone.press("Add provider");
  await phone.press("OpenAI-compatible");
  const address = "OpenAI-compatible server URL";
  await phone.type(address, "http://127.0.0.1:1/v1");
  await phone.press("API key");
  await phone.type("API key", SECRET);
  await phone.press("Find models");
  await phone.sees("Could not reach this model server");
  await phone.type(address, "http://127.0.0.1:2/v1");
  await phone.type("Model id", "garden");
  await phone.press("Save");
  await phone.sees("Saved.");
  expect(await phone.account.call("models/credentials")).toContainEqual(
    expect.objectContaining({ baseUrl: "http://127.0.0.1:2/v1", hasKey: true }),
  );
});

test("what was typed as a secret and not sent is nowhere", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Scout, /);
  for (const [link, way, field] of [
    ["change-password", [], "Current password"],
    ["vault", ["Add credential"], "Value"],
    ["voice", ["Fish Audio"], "API key"],
    ["integrations", ["Add custom", "MCP server", "Authentication", "Bearer"], "Bearer token"],
  ] as const) {
    await phone.open(link);
    for (const step of way) await phone.press(step);
    await phone.type(field, SECRET);
    await phone.leave();
    phone.kill();
    phone.start();
    await phone.sees(/^Scout, /);
    expect(phone.placesOf(SECRET)).toEqual([]);
  }
});

test("a secret that was shown is gone when its owner comes back to the app", async ({ phone }) => {
  const destination = {
    name: "gate",
    origin: "https://gate.test",
    auth: { type: "bearer" },
  } as const;
  await phone.account.call("vault/put", { scope: "account", destination, value: SECRET });
  phone.start();
  await phone.press("Account");
  await phone.press("Vault");
  await phone.press("gate");
  await phone.press("Show");
  await phone.type("Password", phone.account.password);
  await phone.press("Continue");
  await phone.sees(SECRET);
  await phone.press("Copy Value");
  await phone.sees("Copied");
  await phone.leave();
  await phone.seesNo(SECRET);
  await phone.comeBack();
  await phone.sees("gate");
  expect(phone.isShown(SECRET)).toBe(false);
  expect(phone.placesOf(SECRET)).toEqual([]);
});
