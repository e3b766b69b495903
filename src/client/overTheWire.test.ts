/** The client against the local server, over real connections. */
import { t } from "@/i18n/translate";
import { http } from "@/platform/http";
import { signUpPerson } from "../../server/dev/signUpPerson";
import { startServer, type TestServer } from "../../server/dev/startServer";
import { signOut, updateAccountName } from "./auth/account";
import { sendSignInCode, signIn, signInWithCode, signUp } from "./auth/signIn";
import { rpcQuery } from "./cache/queryCache";
import { createSend, putSend } from "./outbox/outboxStore";
import { sendWaitingMessages } from "./outbox/sendLoop";
import { prepareUnsentSends } from "./outbox/unsentSends";
import { loadLastBotId, saveLastBotId } from "./preferences/lastBot";
import { isServerReachable } from "./rpc/reachability";
import { rpc } from "./rpc/rpc";
import { setCachedApiBase } from "./server/apiBase";
import { authHeaders, configureClientBuild } from "./server/requestContext";
import { lostSpace, selectedSpaceId } from "./server/selectedSpace";
import { selectSpace } from "./server/spaceSelection";
import { currentSessionGeneration } from "./session/sessionGeneration";
import { loadSessionToken } from "./session/sessionToken";
import { subscribeThread } from "./thread/subscribeThread";

let server: TestServer;

beforeAll(async () => {
  server = await startServer();
  setCachedApiBase(server.url);
});
afterAll(() => server.stop());
// A fault that no request has used up would otherwise hit the next test.
afterEach(() => server.setFaults([]));

/** A test that is tried again finds nothing of the first time. */
const newEmail = () => `${crypto.randomUUID()}@tuvi.test`;
const asDemo = () => signIn("demo@tuvi.test", "tuvi-demo-1");
/**
 * Finds only bots of the space selected at the moment, so the sign-in and any choice of space come
 * first.
 */
const botNamed = async (name: string) => {
  const bot = (await rpc("bots/list")).find((each) => each.name === name);
  if (!bot) throw new Error(`No bot is called ${name}`);
  return bot;
};

test("signs up, in by password and by code, and out", async () => {
  const email = newEmail();
  await signUp(email, "a-long-password", "Ada");
  expect((await rpc("me")).name).toBe("Ada");

  await updateAccountName("Ada L.");
  await signOut();
  await expect(rpc("me")).rejects.toMatchObject({ status: 401 });

  await expect(signIn(email, "a-wrong-password")).rejects.toThrow();
  await signIn(email, "a-long-password");
  // The name is read from the server under a new session, so the change was stored there and not
  // just on the device.
  expect((await rpc("me")).name).toBe("Ada L.");
  await signOut();

  await sendSignInCode(email);
  await signInWithCode(email, await server.codeFor(email));
  expect((await rpc("me")).email).toBe(email);
  await saveLastBotId("a-bot-of-ada");
  await signOut();
  expect(await loadLastBotId()).toBe("");
});

test("of two ways in the later one counts, whichever is answered first", async () => {
  const email = newEmail();
  await signUp(email, "a-long-password", "Late");
  await server.setFaults([{ path: "/api/auth/sign-in", kind: { type: "delay", ms: 500 } }]);
  // The expectation is attached before anything else is awaited, so the rejection has a handler
  // whenever it comes. This sign-in must fail although its password is right.
  const refused = expect(signIn(email, "a-long-password")).rejects.toThrow();
  // By 100 ms the first request has taken the delay of 500 ms. The demo's request then goes out
  // without a delay and is answered first.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await asDemo();
  await refused;
  expect((await rpc("me")).email).toBe("demo@tuvi.test");
});

test("no redirect takes a password to another host", async () => {
  const redirect = { type: "redirect", to: "/rpc/health" } as const;
  await server.setFaults([{ path: "/api/auth/sign-in", kind: redirect }]);
  // A redirect counts as a server that can't be reached, not as an answer to follow. The dotted
  // name looks inside the error's cause.
  await expect(asDemo()).rejects.toHaveProperty("cause.kind", "unreachable");
});

test("a space that is gone is left, and a session that is gone ends", async () => {
  await asDemo();
  const { spaces } = await rpc("spaces/list");
  const studio = spaces.find(({ name }) => name === "Studio");
  await selectSpace(studio?.id ?? "");
  expect((await rpc("bots/list")).map(({ name }) => name)).toEqual(["Ines"]);

  const once = { type: "status", status: 401 } as const;
  await server.setFaults([{ path: "/rpc/bots/list", kind: once }]);
  await expect(rpc("bots/list")).rejects.toThrow();
  // With a space selected, a single 401 ends neither the selection nor the session: the last list
  // below is still answered under the same sign-in.
  expect(selectedSpaceId()).toBe(studio?.id);

  await selectSpace("a-space-that-was-deleted");
  await expect(rpc("bots/list")).rejects.toThrow();
  expect(selectedSpaceId() || null).toBeNull();
  expect(lostSpace.get()).toBe("a-space-that-was-deleted");
  // Studio's list held one bot, so more than one shows that the client now reads another space.
  expect((await rpc("bots/list")).length).toBeGreaterThan(1);

  await server.setFaults([{ path: "/rpc/bots/list", kind: once }]);
  // The same fault as above, but now no space is selected, and this time the 401 ends the session
  // and empties the token.
  await expect(rpc("bots/list")).rejects.toMatchObject({ status: 401 });
  expect(await loadSessionToken()).toBe("");
});

