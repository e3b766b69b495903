/** A call from a device that can't listen by itself: the server writes down what was recorded. */
import type { Page } from "@playwright/test";
import { expect, test } from "./person";
import { callFrom, callMessages } from "./speech";

interface Room {
  isListening: () => boolean;
  /** Completes when the sound is over. */
  play: (address: string, request: RequestInit) => Promise<void>;
}
declare const testRoom: Room;

/** Runs in the page, before the app. Its microphone hears what is played in the room. */
function installRoom() {
  let context: AudioContext | undefined;
  const room = () => {
    context ??= new AudioContext();
    return context;
  };
  let air: GainNode | undefined;
  let ear: MediaStreamAudioDestinationNode | undefined;
  navigator.mediaDevices.getUserMedia = async () => {
    air ??= room().createGain();
    ear = room().createMediaStreamDestination();
    air.connect(ear);
    return ear.stream;
  };
  const testRoom: Room = {
    isListening: () => ear?.stream.getAudioTracks()[0]?.readyState === "live",
    play: async (address, request) => {
      const sound = await (await fetch(address, request)).arrayBuffer();
      const source = room().createBufferSource();
      source.buffer = await room().decodeAudioData(sound);
      if (air) source.connect(air);
      await new Promise((resolve) => {
        source.onended = resolve;
        source.start();
      });
    },
  };
  for (const [name, value] of Object.entries({ testRoom, webkitSpeechRecognition: undefined })) {
    Object.defineProperty(window, name, { value });
  }
}

/** Somebody speaks as soon as the app listens, in the server's own voice. */
async function say(page: Page, token: string, text: string) {
  await expect.poll(() => page.evaluate(() => testRoom.isListening())).toBe(true);
  const request = {
    method: "POST",
    headers: { authorization: `Bearer ${token}`, "content-type": "application/json" },
    body: JSON.stringify({ text }),
  };
  await page.evaluate((given) => testRoom.play("/api/voice/speak", given), request);
}

test("the server hears who calls, cuts the answer off and says goodbye", async ({
  page,
  person,
}) => {
  await page.addInitScript(installRoom);
  const chat = await person.chat("Scout");
  const party = await callFrom(page, chat);
  const heard = async () => {
    const said = (await callMessages(person, chat)).filter(({ role }) => role === "user");
    return said.flatMap(({ blocks }) => blocks.map((block) => block.kind === "text" && block.text));
  };
  // A gap in the network costs no words.
  await page.route("**/api/voice/transcribe", (route) => route.abort(), { times: 1 });
  await say(page, person.token, "tell me a long story");
  await expect.poll(heard).toEqual(["tell me a long story"]);
  await expect(page.getByRole("button", { name: "Pause", exact: true })).toBeVisible();
  // So short a word may fall between two recordings. Then it is said again, and may be heard twice.
  await expect(async () => {
    await say(page, person.token, "stop");
    await expect.poll(heard, { timeout: 10_000 }).toContain("stop");
  }).toPass();
  await say(page, person.token, "thank you goodbye");
  await expect(party).toHaveCount(0);
  const all = ["tell me a long story", "stop", "thank you goodbye"];
  expect([...new Set(await heard())]).toEqual(all);
  await expect(page.getByRole("button", { name: "Show transcript" })).toHaveCount(1);
});
