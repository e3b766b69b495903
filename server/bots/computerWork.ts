/** What bots do on their computers, and what can go wrong there. */
import { serverAddress } from "../address";
import { DEMO_ACCOUNT } from "../auth/auth";
import type { Computer } from "../computers/Computer";
import { computerOf } from "../computers/computers";
import type { Screen } from "../computers/Screen";
import { fileBlock } from "../world/files";
import { RunStopped } from "./BotRun";
import type { Scene, Script } from "./scene";

/** Works at the computer, once nobody else does. */
async function atComputer(
  { run, space, botId }: Scene,
  work: (screen: () => Promise<Screen>, computer: Computer) => Promise<unknown>,
) {
  const bot = space.bots.get(botId);
  if (!bot) return;
  const computer = computerOf(space, bot);
  while (computer.worker || computer.isUpdating) {
    run.activity(`Waiting for ${computer.worker?.name ?? "the computer"}`);
    await run.pause(500);
  }
  computer.worker = bot;
  const screen = async () => {
    await computer.boot();
    if (!computer.screen) throw new Error("The computer has stopped");
    return computer.screen;
  };
  try {
    await work(screen, computer);
  } catch (error) {
    // Whatever the browser says about it, the user has switched the computer off.
    throw computer.screen || error instanceof RunStopped
      ? error
      : new Error("The computer stopped.");
  } finally {
    computer.worker = undefined;
    computer.request = undefined;
  }
}

/** Gets stuck at a password, and goes on when the screen is given back. */
const signInToMailbox: Script = (scene) =>
  atComputer(scene, async (screen, computer) => {
    const { run, botId } = scene;
    run.activity("Opening your mailbox");
    const { page } = await screen();
    await page.goto(`${serverAddress()}/dev/mailbox`);
    const address = page.getByLabel("Address");
    if (await address.isVisible()) {
      await address.pressSequentially(scene.account.email, { delay: 20 });
      await page.getByLabel("Password").focus();
      await run.say("Your mailbox wants a password, and I don't know it.");
      computer.request = { botId, settle: run.handBack };
      const text = `Please sign in on the screen. The password is ${DEMO_ACCOUNT.password}.`;
      const outcome = await run.handOver(text);
      computer.request = undefined;
      if (outcome === "skipped") return run.say("All right, I'll go on without your mailbox.");
    }
    const mailbox = (await screen()).page;
    // The user may have pressed the last key a moment ago.
    await mailbox
      .getByText("Two new messages")
      .waitFor({ timeout: 5_000 })
      .catch(() => {});
    const title = await mailbox.locator("h1").innerText();
    return run.say(`Thank you. The page says: “${title}”.`);
  });

const NOTES = ["Chips get smaller again.", "Batteries last longer.", "Phones fold twice."];

/** Reads and takes notes, for whoever wants to watch. */
const research: Script = (scene) =>
  atComputer(scene, async (screen) => {
    const { run, account, botId } = scene;
    run.activity("Reading on the web");
    const { page } = await screen();
    await page.goto(`${serverAddress()}/dev/desk`);
    for (const note of NOTES) {
      await page.getByLabel("Notes").pressSequentially(`${note}\n`, { delay: 80 });
      await run.pause(500);
    }
    const contentBase64 = Buffer.from(NOTES.map((note) => `- ${note}\n`).join("")).toString(
      "base64",
    );
    const file = { name: "notes.md", mimeType: "text/markdown", contentBase64 };
    const made = account.files.add({ ...file, botId, runId: run.record.id });
    return run.say("Three things stand out, and the notes are in this file.", [fileBlock(made)]);
  });

const BLACKOUT_MS = 5_000;
const BUSY_MS = 12_000;

const computerHere = ({ space, botId }: Scene) => {
  const bot = space.bots.get(botId);
  if (!bot) throw new Error("There is no such bot");
  return computerOf(space, bot);
};

export const COMPUTER_SCRIPTS: Record<string, Script> = {
  computer: signInToMailbox,
  browser: research,
  blackout: (scene) => {
    computerHere(scene).blackOut(BLACKOUT_MS);
    return scene.run.say("I cut the line to my screen for five seconds.");
  },
  broken: async (scene) => {
    const computer = computerHere(scene);
    Object.assign(computer.breaks, { boot: true, update: true });
    await computer.shutDown("stopped");
    return scene.run.say("My computer is off, and won't start at the first try.");
  },
  busy: async (scene) => {
    const computer = computerHere(scene);
    const colleague = scene.space.activeBots.find(({ id }) => id !== scene.botId);
    computer.worker = colleague;
    setTimeout(() => {
      if (computer.worker === colleague) computer.worker = undefined;
    }, BUSY_MS).unref();
    return scene.run.say(`${colleague?.name ?? "Nobody"} needs the computer for a moment.`);
  },
};
