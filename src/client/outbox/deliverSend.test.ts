import { deliverSend } from "./deliverSend";
import type { SendRequest, UnsentSend } from "./unsentSend";

test("a large file gets the time that it takes on a slow line", async () => {
  const file = { id: "1", name: "a.pdf", mimeType: "application/pdf" };
  const plan = { shouldSend: true, trimmed: "", routineIds: [], mentionPayload: [] };
  const limits: (number | undefined)[] = [];
  const request = async (_: string, __: unknown, options?: { timeoutMs?: number }) => {
    limits.push(options?.timeoutMs);
    return { id: "stored", seq: 1 };
  };
  const contentBase64 = "A".repeat(12_700_000);
  const payload = { botTarget: "bot", attachments: [{ ...file, contentBase64 }], plan };
  const send = { payload, clientNonce: "nonce", artifactIds: new Map() };
  await deliverSend(send as unknown as UnsentSend, request as SendRequest, () => {});
  const atOneMegabitMs = (contentBase64.length * 8) / 1000;
  expect(limits[0]).toBeGreaterThan(2 * atOneMegabitMs);
});
