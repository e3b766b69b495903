import { removeFromSearchInbox } from "@/client/chats/inboxSnapshot";
import { activateUiLocale } from "@/i18n/activeLocale";
import { dialogs } from "@/platform/dialogs";
import { AiConsentBlocked } from "@/shared/consent/consentGate";
import { createStore } from "@/shared/state/store";
import type { AnswerListener } from "./AnswerWatch";
import { Call, type CallOptions } from "./Call";
import type { CallSteps } from "./callSteps";
import { currentCall } from "./callStore";
import type { DictationHandlers } from "./dictation";

// Only a bundler reads sounds.
jest.mock("../sounds/soundFiles", () => ({ soundFiles: {} }));

/** A call whose device and server do what the test says. */
function startCall(more: Partial<CallSteps> = {}, options: Partial<CallOptions> = {}) {
  let user: DictationHandlers | undefined;
  let server: AnswerListener | undefined;
  let removeApp = () => {};
  const nothing = async () => {};
  const send = jest.fn(async (_: string) => "run");
  const speak = jest.fn((_: string) => Promise.resolve());
  const steps: CallSteps = {
    dictate: async (handlers) => {
      user = handlers;
      return true;
    },
    record: async () => undefined,
    transcribe: async () => "",
    reportCapture: () => {},
    send,
    endCall: nothing,
    speak,
    speakStream: () => ({ push() {}, end() {}, cancel() {}, done: new Promise(() => {}) }),
    stopSpeaking: () => {},
    cue: nothing,
    waitSound: { preload: nothing, start: nothing, stop() {}, release() {} },
    interruption: createStore(false),
    watch: (listener) => {
      server = listener;
      return { questionMeantBy: () => undefined };
    },
    outliveScreens: (onAppRemoved) => {
      removeApp = onAppRemoved;
    },
    leaveBackground: () => {},
    ...more,
  };
  const call = new Call({ botId: "ada", botName: "Ada", ...options }, () => steps);
  const settle = () => new Promise((resolve) => setTimeout(resolve, 5));
  const say = async (text: string) => {
    await settle();
    user?.onFinal(text);
    await settle();
  };
  return {
    call,
    say,
    settle,
    send,
    speak,
    server: () => server as AnswerListener,
    removeApp: () => removeApp(),
  };
}

const phase = () => currentCall()?.phase;
afterEach(() => currentCall()?.controls.end());

test("who speaks over the bot's loudspeaker is heard, and the bot's own words are not sent", async () => {
  let user: DictationHandlers | undefined;
  const { settle, send, server } = startCall({
    dictate: async (handlers) => {
      user = handlers;
      return true;
    },
    speak: (text, onSound) => {
      onSound(text);
      return new Promise(() => {});
    },
  });
  await settle();
  const text = "The train leaves at noon.";
  server().onAnswer({ messageId: "m", runId: "run", text, isFinal: true });
  user?.onInterim("the train leaves at");
  user?.onFinal("the train leaves at noon no wait which one is next");
  await settle();
  expect(send.mock.calls.map(([said]) => said)).toEqual(["no wait which one is next"]);
});

test.each([
  ["Monday or Tuesday?", ["tuesday"], "tuesday"],
  ["Done.", ["done"], ""],
  ["Done.", ["done", "done thank you"], "thank you"],
  ["I'll pay it, okay?", ["okay"], ""],
])("half a second after %j, of %j “%s” is the user's", async (text, heard, told) => {
  jest.useFakeTimers();
  let user: DictationHandlers | undefined;
  const { send, server } = startCall({
    dictate: async (handlers) => {
      user = handlers;
      return true;
    },
    speak: async (said, onSound) => {
      const end = onSound(said);
      await new Promise((resolve) => setTimeout(resolve, 1_000));
      end();
    },
  });
  await jest.advanceTimersByTimeAsync(0);
  server().onAnswer({ messageId: "m", runId: "run", text, isFinal: true });
  await jest.advanceTimersByTimeAsync(1_000);
  for (const words of heard) {
    await jest.advanceTimersByTimeAsync(500);
    user?.onInterim(words);
  }
  await jest.advanceTimersByTimeAsync(1_200);
  user?.onFinal(heard.at(-1) ?? "");
  await jest.advanceTimersByTimeAsync(0);
  jest.useRealTimers();
  expect(send.mock.calls.map(([said]) => said).join()).toBe(told);
});

