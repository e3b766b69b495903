/**
 * Delivers one send: its routines, then each attachment, then the message. Every request carries a
 * nonce made from the send's own, so that an attempt after a crash repeats nothing.
 */
import type { SendRequest, UnsentSend } from "./unsentSend";

/** For the server, which looks at each file before it answers. */
const UPLOAD_TIMEOUT_MS = 60_000;

/** Gives the message's place in its chat, or nothing when only routines were started. */
export async function deliverSend(
  send: UnsentSend,
  request: SendRequest,
  onUploaded: (attachmentId: string, artifactId: string) => void,
): Promise<number | undefined> {
  const { payload, clientNonce, imageHandling = "confirm" } = send;
  const { plan, groupTarget, botTarget, reroutedToGroup } = payload;
  if (plan.shouldRunRoutines) {
    await Promise.all(
      plan.routineIds.map((routineId) => {
        const nonce = `routine-mention:${clientNonce}:${routineId}`;
        return request("routines/testRun", { routineId, clientNonce: nonce });
      }),
    );
  }
  if (!plan.shouldSend) return undefined;

  const target = groupTarget ? { groupId: groupTarget } : { botId: botTarget };
  const artifactIds: string[] = [];
  for (const [at, { id, name, mimeType, contentBase64 }] of payload.attachments.entries()) {
    const known = send.artifactIds.get(id);
    if (known) {
      artifactIds.push(known);
      continue;
    }
    const upload = { name, mimeType, contentBase64, clientNonce: `${clientNonce}:${at}` };
    const options = { timeoutMs: UPLOAD_TIMEOUT_MS };
    const artifact = await request("artifacts/create", { ...target, ...upload }, options);
    onUploaded(id, artifact.id);
    artifactIds.push(artifact.id);
  }

  const reply = reroutedToGroup
    ? {}
    : {
        ...(payload.replyTargetId && { replyToMessageId: payload.replyTargetId }),
        ...(payload.replyQuote && { replyQuote: payload.replyQuote }),
      };
  const { seq } = await request("threads/send", {
    ...target,
    clientNonce,
    imageHandling,
    ...(plan.trimmed && { text: plan.trimmed }),
    ...(plan.mentionPayload.length > 0 && { mentions: plan.mentionPayload }),
    ...(artifactIds.length > 0 && { artifactIds }),
    ...reply,
  });
  // Whatever answered has not stored the message.
  if (typeof seq !== "number") throw new Error("MESSAGE_NOT_ACCEPTED");
  return seq;
}
