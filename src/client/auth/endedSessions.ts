/**
 * Sessions that are over on this device. Each server hears of its own as soon as it can be reached:
 * until then the token waits in the secure storage, and goes nowhere else.
 */
import { appState } from "@/platform/appState";
import { secureStorage } from "@/platform/secureStorage";
import { isRecord } from "@/shared/records/recordOf";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { noteAnswered } from "../cache/changes";
import { fetchMobileJson } from "../rpc/fetchJson";
import { isServerReachable, subscribeServerReachable } from "../rpc/reachability";
import { clientBuildHeaders } from "../server/requestContext";
import { type HeaderSet, serverHeaders } from "../server/serverHeaders";
import { clearStoredValue, writeStoredValue } from "../storedTexts";
import { JSON_BODY } from "./requests";

const KEY = "tuvi.ended_sessions";
const RETRY_MS = 30_000;
/** After so long the server has forgotten the session anyway. */
const LASTS_MS = 30 * 86_400_000;

interface EndedSession {
  server: string;
  token: string;
  /** What the server's gateway wants to know. */
  headers: HeaderSet;
  /** False where the same person goes on with another session, which is notified as before. */
  endsPush: boolean;
  endedAt: number;
}

const enqueue = createTaskQueue();

async function read(): Promise<EndedSession[]> {
  try {
    const stored: unknown = JSON.parse((await secureStorage.get(KEY)) ?? "[]");
    const isFresh = (session: unknown) =>
      isRecord(session) && Number(session.endedAt) + LASTS_MS > Date.now();
    return Array.isArray(stored) ? stored.filter(isFresh) : [];
  } catch {
    return [];
  }
}

const write = (sessions: EndedSession[]) =>
  sessions.length > 0 ? writeStoredValue(KEY, JSON.stringify(sessions)) : clearStoredValue(KEY);

/** Ends the session on its server, now or later: once this returns, the device can't forget it. */
export async function endSessionThere(server: string, token: string, { endsPush = true } = {}) {
  if (!token) return;
  const headers = serverHeaders(server);
  const session = { server, token, headers, endsPush, endedAt: Date.now() };
  const isKept = await enqueue(async () => write([...(await read()), session]));
  if (isKept) void tellServers();
  else void tellServer(session).catch(() => {});
}

let isWatching = false;
let retry: ReturnType<typeof setTimeout> | undefined;

function tellServers(): Promise<void> {
  clearTimeout(retry);
  return enqueue(async () => {
    const sessions = await read();
    const isOver = await Promise.all(sessions.map((each) => tellServer(each).catch(() => false)));
    const left = sessions.filter((_, at) => !isOver[at]);
    if (left.length < sessions.length) {
      await write(left);
      // The account has one session fewer to list.
      noteAnswered("auth");
    }
    if (left.length > 0 && isWatching) retry = setTimeout(() => void tellServers(), RETRY_MS);
  });
}

/** True once the server itself has answered. */
async function tellServer({ server, token, headers, endsPush }: EndedSession): Promise<boolean> {
  const post = (path: string) =>
    fetchMobileJson(
      `${server}${path}`,
      {
        method: "POST",
        headers: {
          ...clientBuildHeaders(),
          ...headers,
          ...JSON_BODY,
          authorization: `Bearer ${token}`,
        },
        body: "{}",
        redirect: "error",
      },
      null,
    );
  if (endsPush) await post("/rpc/notifications/unregisterPush");
  const { response, invalidJson } = await post("/api/auth/sign-out");
  return !invalidJson && (response.ok || response.status === 401);
}

/** Tries again when the app starts, comes to the front or reaches its server again. */
export function watchEndedSessions(): () => void {
  isWatching = true;
  void tellServers();
  const stops = [
    subscribeServerReachable(() => {
      if (isServerReachable()) void tellServers();
    }),
    appState.subscribe((state) => {
      if (state === "active") void tellServers();
    }),
  ];
  return () => {
    isWatching = false;
    clearTimeout(retry);
    for (const stop of stops) stop();
  };
}
