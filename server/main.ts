/** Starts the local server. It answers on this machine only. */
import { createServer } from "node:http";
import { createAuth, DEMO_ACCOUNT } from "./auth/auth";
import { requestHandler } from "./requestHandler";

const port = Number(process.env.PORT ?? 3100);

async function start(address: string) {
  const auth = createAuth(address);
  await auth.api.signUpEmail({ body: DEMO_ACCOUNT });
  createServer(requestHandler(auth)).listen(port, "127.0.0.1", () => {
    console.log(`Local server: ${address}`);
    console.log(`Demo sign-in: ${DEMO_ACCOUNT.email}, password ${DEMO_ACCOUNT.password}`);
  });
}

void start(`http://127.0.0.1:${port}`);
