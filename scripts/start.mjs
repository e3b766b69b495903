// `npm start`: the app, and the server that it asks.
import { spawn } from "node:child_process";
import { createServer } from "node:net";
import { setTimeout } from "node:timers/promises";
import "./machine.mjs";

const APP = "http://localhost:8081";
const SERVER = "http://127.0.0.1:3100";
/** The server's two, and that of the app. */
const PORTS = [3100, 3443, 8081];

const WELCOME = `
  The app is at ${APP}, in Portuguese at first.
  Press “Entrar”, and sign in as demo@tuvi.test with the password tuvi-demo-1.
  Then pick a bot, and write to it. The A above the bots leads to “Idioma”, with other languages.
`;

const isFree = (port) =>
  new Promise((resolve) => {
    const server = createServer()
      .once("error", () => resolve(false))
      .listen(port, () => server.close(() => resolve(true)));
  });

/** Asks for the app as a browser does. Whoever comes after that has it at once. */
async function loadApp() {
  const page = await (await fetch(APP)).text();
  const [, script] = /<script src="([^"]+)"/.exec(page) ?? [];
  await (await fetch(new URL(script ?? "", APP))).arrayBuffer();
}

for (const port of PORTS) {
  if (await isFree(port)) continue;
  console.error(`Port ${port} is taken. Is the app running already?`);
  process.exit(1);
}
const addresses = { EXPO_PUBLIC_SERVER_URL: SERVER, NEWEST_APP: APP };
const env = { ...process.env, ...addresses, EXPO_PUBLIC_KIDS: "1" };
const node = (stdin, ...args) =>
  spawn(process.execPath, args, { env, stdio: [stdin, "inherit", "inherit"] });
const server = node("ignore", "--watch", "--import", "tsx", "server/main.ts");
const expo = ["node_modules/expo/bin/cli", "start", "--dev-client", "--scheme", "tuvi"];
const app = node("inherit", ...expo);
const stop = () => [server, app].map((child) => child.kill());
process.on("SIGINT", stop).on("SIGTERM", stop);
let isRunning = true;
app.on("exit", () => {
  isRunning = false;
  stop();
});

/** Comes last: what Expo has to say, it says before it answers. */
async function welcome() {
  const later = () => isRunning && setTimeout(500).then(welcome);
  await loadApp().then(() => console.log(WELCOME), later);
}
await welcome();