test("a page finds out, too, that its space is gone, or its session", async () => {
  await asDemo();
  // Calls the query function directly, so that no list held by the query cache can take the place
  // of the request.
  const read = () => rpcQuery("bots/list").queryFn({ signal: new AbortController().signal });
  await selectSpace("a-space-that-was-deleted");
  await expect(read()).rejects.toThrow();
  expect(lostSpace.get()).toBe("a-space-that-was-deleted");

  // Selects a space that exists, so that the refusal below comes from the session and not from a
  // lost space.
  await selectSpace((await rpc("me")).spaceId);
  await saveLastBotId("a-bot-of-this-account");
  // Ends the session behind the client's back: a bare request skips the client's own sign-out, so
  // the device keeps its token until the next read is refused.
  const headers = { ...(await authHeaders()), origin: "tuvi://" };
  await fetch(`${server.url}/api/auth/sign-out`, { method: "POST", headers });
  await expect(read()).rejects.toMatchObject({ status: 401 });
  expect(await loadSessionToken()).toBe("");
  expect(await loadLastBotId()).toBe("");

  // Where nobody is signed in, no session ends.
  const session = currentSessionGeneration();
  await expect(read()).rejects.toMatchObject({ status: 401 });
  // The outbox starts a delivery whenever the generation changes, so a refusal without a session
  // must not count as a change.
  expect(currentSessionGeneration()).toBe(session);
});

test("sends a message with an attachment and follows the answer, over a broken stream", async () => {
  const { email, password } = await signUpPerson(server.url);
  await signIn(email, password);
  const { id: botId } = await botNamed("Nora");
  // Taken before the send, so that following from here brings the message itself and not just the
  // answer to it.
  const { cursor } = await rpc("threads/head", { botId });
  // Belongs after the sign-in and before the send is made: it settles the user and the space for
  // which the outbox works.
  await prepareUnsentSends();
  const plan = { trimmed: "steps", shouldSend: true, routineIds: [], mentionPayload: [] };
  const attachments = [
    { id: "a", name: "note.txt", mimeType: "text/plain", contentBase64: btoa("Hello") },
  ];
  putSend(
    createSend(
      {
        originThreadKey: botId,
        displayText: "steps",
        replyPreview: null,
        botTarget: botId,
        reroutedToGroup: false,
        replyQuote: null,
        attachments,
        plan: { ...plan, rerouteGroupId: null, rerouteGroupName: null } as never,
      },
      "nonce-1",
    ),
  );
  await sendWaitingMessages();

  const seen: { type: string; seq: number }[] = [];
  let last = cursor;
  await server.setFaults([
    { path: "/rpc/threads/subscribe", kind: { type: "drop", afterBytes: 700 } },
  ]);
  // Each round takes up the stream from the highest seq seen so far. A dropped stream leaves the
  // signal as it was and leads to another round; only run.completed aborts it and ends the loop.
  // Every round needs a controller of its own, as a signal can't be used again after an abort.
  for (let ended = false; !ended; ) {
    const controller = new AbortController();
    const follow = subscribeThread(
      { botId },
      last,
      (event) => {
        seen.push(event);
        last = Math.max(last, event.seq);
        if (event.type === "run.completed") controller.abort();
      },
      controller.signal,
    );
    // Both the drop and the abort may reject the promise, so the signal tells whether the run is
    // over, not the promise.
    await follow.catch(() => {});
    ended = controller.signal.aborted;
  }
  const stored = seen.filter(({ type }) => type === "message.created");
  // An event that came again after a new connection would show here: seqs 5, 7, 7 make a set of
  // two against three events.
  expect(new Set(stored.map(({ seq }) => seq)).size).toBe(stored.length);
  expect(seen.at(-1)?.type).toBe("run.completed");

  const { messages } = await rpc("threads/get", { botId });
  // The attachment comes back as a file block, so this counts the sent message however many other
  // messages the thread holds.
  const sent = messages.filter(({ blocks }) => blocks.some((block) => block.kind === "file"));
  expect(sent).toHaveLength(1);
  await signOut();
});

