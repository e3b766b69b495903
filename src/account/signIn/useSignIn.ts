/** What the sign-in screen does with what is typed, on whichever server the app points at. */
import { router, useFocusEffect } from "expo-router";
import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { adoptTimeZone } from "@/client/adoptTimeZone";
import { finishLateSignIn, lateSignInLink } from "@/client/auth/lateSignIn";
import {
  passwordResetCapabilities,
  requestPasswordReset,
  type SignUpOptions,
  sendSignInCode,
  signIn,
  signInWithCode,
  signUp,
} from "@/client/auth/signIn";
import { credentialIssueText } from "@/client/errors/authErrorText";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useStore } from "@/client/screen/useStore";
import { currentApiBase } from "@/client/server/apiBase";
import { isChildSessionActive } from "@/client/session/childSession";
import type { AuthCapabilities } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { credentialIssue } from "@/shared/failures/userMessage";
import { hasIncomingShare } from "@/ui/navigation/incomingShare";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { passkeysAvailable } from "../passkeys/ceremonies";
import { type MailedCode, mailedCodeNote } from "./mailedCode";
import { initialAuthMode, isSignedOutByServer } from "./signInRoute";

export type AuthMode = "in" | "up" | "forgot";
export const CODE_LENGTH = 6;

interface Typed {
  name: string;
  email: string;
  password: string;
  code: string;
}

/** What was sent by mail: a link to follow, or a code to type. */
type Mailed = "verification" | "reset" | "code";

interface Start {
  mode?: string | undefined;
  invite?: string | undefined;
  /** Has been sent before the app was ended. */
  mailedCode: MailedCode | undefined;
}

export function useSignIn({ mailedCode, ...route }: Start) {
  const [mode, setMode] = useState<AuthMode>(mailedCode?.mode ?? initialAuthMode(route.mode));
  const [typed, setTyped] = useState<Typed>({
    name: mailedCode?.name ?? "",
    email: mailedCode?.email ?? "",
    password: "",
    code: "",
  });
  const [mailed, setMailed] = useState<Mailed | undefined>(mailedCode && "code");
  const [isSentAgain, setSentAgain] = useState(false);
  const invite = route.invite ?? mailedCode?.invite;
  const signup = mode === "up" ? { ...(invite && { invite }) } : undefined;
  const { busy, error, setError, run } = useAction();
  const { server, capabilities, hasPasskeys, loadFailed, retry } = useCapabilities();

  // Another server knows nothing of the code that the last one has sent.
  const [codeServer, setCodeServer] = useState(server);
  if (codeServer !== server) {
    setCodeServer(server);
    if (mailed === "code") setMailed(undefined);
  }
  const offersCode = capabilities?.passwordAuth && capabilities.emailCode && mode !== "forgot";
  const isTypingCode = mailed === "code";
  const usesCode = Boolean(offersCode) && (isTypingCode || typed.password === "");

  const type = (part: Partial<Typed>) => {
    setError(undefined);
    setTyped((before) => ({ ...before, ...part }));
  };
  const forms = useRef(0);
  const enter = (next: AuthMode) => {
    forms.current += 1;
    setMode(next);
    setMailed(undefined);
    setSentAgain(false);
    setError(undefined);
    type({ code: "" });
    void mailedCodeNote.forget();
  };
  const leaveCode = () => enter(mode);
  useBackButton(mailed !== undefined || mode === "forgot", () => {
    if (busy) return;
    if (isTypingCode) leaveCode();
    else enter("in");
  });
  /** What comes of a request is told in the form where it began. */
  const attempt = (request: (isHere: () => boolean) => Promise<void>) => {
    const own = forms.current;
    const isHere = () => own === forms.current && currentApiBase() === server;
    const tell = (failure: unknown) => {
      if (isHere()) throw failure;
    };
    return run(() => request(isHere).catch(tell), t("Could not continue"));
  };
  const sendCode = async (isHere: () => boolean) => {
    const email = typed.email.trim();
    await sendSignInCode(email, signup);
    if (!isHere()) return;
    await mailedCodeNote.keep({ mode: signup ? "up" : "in", email, name: typed.name, ...signup });
    type({ code: "" });
    setSentAgain(isTypingCode);
    setMailed("code");
  };
  const submit = async (code = typed.code) => {
    if (busy || !capabilities?.passwordAuth) return;
    const needsPassword = mode !== "forgot" && !usesCode;
    const issue = credentialIssue({
      email: typed.email,
      ...(needsPassword && { password: typed.password }),
    });
    if (issue) return setError(credentialIssueText(issue));
    if (isTypingCode && code.length !== CODE_LENGTH) return;
    const account = accountOf(typed, code);
    await attempt(async (isHere) => {
      if (mode === "forgot") {
        await askForResetLink(capabilities, account.email);
        if (isHere()) setMailed("reset");
      } else if (usesCode && !isTypingCode) {
        await sendCode(isHere);
      } else if (await authenticate(account, { usesCode, signup })) {
        await openApp();
      } else if (isHere()) {
        setMailed("verification");
      }
    });
  };
  const typeCode = (text: string) => {
    const code = text.replace(/\D/g, "").slice(0, CODE_LENGTH);
    type({ code });
    if (code.length === CODE_LENGTH) void submit(code);
  };
  const startExternal = (flow: () => Promise<boolean>) =>
    attempt(async () => {
      if (await flow()) await openApp();
    });
  useLateSignIn(busy, startExternal);
  return {
    mode,
    enter,
    typed,
    type,
    typeCode,
    submit,
    startExternal,
    mailed,
    usesCode,
    busy,
    error,
    server,
    capabilities,
    hasPasskeys,
    loadFailed,
    retry,
    signup,
    isSentAgain,
    sendAnotherCode: () => attempt(sendCode),
    leaveCode,
  };
}

