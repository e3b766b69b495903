/*
 * Sends reports to a scripted server that answers 503, 400 and 200, then 500 from there on.
 */
import { crashEnvelopes } from "@/platform/crashEnvelopes";
import { http } from "@/platform/http";

test("a report waits until the server takes it, and one that it refuses holds up no other", async () => {
  const answers = [503, 400, 200];
  const received: string[] = [];
  jest.spyOn(http, "fetch").mockImplementation(async (_, init) => {
    received.push(String(init?.body));
    return new Response(null, { status: answers.shift() ?? 500 });
  });
  const envelopes = crashEnvelopes("http://localhost/ingest");

  await envelopes.send([{ id: 1 }, [[{ type: "event" }, { message: "first" }]]]);
  expect(received).toEqual(['{"id":1}\n{"type":"event"}\n{"message":"first"}']);

  // The first report goes out again and is dropped at the 400, so the second follows in the same
  // delivery and gets the 200.
  await envelopes.send([{ id: 2 }, []]);
  expect(received.slice(1)).toEqual([received[0], '{"id":2}']);
  expect(await envelopes.flush()).toBe(true);

  // Both tries get a 500, so this report is still waiting.
  await envelopes.send([{ id: 3 }, []]);
  expect(await envelopes.flush()).toBe(false);
});
