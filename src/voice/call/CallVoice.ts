/**
 * The bot's side of a call: answers are spoken as a whole, or sentence by sentence while they are
 * being written. Whatever is cut off is never taken up again.
 */
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import type { SpokenMemory } from "@/shared/voice/echo";
import { speakable } from "@/shared/voice/speakable";
import { streamedUtterances } from "@/shared/voice/utterances";
import type { SpeechStream } from "../speech/speak";
import type { Answer } from "./AnswerWatch";
import type { CallSteps } from "./callSteps";
import type { Heard } from "./questionMeant";

/** What a `CallVoice` tells its `Call`. */
interface VoiceEvents {
  onBegin: () => void;
  /** Everything was heard, or could not be spoken. Not called for what was cut off. */
  onEnd: (failure?: unknown) => void;
  /** A text for the transcript. */
  onText: (text: string) => void;
}

/** An answer that is spoken while it grows. */
interface StreamedReply {
  key: string;
  messageId: string;
  text: string;
  /** How much of the text is on its way. */
  next: number;
  stream: SpeechStream;
}

/** A run's live message and its stored one are the same. Another stored one is the next message. */
const isNextMessage = (before: string, messageId: string) =>
  before !== messageId && !isStreamingMessageId(before);

const lettersOf = (text: string) => text.replace(/[^\p{L}\p{N}]+/gu, "");

/**
 * Whether a stored text goes on with what was read of the growing one. A bot may also ask something
 * instead, and that is heard from its first word.
 */
const goesOnWith = ({ text, next }: StreamedReply, stored: string) =>
  lettersOf(stored).startsWith(lettersOf(text.slice(0, next)));

/** An answer may still be stored so long after the end of its run. */
const STORED_WITHIN_MS = 1_000;

/** Some people answer a sentence so long before its end, when they have understood it. */
const HASTE_MS = 300;

export class CallVoice {
  /** Moves whenever something begins or is cut off: the end of an older text then means nothing. */
  private turn = 0;
  private reply: StreamedReply | undefined;
  /** By run, the message during which the user cut in. */
  private readonly dropped = new Map<string, string>();
  /** When the bot was last heard. */
  private endedAt = Number.NEGATIVE_INFINITY;
  private heard: Heard | undefined;

  constructor(
    private readonly steps: Pick<CallSteps, "speak" | "speakStream" | "stopSpeaking">,
    private readonly memory: SpokenMemory,
    private readonly events: VoiceEvents,
  ) {}

  async say(text: string, messageId?: string) {
    this.cutOff();
    this.begin(messageId, text);
    this.events.onText(text);
    this.events.onBegin();
    await this.untilEnd(speakable(text) ? this.steps.speak(text, this.remember) : undefined);
  }

  /** `awaited` is the run that answers the user's last words, once it is known. */
  answer(answer: Answer, awaited: string | undefined) {
    const { runId, messageId, text, isFinal } = answer;
    const key = runId ?? messageId;
    if (this.isDropped(key, messageId, key === awaited)) return;
    if (isFinal && this.reply?.key !== key) return void this.say(text, messageId);
    const reply = this.reply?.key === key ? this.reply : this.open(key, messageId);
    const isNew = reply.messageId !== messageId;
    if (isNextMessage(reply.messageId, messageId) || (isNew && !goesOnWith(reply, text))) {
      this.streamSentences(reply, true);
      this.events.onText(reply.text);
      reply.next = 0;
    }
    if (isNew) this.begin(messageId, text);
    else if (this.heard) this.heard.text = text;
    Object.assign(reply, { messageId, text });
    this.streamSentences(reply, isFinal);
    if (!isFinal) return;
    this.events.onText(text);
    this.reply = undefined;
    reply.stream.end();
  }

  /** What somebody had heard of the bot who began to speak at that time. */
  heardAt(time: number): Heard | undefined {
    const { heard, endedAt } = this;
    return heard && { ...heard, isWhole: heard.isWhole && time >= endedAt - HASTE_MS };
  }

  /** The question that was heard has had its answer. */
  forgetHeard() {
    this.heard = undefined;
  }

  cutOff() {
    this.turn += 1;
    if (this.reply) this.dropped.set(this.reply.key, this.reply.messageId);
    this.reply = undefined;
    this.steps.stopSpeaking();
    this.endedAt = Date.now();
  }

  /** Says what is on its way. False when nothing more was expected of that run. */
  breakOff(runId: string): boolean {
    const { reply } = this;
    if (reply?.key !== runId) return false;
    setTimeout(() => {
      if (this.reply !== reply) return;
      this.reply = undefined;
      reply.stream.end();
    }, STORED_WITHIN_MS);
    return true;
  }

  isReading = (runId: string) => this.reply?.key === runId;

  private isDropped(key: string, messageId: string, isAwaited: boolean): boolean {
    const during = this.dropped.get(key);
    if (during === undefined) return false;
    if (!isNextMessage(during, messageId)) this.dropped.set(key, messageId);
    // The run that the user cut off may be the one that goes on with their answer.
    else if (isAwaited) this.dropped.delete(key);
    return this.dropped.has(key);
  }

  private open(key: string, messageId: string): StreamedReply {
    this.turn += 1;
    this.events.onBegin();
    this.begin(messageId, "");
    const stream = this.steps.speakStream(this.remember);
    this.reply = { key, messageId, text: "", next: 0, stream };
    void this.untilEnd(stream.done);
    return this.reply;
  }

  private begin(messageId: string | undefined, text: string) {
    this.heard = messageId ? { messageId, text, isWhole: false } : undefined;
  }

  private streamSentences(reply: StreamedReply, isFinal: boolean) {
    const { utterances, next } = streamedUtterances(reply.text, reply.next, isFinal);
    for (const utterance of utterances) reply.stream.push(utterance);
    reply.next = next;
  }

  private readonly remember = (text: string) => this.memory.remember(text);

  private async untilEnd(spoken: Promise<unknown> | undefined) {
    const own = this.turn;
    const outcome = await Promise.resolve(spoken).then(
      () => ({}),
      (failure: unknown) => ({ failure }),
    );
    if (own !== this.turn) return;
    const { failure } = outcome as { failure?: unknown };
    if (this.heard) this.heard.isWhole = !failure;
    // What can't be spoken is not tried again with the next sentence.
    if (this.reply) this.cutOff();
    this.endedAt = Date.now();
    this.events.onEnd(failure);
  }
}
