/**
 * Signing in at model providers. The user types a code on the provider's page, or brings one back
 * from there; the two pages are served here, too.
 */
import type { ServerResponse } from "node:http";
import { ORPCError } from "@orpc/server";
import type { ProcedureReply, ReceivedInput } from "@/contract/procedures/types";
import { secureServerAddress } from "../address";
import type { Caller } from "../procedures/caller";
import { newId } from "../world/records";
import { catalogOf } from "./catalog";
import { connectionWith, store } from "./connections";

interface SignIn {
  loginId: string;
  begun: ReceivedInput<"models/beginOAuth">;
  /** What has to be typed, there or here. */
  code: string;
  isApproved: boolean;
}

const signIns = new Map<string, SignIn>();

const EXPIRES_IN_SECONDS = 900;
const PAGES = "/provider/";

const newCode = () =>
  newId()
    .slice(0, 8)
    .toUpperCase()
    .replace(/^(.{4})/, "$1-");

export function beginSignIn(
  begun: ReceivedInput<"models/beginOAuth">,
  { space }: Caller,
): ProcedureReply<"models/beginOAuth"> {
  const mode = catalogOf(space).find(({ provider }) => provider === begun.provider)?.signIn;
  if (!mode) throw new ORPCError("BAD_REQUEST", { message: "This provider has no sign-in" });
  const signIn = { loginId: newId(), begun, code: newCode(), isApproved: false };
  signIns.set(signIn.loginId, signIn);
  const { loginId, code: userCode } = signIn;
  const about = { loginId, provider: begun.provider, expiresInSeconds: EXPIRES_IN_SECONDS };
  return mode === "device-code"
    ? { ...about, mode, userCode, verificationUri: pageAddress("device") }
    : { ...about, mode, verificationUri: pageAddress(`code?login=${loginId}`) };
}

const pageAddress = (page: string) => `${secureServerAddress()}${PAGES}${page}`;

function signInWith(loginId: string): SignIn {
  const signIn = signIns.get(loginId);
  if (signIn) return signIn;
  throw new ORPCError("NOT_FOUND", { message: "That code is not right or has expired." });
}

export const isSignedInAtProvider = (loginId: string) => signInWith(loginId).isApproved;

export function submitCode(loginId: string, code: string) {
  const signIn = signInWith(loginId);
  if (code !== signIn.code) {
    throw new ORPCError("BAD_REQUEST", { message: "That code is not right or has expired." });
  }
  signIn.isApproved = true;
}

export const cancelSignIn = (loginId: string) => signIns.delete(loginId);

export function finishSignIn(loginId: string, { account }: Caller) {
  const { begun, isApproved } = signInWith(loginId);
  if (!isApproved) throw new ORPCError("CONFLICT", { message: "Sign-in has not finished yet." });
  const { provider, label = provider, credentialId, modelId, thinkingLevel } = begun;
  const before = credentialId ? connectionWith(account, credentialId) : undefined;
  const signedIn = { authKind: "oauth" as const, reconnectRequired: false };
  signIns.delete(loginId);
  const settings = { provider, modelId, thinkingLevel };
  return { begun, connection: store(account, { label, ...before, ...settings, ...signedIn }) };
}

export const isProviderPage = (pathname: string) => pathname.startsWith(PAGES);

/** The pages that a provider would show. */
export function answerProviderPage({ pathname, searchParams }: URL, response: ServerResponse) {
  const isDevice = pathname === `${PAGES}device`;
  const typed = searchParams.get("code")?.trim().toUpperCase();
  const asked = isDevice
    ? [...signIns.values()].find(({ code }) => code === typed)
    : signIns.get(searchParams.get("login") ?? "");
  if (isDevice && asked) asked.isApproved = true;
  const form = `<form><label>Code <input name="code"></label> <button>Continue</button></form>`;
  const text = isDevice
    ? asked
      ? "<p>You are signed in. Go back to the app.</p>"
      : `${typed ? "<p>Unknown code</p>" : ""}${form}`
    : `<p>Paste this code in the app:</p><p><code>${asked?.code ?? "expired"}</code></p>`;
  response.writeHead(200, { "content-type": "text/html; charset=utf-8" });
  response.end(`<!doctype html><title>Provider</title><h1>Sign in</h1>${text}`);
}