test.each([
  ["Tea or coffee?", "Tea"],
  ["Shall I write to Ana or to Pedro?", "To Pedro"],
])("where the device can't listen, “%s” is answered by “%s”", async (text, answer) => {
  jest.useFakeTimers();
  const after = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
  const clip = async () => {
    await after(1_600);
    return { base64: "", mimeType: "audio/m4a" as const, since: Date.now() };
  };
  const never = () => new Promise<undefined>(() => {});
  const record = jest.fn<ReturnType<typeof clip | typeof never>, []>(never);
  const { call, send, server } = startCall({
    dictate: async () => false,
    record,
    transcribe: async () => answer,
    speak: async (said, onSound) => {
      const end = onSound(said);
      await after(1_000);
      end();
    },
  });
  await jest.advanceTimersByTimeAsync(0);
  call.toggleMute();
  server().onAnswer({ messageId: "m", runId: "run", text, isFinal: true });
  record.mockImplementationOnce(clip);
  call.toggleMute();
  await jest.advanceTimersByTimeAsync(2_000);
  jest.useRealTimers();
  expect(send.mock.calls.map(([said]) => said)).toEqual([answer]);
});

test("a yes that can't count yet is not sent, and its question is read once more", async () => {
  const questionMeantBy = () => ({ messageId: "asked", again: "Pay it?" });
  const { say, send, speak } = startCall({ watch: () => ({ questionMeantBy }) });
  await say("Yes");
  expect(speak.mock.calls.map(([said]) => said)).toEqual(["Pay it?"]);
  expect(send).not.toHaveBeenCalled();
});

test("a run that ends without a word gives the turn back", async () => {
  const { say, server } = startCall();
  await say("Do it");
  expect(phase()).toBe("thinking");
  server().onRunEnded("run", null);
  expect(phase()).toBe("listening");
});

test("a run that fails says why, in the language of the app", async () => {
  activateUiLocale("de");
  const { say, server } = startCall();
  await say("Do it");
  server().onRunEnded("run", "402 No credit");
  expect(currentCall()?.caption).toBe("Der Modellanbieter meldet: Guthabenlimit erreicht.");
  activateUiLocale("en");
});

test.each([
  ["whoever swipes the app away", ({ removeApp }: ReturnType<typeof startCall>) => removeApp()],
  ["whoever deletes the bot", () => removeFromSearchInbox("ada")],
])("%s hangs up", (_, leave) => {
  leave(startCall());
  expect(currentCall()).toBeNull();
});

test("whoever stops the bot hears no more of its answer", async () => {
  const stopSpeaking = jest.fn();
  const { say, server } = startCall({ stopSpeaking });
  await say("Tell me a story");
  server().onAnswer({ messageId: "m", runId: "run", text: "Once upon a time.", isFinal: false });
  server().onRunStopped("another");
  expect(phase()).toBe("speaking");
  stopSpeaking.mockClear();
  server().onRunStopped("run");
  expect(stopSpeaking).toHaveBeenCalled();
  expect(phase()).toBe("listening");
});

/** A stream whose words have been heard as soon as nothing more will come. */
function quickStream() {
  const pushed: string[] = [];
  let end = () => {};
  const done = new Promise<void>((resolve) => {
    end = resolve;
  });
  const stream = { push: (text: string) => void pushed.push(text), end, cancel() {}, done };
  return { pushed, speakStream: () => stream };
}

