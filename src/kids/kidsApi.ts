/**
 * The one door to the service's kids mode. The parent asks as always. What the child asks carries
 * the token of the child's session and nothing of whoever is signed in.
 */
import { type RpcOptions, rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { CHILD_TOKEN_HEADER } from "@/contract/kids/kidsValues";
import { files } from "@/platform/files";
import { passingFile } from "@/platform/place";
import type { ChildChat, KidsApi } from "@/shared/kids/kidsApi";
import { isUnauthorizedError } from "@/shared/request/retry";
import { currentChildMode, endChildSession } from "./childMode";

/** The service looks at each photo before it answers. */
const UPLOAD_MS = 60_000;
const ACTIVITY_DAYS = 7;

async function asChild<T>(token: string, call: (options: RpcOptions) => Promise<T>): Promise<T> {
  const headers = { [CHILD_TOKEN_HEADER]: token };
  try {
    return await call({ requestContext: { apiBase: currentApiBase(), headers } });
  } catch (failure) {
    if (isUnauthorizedError(failure)) endChildSession(token);
    throw failure;
  }
}

function childToken(): string {
  const mode = currentChildMode();
  if (!mode) throw new Error("No child session");
  return mode.session.token;
}

export const childMe = (token: string) => asChild(token, (options) => rpc("kids/me", {}, options));
/** Ends the child's session if the PIN is right, and is refused otherwise. */
export const exitToParent = async (pin: string) =>
  asChild(childToken(), (options) => rpc("kids/session/exitToParent", { pin }, options));

export const kidsApi: KidsApi = {
  summary: () => rpc("kids/summary"),
  me: async () => childMe(childToken()),
  profile: {
    create: (input) => rpc("kids/profile/create", input),
    delete: (input) => rpc("kids/profile/delete", input),
  },
  pin: {
    set: (input) => rpc("kids/pin/set", input),
    verify: (input) => rpc("kids/pin/verify", input),
    reset: (input) => rpc("kids/pin/reset", input),
  },
  pairing: {
    create: (input) => rpc("kids/pairing/create", input),
    redeem: (input) => rpc("kids/pairing/redeem", input),
  },
  homework: {
    async upload({ uri }) {
      const token = childToken();
      const imageBase64 = await readPhoto(uri);
      const photo = { mimeType: "image/jpeg", imageBase64 } as const;
      return asChild(token, (options) =>
        rpc("kids/homework/upload", photo, { ...options, timeoutMs: UPLOAD_MS }),
      );
    },
  },
  session: { start: (input) => rpc("kids/session/start", input) },
  controls: {
    get: (input) => rpc("kids/controls/get", input),
    update: (input) => rpc("kids/controls/update", input),
  },
  activity: {
    list: (input) => rpc("kids/activity/list", { days: ACTIVITY_DAYS, ...input }),
    clear: (input) => rpc("kids/activity/clear", input),
  },
  alerts: {
    list: (input) => rpc("kids/alerts/list", input),
    delete: (input) => rpc("kids/alerts/delete", input),
    async acknowledge({ alertId }) {
      await rpc("kids/alerts/acknowledge", { alertId });
      const { items } = await rpc("kids/alerts/list", { unackedOnly: false });
      const alert = items.find(({ id }) => id === alertId);
      if (!alert) throw new Error("Alert not found");
      return alert;
    },
  },
  report: {
    list: (input) => rpc("kids/report/list", input),
    delete: (input) => rpc("kids/report/delete", input),
  },
};

/** The picker's address may be that of another app, so the photo is read from a copy. */
async function readPhoto(uri: string): Promise<string> {
  const copy = passingFile("homework.jpg");
  try {
    await files.copyIn(uri, copy);
    return await files.readBase64(copy);
  } finally {
    files.remove(copy);
  }
}

export const childChat = (token: string): ChildChat => ({
  get: () => asChild(token, (options) => rpc("kids/chat/get", {}, options)),
  messages: (input) => asChild(token, (options) => rpc("kids/chat/messages", input, options)),
  send: (input) => asChild(token, (options) => rpc("kids/chat/send", input, options)),
  stop: () => asChild(token, (options) => rpc("kids/chat/stop", {}, options)),
});
