/** A call from a device that can't listen by itself: the server writes down what was recorded. */
import { writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "./person";
import { callFrom, callMessages } from "./speech";

/** The browser takes this file for what the microphone hears, from the start of each recording. */
const HEARD = join(tmpdir(), `tuvi-microphone-${process.pid}.wav`);
const SENTENCE = "what is the plan for today";

test.use({
  permissions: ["microphone"],
  launchOptions: {
    executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
    args: [
      "--use-fake-device-for-media-stream",
      `--use-file-for-fake-audio-capture=${HEARD}%noloop`,
    ],
  },
});

/** A sound file with a second of silence before its words. */
function withSilence(speech: Buffer): Buffer {
  const header = Buffer.from(speech.subarray(0, 44));
  const silence = Buffer.alloc(header.readUInt32LE(28));
  const sound = Buffer.concat([silence, speech.subarray(44)]);
  header.writeUInt32LE(36 + sound.length, 4);
  header.writeUInt32LE(sound.length, 40);
  return Buffer.concat([header, sound]);
}

test("the server hears what somebody says in a call", async ({ page, person, baseURL }) => {
  const headers = { authorization: `Bearer ${person.token}`, "content-type": "application/json" };
  const body = JSON.stringify({ text: SENTENCE });
  const speech = await fetch(`${baseURL}/api/voice/speak`, { method: "POST", headers, body });
  await writeFile(HEARD, withSilence(Buffer.from(await speech.arrayBuffer())));

  await page.addInitScript(() => {
    Object.defineProperty(window, "webkitSpeechRecognition", { value: undefined });
  });
  const chat = await person.chat("Scout");
  await callFrom(page, chat);
  const said = async () => (await callMessages(person, chat)).flatMap(({ blocks }) => blocks);
  await expect.poll(said, { timeout: 60_000 }).toContainEqual({ kind: "text", text: SENTENCE });
  await page.getByRole("button", { name: "Hang up" }).click();
  await expect(page.getByText("Voice chat", { exact: true })).toHaveCount(1);
});