export type SignInState = ReturnType<typeof useSignIn>;

/** Whoever gives no name is called by the first part of the address. */
function accountOf(typed: Typed, code: string): Typed {
  const email = typed.email.trim();
  const name = typed.name.trim() || email.split("@", 1)[0] || "User";
  return { email, name, password: typed.password, code };
}

interface Way {
  usesCode: boolean;
  signup: SignUpOptions | undefined;
}

/** False when the address has to be confirmed first. */
async function authenticate(account: Typed, { usesCode, signup }: Way): Promise<boolean> {
  const { email, password, name, code } = account;
  if (usesCode) {
    if (signup) await signInWithCode(email, code, name, signup);
    else await signInWithCode(email, code);
    return true;
  }
  const { verificationRequired } = signup
    ? await signUp(email, password, name, signup.invite)
    : await signIn(email, password);
  return !verificationRequired;
}

async function askForResetLink({ passwordReset, resetUrl }: AuthCapabilities, email: string) {
  if (!passwordReset || !resetUrl) {
    throw new Error(t("Password recovery is not configured for this server"));
  }
  await requestPasswordReset(email, resetUrl);
}

/** Goes on where a link has come back from another service for which nobody waits any more. */
function useLateSignIn(busy: boolean, start: (flow: () => Promise<boolean>) => Promise<void>) {
  const link = useStore(lateSignInLink);
  const finish = useEffectEvent(() => start(() => finishLateSignIn(asksToSignInAs)));
  useEffect(() => {
    if (link && !busy) void finish();
  }, [link, busy]);
}

const asksToSignInAs = (email: string) =>
  new Promise<boolean>((resolve) => {
    dialogs.alert(t("Sign in as {email}?", { email }), undefined, [
      { text: t("Cancel"), style: "cancel", onPress: () => resolve(false) },
      { text: t("Sign in"), isPreferred: true, onPress: () => resolve(true) },
    ]);
  });

/**
 * The session is stored: on to what the user came for. Where a child has had the device, the family PIN
 * comes first, and then goes on from here with `unlock`.
 */
export async function openApp(unlock?: () => void) {
  void mailedCodeNote.forget();
  isSignedOutByServer.set(false);
  if (isChildSessionActive() && !unlock) return;
  const account = await rpc("me").catch(() => undefined);
  if (account) await adoptTimeZone(account).catch(() => {});
  unlock?.();
  const isSharing = hasIncomingShare();
  router.replace(account?.needsSignupSurvey && !isSharing ? "/signup-survey" : "/");
  // Above the inbox, to which its way back leads.
  if (isSharing) router.push("/share");
}

interface Offer {
  capabilities?: AuthCapabilities;
  hasPasskeys?: boolean;
  loadFailed: boolean;
}

/** All that the form depends on, so that it stands still once it is there. */
async function readOffer(): Promise<Offer> {
  const capabilities = await passwordResetCapabilities();
  const hasPasskeys = await passkeysAvailable(capabilities).catch(() => false);
  return { capabilities, hasPasskeys, loadFailed: false };
}

/** Asks the server what it offers, again when the user comes back from choosing another one. */
function useCapabilities() {
  const [server, setServer] = useState(currentApiBase);
  const [attempt, setAttempt] = useState(0);
  const [loaded, setLoaded] = useState<Offer>();
  useFocusEffect(useCallback(() => setServer(currentApiBase()), []));
  useEffect(() => {
    let isWanted = true;
    setLoaded(undefined);
    readOffer().then(
      (offer) => isWanted && setLoaded(offer),
      () => isWanted && setLoaded({ loadFailed: true }),
    );
    return () => {
      isWanted = false;
    };
  }, [server, attempt]);
  return {
    server,
    capabilities: loaded?.capabilities,
    hasPasskeys: loaded?.hasPasskeys ?? false,
    loadFailed: loaded?.loadFailed ?? false,
    retry: () => setAttempt((count) => count + 1),
  };
}
