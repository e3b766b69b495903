/*
 * Renders the hook over an outbox store whose disk loads nothing, while the test switches the
 * scope from one user to another. What counts is whether a failed send of the first user changes
 * how the second user's send looks.
 */
import { renderHook } from "@testing-library/react-native";
import { configureUnsentSends, createSend, putSend, restoreUnsentSends } from "./outboxStore";
import type { OutboxHost, OutboxScope, UnsentSendPayload } from "./unsentSend";
import { useUnsentSends } from "./useUnsentSends";

test("what somebody else could not send says nothing about one's own messages", () => {
  const ada: OutboxScope = { apiBase: "a", spaceId: null, userId: "ada" };
  let scope = ada;
  const disk = { admit: (send: unknown) => send, save: () => {}, load: () => [] };
  const host = { serverReachable: () => true, scope: () => scope, disk };
  configureUnsentSends(host as unknown as OutboxHost);
  const write = (nonce: string, more = {}) => {
    restoreUnsentSends();
    const payload = { originThreadKey: "bot", attachments: [], plan: {} };
    putSend({ ...createSend(payload as unknown as UnsentSendPayload, nonce), ...more });
  };
  const shown = () => {
    const { result, unmount } = renderHook(() => useUnsentSends("bot", undefined));
    unmount();
    return result.current.map(({ state }) => state);
  };

  write("one", { error: "Busy" });
  write("two");
  // The second send has no error of its own: the error of the first holds up all that waits in the
  // same scope.
  expect(shown()).toEqual(["queued", "queued"]);
  scope = { ...ada, userId: "bo" };
  write("three");
  // With the server reachable and no error among bo's own sends, the queued send is shown as
  // pending.
  expect(shown()).toEqual(["pending"]);
});