test("tells apart an outdated app, a server that is away, and one that answers too slowly", async () => {
  await asDemo();
  const outdated = jest.fn();
  configureClientBuild({ headers: () => ({}), onUpdateRequired: outdated });
  const fault = (kind: object) => server.setFaults([{ path: "/rpc/me", kind } as never]);

  await fault({ type: "status", status: 426, code: "CLIENT_UPDATE_REQUIRED" });
  await expect(rpc("me")).rejects.toMatchObject({ status: 426 });
  expect(outdated).toHaveBeenCalled();

  // The fault answers one request. That 503 marks the server as away, and the next call, answered
  // normally, marks it as back.
  await fault({ type: "status", status: 503 });
  await expect(rpc("me")).rejects.toMatchObject({ status: 503 });
  expect(isServerReachable()).toBe(false);
  await rpc("me");
  expect(isServerReachable()).toBe(true);

  // The answer would take 400 ms but the caller allows 100 ms, so the client's own limit ends the
  // call first.
  await fault({ type: "delay", ms: 400 });
  await expect(rpc("me", {}, { timeoutMs: 100 })).rejects.toThrow("Request timed out");
  await signOut();
});

// Text that isn't JSON, JSON cut off midway and JSON without the expected fields must all end in
// the same translated sentence, with no parser's message showing through.
test.each([
  ["a page to sign in to the network", "<!doctype html><h1>Welcome to our hotel</h1>"],
  ["half an answer", '{"json":{"use'],
  ["nothing in an answer's form", "{}"],
])("fails with a sentence for people when the reply is %s", async (_, body) => {
  await asDemo();
  await server.setFaults([{ path: "/rpc/me", kind: { type: "answer", body } }]);
  await expect(rpc("me")).rejects.toHaveProperty("message", t("Something went wrong. Try again."));
  await signOut();
});

test("the inbox that says the same costs no bytes, and another person's is another one", async () => {
  const answers: Response[] = [];
  // The real function is taken out before the spy replaces it; calling http.fetch inside the mock
  // would call the mock again.
  const { fetch } = http;
  jest.spyOn(http, "fetch").mockImplementation(async (...given) => {
    const response = await fetch(...given);
    answers.push(response);
    return response;
  });
  // An array is filled from left to right, so the status is read once the call has finished and
  // belongs to its response.
  const ask = async () => [await rpc("spaces/list"), answers.at(-1)?.status];
  await asDemo();
  const [inbox] = await ask();
  // A 304 carries no body, so the client has to hand out the list it kept. The next expectation
  // goes further and wants the very same object.
  expect(await ask()).toEqual([inbox, 304]);
  expect((await ask())[0]).toBe(inbox);
  const { email, password } = await signUpPerson(server.url);
  await signIn(email, password);
  // What was kept for the demo account must not answer for this person, so the list comes in full.
  expect((await ask())[1]).toBe(200);
  // A server without tags says it all again.
  jest.spyOn(Headers.prototype, "get").mockReturnValue(null);
  await selectSpace((await rpc("me")).spaceId);
  const [untagged] = await ask();
  const again = await ask();
  // Both replies arrive in full with 200, yet the caller gets the earlier object again because
  // they say the same.
  expect([again[0] === untagged, again[1]]).toEqual([true, 200]);
  jest.restoreAllMocks();
  await signOut();
});

test("a router that has the server's address signs nobody out", async () => {
  await asDemo();
  const page = { type: "answer", status: 401, body: "<h1>Password of this router</h1>" } as const;
  await server.setFaults([{ path: "/rpc/me", kind: page }]);
  // The status is that of an ended session, but the body is a web page. The next call succeeds as
  // the demo account, which shows that the token was kept.
  await expect(rpc("me")).rejects.toThrow();
  expect((await rpc("me")).email).toBe("demo@tuvi.test");
  await signOut();
});

test("a stream that never opens is given up, so that it can be tried again", async () => {
  await asDemo();
  const { id: botId } = await botNamed("Nora");
  await server.setFaults([{ path: "/rpc/threads/subscribe", kind: { type: "delay", ms: 60_000 } }]);
  const { setTimeout } = globalThis;
  // Shortens each wait a hundredfold: a limit of 20 seconds would pass in 200 ms. It calls the
  // timer taken out above, since the global one becomes the mock.
  const hurried = (work: () => void, ms = 0) => setTimeout(work, ms / 100);
  jest.spyOn(globalThis, "setTimeout").mockImplementation(hurried as typeof setTimeout);
  // Nothing aborts this signal, so the time limit alone can end the subscription.
  const never = new AbortController().signal;
  await expect(subscribeThread({ botId }, -1, () => {}, never)).rejects.toThrow("timed out");
  jest.restoreAllMocks();
  // Giving up one stream must not mark the whole server as away.
  expect(isServerReachable()).toBe(true);
  await signOut();
});
