/**
 * Connects a provider by signing in on its own page: the user types a code there, or brings one back
 * from there. One attempt at a time; leaving the screen ends it. It goes on where Android has ended
 * the app meanwhile.
 */
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { t } from "@/i18n/translate";
import {
  type AttemptHolder,
  cancelModelOAuthAttempt,
  finishModelOAuthAttempt,
} from "@/shared/models/modelSignIn";
import { clampCatalogThinkingLevel } from "@/shared/models/thinkingLevels";
import { finishModelSignIn, type ModelLogin, waitForModelOAuth } from "./modelSignInCalls";
import { forgetSignIn, keepSignIn, unfinishedSignIn } from "./unfinishedSignIn";
import type { ModelConnectionState } from "./useModelConnection";

/** Nobody should type a password into a page that others can read. */
export async function openSignInPage({ verificationUri }: ModelLogin): Promise<void> {
  if (!/^https:\/\//i.test(verificationUri)) throw new Error(t("Could not start sign-in"));
  await openWebPage(verificationUri);
}

export function useSubscriptionSignIn(connection: ModelConnectionState) {
  const { request, call, account, selected, credentialId, form, publishFeedback, clearFeedback } =
    connection;
  const attempt = useRef<AbortController | null>(null) as AttemptHolder;
  /** The service holds it until it is finished or released. */
  const pendingLoginId = useRef<string>(undefined);
  const isSubmitting = useRef(false);
  const [signingIn, setSigningIn] = useState(false);
  const [login, setLogin] = useState<ModelLogin>();
  const [code, setCode] = useState("");

  const release = useCallback(() => {
    const loginId = pendingLoginId.current;
    pendingLoginId.current = undefined;
    setLogin(undefined);
    if (!loginId) return;
    void forgetSignIn();
    call("models/cancelOAuth", { loginId }).catch(() => {});
  }, [call]);
  const cancel = useCallback(() => {
    cancelModelOAuthAttempt(attempt, () => setSigningIn(false));
    release();
  }, [attempt, release]);
  useFocusEffect(useCallback(() => cancel, [cancel]));

  const end = (own: AbortController) =>
    finishModelOAuthAttempt(attempt, own, () => setSigningIn(false));
  const fail = (failure: unknown, fallback: string) =>
    publishFeedback({ error: errorText(failure, fallback) });

  const finish = async (loginId: string, { signal }: AbortController) => {
    if (!selected) return;
    const { provider, id: modelId } = selected;
    const known = new Set(connection.connections.map(({ id }) => id));
    await waitForModelOAuth(loginId, signal, call);
    const finishing = { loginId, provider, credentialId, known };
    const made = await finishModelSignIn(finishing, signal, call);
    if (signal.aborted) return;
    pendingLoginId.current = undefined;
    void forgetSignIn();
    setLogin(undefined);
    await connection.finishConnecting(made, modelId);
  };

  const place =
    account && JSON.stringify([account.userId, request.target, request.provider, credentialId]);

  const begin = async (chosen: NonNullable<typeof selected>, signal: AbortSignal) => {
    const { provider, id: modelId, providerName: label = provider, thinkingLevels } = chosen;
    const thinkingLevel = clampCatalogThinkingLevel(form.thinkingLevel, thinkingLevels);
    const { makeDefault, target } = request;
    const wish = { makeDefault, scope: target.scope, label, credentialId, codePage: true };
    return call("models/beginOAuth", { provider, modelId, thinkingLevel, ...wish }, { signal });
  };

  /** Begins anew, or goes on with what was begun before the app was ended. */
  const start = async (unfinished?: ModelLogin) => {
    if (!selected || attempt.current) return;
    clearFeedback();
    setSigningIn(true);
    const own = new AbortController();
    attempt.current = own;
    try {
      const begun = unfinished ?? (await begin(selected, own.signal));
      if (own.signal.aborted) return;
      pendingLoginId.current = begun.loginId;
      setCode("");
      setLogin(begun);
      if (!unfinished) {
        if (place) await keepSignIn(place, begun);
        await openSignInPage(begun);
      }
      // The user comes back with a code.
      if (begun.mode === "auth-url") return;
      await finish(begun.loginId, own);
    } catch (failure) {
      if (own.signal.aborted) return;
      release();
      fail(failure, t("Could not start sign-in"));
    }
    end(own);
  };

  const goOn = useEffectEvent(start);
  useEffect(() => {
    let isHere = true;
    const look = async () => {
      const login = place && (await unfinishedSignIn(place));
      if (login && isHere) await goOn(login);
    };
    void look();
    return () => {
      isHere = false;
    };
  }, [place]);

  const submitCode = async () => {
    const own = attempt.current;
    const typed = code.trim();
    if (login?.mode !== "auth-url" || !own || typed === "" || isSubmitting.current) return;
    const { loginId } = login;
    let isAccepted = false;
    isSubmitting.current = true;
    setCode("");
    clearFeedback();
    try {
      await call("models/submitOAuthCode", { loginId, code: typed }, { signal: own.signal });
      isAccepted = true;
      await finish(loginId, own);
    } catch (failure) {
      if (own.signal.aborted) return;
      if (isAccepted) release();
      else setCode(typed);
      fail(failure, t("Could not finish sign-in"));
    } finally {
      isSubmitting.current = false;
      if (isAccepted) end(own);
    }
  };
  return { signingIn, login, code, setCode, start, submitCode, cancel };
}
