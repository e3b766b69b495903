/** An open chat against the local server, while its connection fails in the middle of an answer. */
import { act, renderHook, waitFor } from "@testing-library/react";
import { signIn } from "@/client/auth/signIn";
import { setResponseStreamingPreference } from "@/client/preferences/appPreferences";
import { rpc } from "@/client/rpc/rpc";
import { setCachedApiBase } from "@/client/server/apiBase";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { startServer, type TestServer } from "../../../server/dev/startServer";
import { ThreadScrollBehavior } from "../list/scrollBehavior";
import { useThreadLiveSubscription } from "./liveSubscription";
import { refreshThread } from "./refreshThread";
import { useThreadSnapshot } from "./useThreadSnapshot";

let server: TestServer;
beforeAll(async () => {
  server = await startServer();
  setCachedApiBase(server.url);
  await signIn("demo@tuvi.test", "tuvi-demo-1");
  await setResponseStreamingPreference("on");
});
afterAll(() => server.stop());

/** What the chat shows of the bot's answer. */
const answerIn = (snap: ThreadSnapshot | null): string => {
  const last = snap?.messages.at(-1);
  if (last?.role !== "bot") return "";
  return last.blocks.map((block) => ("text" in block ? block.text : "")).join("");
};

test("an answer goes on where its connection broke, with no gap and nothing twice", async () => {
  const botId = (await rpc("bots/list")).find(({ name }) => name === "Nora")?.id ?? "";
  const ids = { botId, groupId: undefined };
  const kind = { type: "drop", afterBytes: 2_500 } as const;
  await server.setFaults([{ path: "/rpc/threads/subscribe", kind }]);

  const shown: string[] = [];
  const connected: boolean[] = [];
  const { result, unmount } = renderHook(() => {
    const history = useThreadSnapshot();
    shown.push(answerIn(history.snap));
    const live = useThreadLiveSubscription({
      ...ids,
      readOnly: false,
      foreground: true,
      sessionEpoch: 1,
      history,
      refresh: () => refreshThread({ ...ids, behavior: new ThreadScrollBehavior(), history }),
      setError: () => {},
      hearOfRun: () => {},
      readVisibleTarget: { current: null },
      markReadIfVisible: () => {},
    });
    connected.push(live.subscribed);
    return { history, live };
  });
  await waitFor(() => expect(connected).toContain(true));
  shown.length = 0;
  connected.length = 0;
  await act(() => rpc("threads/send", { ...ids, text: "Tell me more", clientNonce: "wire-1" }));
  await waitFor(() => expect(connected).toContain(false));
  expect(shown.at(-1)).not.toBe("");
  const hasEnded = () => {
    const { snap } = result.current.history;
    expect([snap?.run ?? null, answerIn(snap).at(-1)]).toEqual([null, "."]);
  };
  await waitFor(hasEnded);
  const whole = answerIn(result.current.history.snap);
  expect(shown.filter((text) => !whole.startsWith(text))).toEqual([]);
  const lengths = shown.map(({ length }) => length);
  expect(lengths).toEqual(lengths.toSorted((a, b) => a - b));
  unmount();
});
