/**
 * Making a passkey, and signing in with one: the server poses a riddle, the device solves it, and
 * the server looks at the answer. One at a time, whichever screen begins it.
 */
import { type AuthFlow, beginAuthFlow, cannotContinue } from "@/client/auth/authFlow";
import { currentApiBase } from "@/client/server/apiBase";
import { authHeaders } from "@/client/server/requestContext";
import { tokenFromAuthResponse } from "@/client/session/authReplyToken";
import type { AuthCapabilities } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { cookies } from "@/platform/cookies";
import { deviceName } from "@/platform/deviceName";
import { type PasskeyDialogs, passkeys } from "@/platform/passkeys";
import { isPasskeyServer } from "./passkeyServer";
import { askServer, refusalText } from "./requests";

let device: Promise<PasskeyDialogs | null> | undefined;

/** What the device can't do now, it can't do until the app starts anew. */
function loadDevice() {
  device ??= passkeys.load();
  return device;
}

export async function passkeysAvailable(
  capabilities: AuthCapabilities | undefined,
): Promise<boolean> {
  const isOffered =
    capabilities?.nativePasskeys?.android === true &&
    isPasskeyServer(currentApiBase(), capabilities.passkeyRpId);
  return isOffered && (await loadDevice()) !== null;
}

/** False when the user gave up, is at it already, or has a newer session by now. */
export const signInWithPasskey = () =>
  ceremony(async (flow, dialogs) => {
    const riddle = await fetchRiddle(flow, "generate-authenticate-options", {});
    flow.check();
    const response = await askDevice(() => dialogs.get(riddle.options));
    if (!response) return false;
    flow.check();
    const reply = await askServer(flow.apiBase, "passkey/verify-authentication", {
      headers: riddle.cookie,
      body: { response },
    });
    if (reply.invalidJson) throw new Error(refusalText(reply));
    const token = tokenFromAuthResponse(reply.response, reply.body);
    if (!token) throw new Error(t("Sign-in did not return a session"));
    flow.check();
    return flow.keepSession(token, { leaveSpace: true });
  });

/** False when the user gave up, or is at it already. */
export const addPasskey = () =>
  ceremony(async (flow, dialogs) => {
    const headers = await authHeaders();
    flow.check();
    const riddle = await fetchRiddle(flow, "generate-register-options", headers);
    flow.check();
    const response = await askDevice(() => dialogs.create(riddle.options));
    if (!response) return false;
    flow.check();
    const reply = await askServer(flow.apiBase, "passkey/verify-registration", {
      headers: { ...headers, ...riddle.cookie },
      body: { response, ...(deviceName && { name: deviceName }) },
    });
    if (reply.invalidJson) throw new Error(refusalText(reply));
    return true;
  });

let isRunning = false;

async function ceremony(
  perform: (flow: AuthFlow, dialogs: PasskeyDialogs) => Promise<boolean>,
): Promise<boolean> {
  if (isRunning) return false;
  isRunning = true;
  try {
    const flow = beginAuthFlow();
    const dialogs = await loadDevice();
    if (!dialogs) throw cannotContinue();
    return await perform(flow, dialogs);
  } finally {
    isRunning = false;
  }
}

const CHALLENGE = /(?:^|,\s{0,8})((?:__Secure-)?better-auth\.better-auth-passkey=[^;,]+)/;

/** The server recognises its riddle by a cookie, which goes back with the answer. */
async function fetchRiddle(flow: AuthFlow, path: string, headers: Record<string, string>) {
  const reply = await askServer(flow.apiBase, `passkey/${path}`, { headers });
  if (reply.invalidJson) throw new Error(refusalText(reply));
  const { rpId, rp } = (reply.body ?? {}) as { rpId?: string; rp?: { id?: string } };
  const cookie = CHALLENGE.exec(cookies.setBy(reply.response))?.[1];
  if (!isPasskeyServer(flow.apiBase, rpId ?? rp?.id) || !cookie) throw cannotContinue();
  return { options: reply.body as never, cookie: cookies.header(cookie) };
}

const GAVE_UP = /cancel|NotAllowedError|AbortError/i;

/** Nothing when the user gave up. */
async function askDevice(ask: () => Promise<object | null>): Promise<object | null> {
  try {
    return await ask();
  } catch (failure) {
    const { code, name, message } = failure as { code?: unknown; name?: string; message?: string };
    if (GAVE_UP.test(`${code} ${name} ${message}`)) return null;
    throw cannotContinue();
  }
}