test.each([
  ["fails", "402 No credit"],
  ["waits for its user", null],
])("a run that %s in the middle of an answer gives the turn back", async (_, error) => {
  const { speakStream } = quickStream();
  const { say, server } = startCall({ speakStream });
  await say("Tell me a story");
  server().onAnswer({ messageId: "m", runId: "run", text: "Once upon a time.", isFinal: false });
  server().onRunEnded("run", error);
  await new Promise((resolve) => setTimeout(resolve, 1_100));
  expect(phase()).toBe("listening");
  expect(currentCall()?.caption === "").toBe(error === null);
});

test("an answer that is stored after the end of its run is heard to its end, and once", async () => {
  const { pushed, speakStream } = quickStream();
  const { say, speak, server } = startCall({ speakStream });
  await say("Tell me a story");
  const live = {
    messageId: "progress:run",
    runId: "run",
    text: "Once upon a time. The",
    isFinal: false,
  };
  server().onAnswer(live);
  server().onRunEnded("run", null);
  const text = "Once upon a time. The king slept.";
  server().onAnswer({ messageId: "m", runId: "run", text, isFinal: true });
  expect(pushed).toEqual(["Once upon a time.", "The king slept."]);
  expect(speak).not.toHaveBeenCalled();
});

test("an answer is spoken once, and after a farewell it ends the call", async () => {
  const { say, settle, speak, server } = startCall();
  await say("Goodbye");
  const answer = { messageId: "m", runId: "run", text: "See you.", isFinal: true };
  server().onAnswer({ ...answer, runId: "another" });
  server().onAnswer(answer);
  await settle();
  expect(speak.mock.calls.map(([text]) => text)).toEqual(["See you."]);
  expect(currentCall()).toBeNull();
});

test("while a secret is awaited, nothing is recorded where the device itself can't listen", async () => {
  const record = jest.fn((_: AbortSignal) => new Promise<undefined>(() => {}));
  const { settle, server } = startCall({ dictate: async () => false, record });
  await settle();
  server().onWaiting("secret");
  expect(record.mock.calls.map(([{ aborted }]) => aborted)).toEqual([true]);
  server().onWaiting(null);
  await settle();
  expect(record).toHaveBeenCalledTimes(2);
});

test("whoever says a code while one is awaited hears where it belongs, again after a while", async () => {
  const { say, speak, send, server } = startCall();
  server().onWaiting("secret");
  const now = jest.spyOn(Date, "now");
  const heard = async (at: number) => {
    now.mockReturnValue(at);
    await say("4 7 1 1");
    return speak.mock.calls.length;
  };
  expect([await heard(100_000), await heard(105_000), await heard(111_000)]).toEqual([1, 1, 2]);
  now.mockRestore();
  expect(send).not.toHaveBeenCalled();
  await say("What is new");
  expect(send).toHaveBeenCalled();
});

test.each([
  ["before a question, they are no yes to it", true, false],
  ["after it, they may be", false, true],
])("when words were begun %s", async (_, isBefore, isWhole) => {
  const questionMeantBy = jest.fn();
  let user: DictationHandlers | undefined;
  let server: AnswerListener | undefined;
  const { settle } = startCall({
    dictate: async (handlers) => {
      user = handlers;
      return true;
    },
    speak: () => new Promise((resolve) => setTimeout(resolve, 500)),
    watch: (listener) => {
      server = listener;
      return { questionMeantBy };
    },
  });
  await settle();
  if (isBefore) user?.onInterim("Yes");
  server?.onAnswer({ messageId: "asked", runId: "other", text: "Pay it?", isFinal: true });
  await new Promise((resolve) => setTimeout(resolve, 600));
  user?.onFinal("Yes");
  await settle();
  expect(questionMeantBy).toHaveBeenCalledWith("Yes", {
    messageId: "asked",
    text: "Pay it?",
    isWhole,
  });
});

