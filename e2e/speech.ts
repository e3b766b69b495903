/**
 * Voices and dictation for a browser that has neither. What the app says is written down, and tests
 * say what the user does.
 */
import { expect, type Page } from "@playwright/test";
import type { Person } from "../server/dev/signUpPerson";
import { botOf } from "./person";

/** Runs in the page, before the app. */
function installSpeech() {
  const spoken: string[] = [];
  let speaking: { onend?: () => void; onerror?: (event: { error: string }) => void } | undefined;
  let timer: number | undefined;
  const synthesis = {
    getVoices: () => [{ voiceURI: "test", name: "Test", lang: "en-US", localService: true }],
    addEventListener() {},
    speak(utterance: { text: string; onstart?: () => void; onend?: () => void }) {
      spoken.push(utterance.text);
      speaking = utterance;
      utterance.onstart?.();
      timer = window.setTimeout(() => {
        speaking = undefined;
        utterance.onend?.();
      }, utterance.text.length * 10);
    },
    cancel() {
      clearTimeout(timer);
      const cut = speaking;
      speaking = undefined;
      cut?.onerror?.({ error: "canceled" });
    },
  };
  let listening: EventTarget | undefined;
  let heardBy: EventTarget | undefined;
  class Recognition extends EventTarget {
    start() {
      listening = this;
    }
    abort() {
      if (listening === this) listening = undefined;
    }
  }
  class Utterance {
    constructor(readonly text: string) {}
  }
  const hear = (transcript: string, isFinal: boolean) => {
    heardBy = listening;
    const results = [Object.assign([{ transcript }], { isFinal })];
    listening?.dispatchEvent(Object.assign(new Event("result"), { resultIndex: 0, results }));
  };
  const globals = {
    speechSynthesis: synthesis,
    SpeechSynthesisUtterance: Utterance,
    webkitSpeechRecognition: Recognition,
    testSpeech: {
      spoken,
      isSpeaking: () => speaking !== undefined,
      isListening: () => listening !== undefined,
      isTurnOver: () => listening !== heardBy,
      hear,
    },
  };
  for (const [name, value] of Object.entries(globals)) {
    Object.defineProperty(window, name, { value, configurable: true });
  }
  localStorage.setItem("tuvi.device-voice", "1");
}

interface TestSpeech {
  spoken: string[];
  isSpeaking: () => boolean;
  isListening: () => boolean;
  isTurnOver: () => boolean;
  hear: (text: string, isFinal: boolean) => void;
}
declare const testSpeech: TestSpeech;

/** How often a test looks: by itself it would soon look once a second, and talks take long. */
export const SOON = { intervals: [50] };

/** Calls the bot of a chat. Gives the part of the card that names it. */
export async function callFrom(page: Page, chat: string) {
  await page.goto(chat);
  // Before the chat knows its bot, a call has no name for it either.
  await page.getByRole("textbox", { name: /^Message (?!Bot$)./ }).waitFor();
  await page.getByRole("button", { name: "Call", exact: true }).click();
  const party = page.getByRole("button", { name: /^On a call with / });
  await expect(party).toBeVisible();
  return party;
}

/** What calls have left in a chat. */
export async function callMessages(person: Person, chat: string) {
  const botId = botOf(chat);
  const { messages } = await person.call("threads/get", { botId });
  return messages.filter(({ callId }) => callId);
}

export async function speechOf(page: Page) {
  await page.addInitScript(installSpeech);
  const isListening = () => page.evaluate(() => testSpeech.isListening());
  return {
    /** All that the app has said so far. */
    spoken: () => page.evaluate(() => testSpeech.spoken.join(" ")),
    isSpeaking: () => page.evaluate(() => testSpeech.isSpeaking()),
    isListening,
    /** Waits until the app listens, says the words bit by bit, and falls silent until it has them. */
    async say(text: string) {
      await expect.poll(isListening, SOON).toBe(true);
      await page.evaluate((words) => {
        testSpeech.hear(words.split(" ")[0] ?? "", false);
        testSpeech.hear(words, true);
      }, text);
      await expect.poll(() => page.evaluate(() => testSpeech.isTurnOver()), SOON).toBe(true);
    },
  };
}
