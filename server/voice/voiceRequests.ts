/** Speech goes over plain requests, because it is sound: /api/voice/speak, /transcribe and a beacon. */
import type { IncomingMessage, ServerResponse } from "node:http";
import { json } from "node:stream/consumers";
import { z } from "zod";
import type { Caller } from "../procedures/caller";
import { voiceInForce } from "../procedures/voice";
import { knownSentences } from "./sentences";

export const VOICE_PATH = "/api/voice/";

const SpeakInput = z.object({
  text: z.string().min(1).max(4000),
  voiceId: z.string().optional(),
  botId: z.string().optional(),
  scope: z.enum(["account", "space"]).optional(),
});
const TranscribeInput = z.object({ audioBase64: z.string().min(1), mimeType: z.string() });
const BeaconInput = z.object({
  callId: z.string().max(64),
  event: z.enum(["listening", "recognized", "no-speech", "failed"]),
  heardChars: z.int().min(0).max(500).optional(),
  reason: z.string().max(32).optional(),
});

type Answer = { status?: number; body: Buffer | object };

const ANSWERS: Record<string, (input: unknown, caller: Caller) => Answer | Promise<Answer>> = {
  speak: async (input, caller) => {
    const { text, voiceId, scope } = SpeakInput.parse(input);
    const voice = voiceInForce(caller, { scope });
    if (!voice.ready) return { status: 409, body: { error: "No voice provider is connected." } };
    const { speak } = await import("./flite");
    return { body: speak(text, voiceId ?? voice.voiceId) };
  },
  transcribe: async (input, { account, space }) => {
    const { audioBase64 } = TranscribeInput.parse(input);
    if (!voiceInForce({ account, space }).transcribe) {
      return { status: 409, body: { error: "This voice provider can't listen." } };
    }
    const { recognize, samplesOf } = await import("./recognize");
    const samples = await samplesOf(Buffer.from(audioBase64, "base64"));
    const names = space.activeBots.map(({ name }) => name);
    const text = samples.length > 0 ? await recognize(samples, knownSentences(names)) : "";
    return { body: { text } };
  },
  "capture-beacon": (input) => ({ body: BeaconInput.parse(input) }),
};

export async function answerVoice(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  caller: Caller | undefined,
) {
  const answer = ANSWERS[path.slice(VOICE_PATH.length)];
  if (!answer || !caller) return void response.writeHead(answer ? 401 : 404).end();
  const { status = 200, body } = await answerOf(answer, request, caller);
  const isSound = Buffer.isBuffer(body);
  response.writeHead(status, { "content-type": isSound ? "audio/wav" : "application/json" });
  response.end(isSound ? body : JSON.stringify(body));
}

async function answerOf(
  answer: (typeof ANSWERS)[string],
  request: IncomingMessage,
  caller: Caller,
): Promise<Answer> {
  try {
    return await answer(await json(request), caller);
  } catch (error) {
    if (!(error instanceof z.ZodError || error instanceof SyntaxError)) throw error;
    return { status: 400, body: { error: error.message } };
  }
}