test("a question is heard from its first word, though the bot was writing something else before", async () => {
  const pushed: string[] = [];
  const speakStream = () => ({
    push: (text: string) => void pushed.push(text),
    end() {},
    cancel() {},
    done: new Promise<void>(() => {}),
  });
  const { say, server } = startCall({ speakStream });
  await say("Go on");
  const live = "Let me have a look at the weather of today first. It may rain.";
  server().onAnswer({ messageId: "progress:run", runId: "run", text: live, isFinal: false });
  const question = "Pay 900 € to Ana for the tickets now?";
  server().onAnswer({ messageId: "asked", runId: "run", text: question, isFinal: true });
  expect(pushed.join(" ")).toBe(`${live} ${question}`);
});

test("a question after the goodbye is answered, and the call goes on", async () => {
  const { say, settle, speak, server } = startCall();
  await say("That's it, thanks");
  speak.mockReturnValueOnce(new Promise(() => {}));
  server().onAnswer({ messageId: "1", runId: "run", text: "See you.", isFinal: true });
  await say("What about tomorrow?");
  server().onAnswer({ messageId: "2", runId: "run", text: "Tomorrow is free.", isFinal: true });
  await settle();
  expect(phase()).toBe("listening");
});

test("what is said to somebody else, or by the app itself, is not for the bot", async () => {
  const interruption = createStore(false);
  const dictate = jest.fn(async (_: DictationHandlers, signal: AbortSignal) => !signal.aborted);
  const { settle } = startCall({ interruption, dictate });
  await settle();
  interruption.set(true);
  expect(dictate.mock.calls.map(([, { aborted }]) => aborted)).toEqual([true]);
  interruption.set(false);
  expect(dictate.mock.calls.map(([, { aborted }]) => aborted)).toEqual([true, false]);
});

test("while another bot is being called, this one hears nothing more", async () => {
  const switchBot = () => ({ name: "Milo", ring: () => {} });
  const dictate = jest.fn(async (handlers: DictationHandlers) => {
    if (dictate.mock.calls.length === 1) setTimeout(() => handlers.onFinal("Switch to Milo"));
    return true;
  });
  const speak = () => new Promise(() => {});
  const { call, settle } = startCall({ dictate, speak }, { switchBot });
  await settle();
  await settle();
  expect(phase()).toBe("speaking");
  call.toggleMute();
  call.toggleMute();
  await settle();
  expect(dictate).toHaveBeenCalledTimes(1);
});

test("who is muted while another bot is being called stays so with that one, and not for good", async () => {
  const ring = () => void startCall({}, { botId: "milo" });
  const speak = () => new Promise((resolve) => setTimeout(resolve, 50));
  const { call, say } = startCall({ speak }, { switchBot: () => ({ name: "Milo", ring }) });
  await say("Switch to Milo");
  call.toggleMute();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(currentCall()).toMatchObject({ botId: "milo", muted: true });
  startCall();
  expect(currentCall()).toMatchObject({ botId: "ada", muted: false });
});

const unanswered = (cause: Error) => new AiConsentBlocked(cause.message, cause);

test.each([
  ["a network that is gone mutes nobody", new TypeError("Failed to fetch"), false],
  ["nor when the user's leave can't be asked for", unanswered(new Error("Failed to fetch")), false],
  ["who refuses is muted", new AiConsentBlocked(), true],
])("%s", async (_, failure, muted) => {
  const { say, send } = startCall();
  send.mockRejectedValueOnce(failure);
  await say("Hello there");
  expect(currentCall()).toMatchObject({ phase: "listening", muted });
  expect(currentCall()?.caption).not.toBe("");
});

const refused = (status: number, message: string) => Object.assign(new Error(message), { status });

test.each([
  [
    "a session that has ended elsewhere",
    unanswered(refused(401, "Unauthorized")),
    "Your session expired",
  ],
  ["a bot that was deleted elsewhere", refused(404, "Tuvi not found"), "Bot not found"],
])("%s ends the call, and the user is told", async (_, failure, reason) => {
  const alert = jest.spyOn(dialogs, "alert").mockImplementation(() => {});
  const { say, send } = startCall();
  send.mockRejectedValueOnce(failure);
  await say("Hello there");
  expect(currentCall()).toBeNull();
  expect(alert.mock.calls).toEqual([["The call has ended", reason]]);
  alert.mockRestore();
});
