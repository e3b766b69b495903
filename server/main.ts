/** Starts the local server. It answers on this machine only. */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { setSecureServerAddress, setServerAddress } from "./address";
import { createAuth, DEMO_ACCOUNT } from "./auth/auth";
import { createSecureAuth } from "./auth/secureAuth";
import { startRoutineClock } from "./bots/routineClock";
import { detectLanguage } from "./kids/classifier";
import { listenSecurely } from "./outside/secureServer";
import { requestHandler } from "./requestHandler";
import { visitToolServer } from "./tools/toolClient";
import { announceWebhooksAt } from "./world/webhooks";

/** With port 0 the system chooses free ones. */
const PORT = Number(process.env.PORT ?? 3100);
const SECURE_PORT = PORT && PORT + 343;

/** On a busy machine, a test comes late to a connection that it has kept, and finds it closed. */
const KEPT_OPEN_MS = 60_000;

const server = createServer({ keepAliveTimeout: KEPT_OPEN_MS }).listen(PORT, "127.0.0.1");

server.once("listening", async () => {
  const { port } = server.address() as AddressInfo;
  const address = `http://127.0.0.1:${port}`;
  setServerAddress(address);
  const auth = createAuth(address);
  const ready = auth.api.signUpEmail({ body: DEMO_ACCOUNT });
  // Whoever comes before the demo account is there waits for it instead of being forgotten.
  const answer = requestHandler(auth);
  server.on("request", (request, response) => void ready.then(() => answer(request, response)));
  const secureAddress = await listenSecurely(SECURE_PORT, async (own) =>
    requestHandler(await createSecureAuth(own)),
  );
  setSecureServerAddress(secureAddress);
  await ready;
  // Both load much. On a slow machine, who asks first would wait for it longer than the app does.
  await Promise.all([visitToolServer(`${address}/tools/open/mcp`, {}), detectLanguage("")]);
  announceWebhooksAt(address);
  startRoutineClock();
  process.send?.(address);
  process.send?.(secureAddress);
  console.log(`Local server: ${address}`);
  console.log(`The same for passkeys and other services: ${secureAddress}`);
  console.log(`Demo sign-in: ${DEMO_ACCOUNT.email}, password ${DEMO_ACCOUNT.password}`);
});

/** Beside a test it ends with the test. */
process.once("disconnect", () => process.exit());
