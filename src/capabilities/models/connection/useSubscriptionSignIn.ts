/**
 * Connects a provider by signing in on its own page: the user types a code there, or brings one back
 * from there. One attempt at a time; leaving the screen ends it.
 */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { t } from "@/i18n/translate";
import {
  type AttemptHolder,
  cancelModelOAuthAttempt,
  finishModelOAuthAttempt,
} from "@/shared/models/modelSignIn";
import { clampCatalogThinkingLevel } from "@/shared/models/thinkingLevels";
import { type ModelLogin, waitForModelOAuth } from "./modelSignInCalls";
import type { ModelConnectionState } from "./useModelConnection";

/** Nobody should type a password into a page that others can read. */
export async function openSignInPage({ verificationUri }: ModelLogin): Promise<void> {
  if (!/^https:\/\//i.test(verificationUri)) throw new Error(t("Could not start sign-in"));
  await openWebPage(verificationUri);
}

export function useSubscriptionSignIn(connection: ModelConnectionState) {
  const { request, call, lost, selected, credentialId, form, publishFeedback, clearFeedback } =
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
    if (loginId) call("models/cancelOAuth", { loginId }).catch(() => {});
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
    await waitForModelOAuth(loginId, signal, call);
    const made = await call("models/finishOAuth", { loginId }, { signal }).catch((failure) => {
      lost.note(failure, connection.connections);
      throw failure;
    });
    if (signal.aborted) return;
    pendingLoginId.current = undefined;
    setLogin(undefined);
    await connection.finishConnecting(made, selected.id);
  };

  const begin = async (chosen: NonNullable<typeof selected>, signal: AbortSignal) => {
    const { provider, id: modelId, providerName: label = provider, thinkingLevels } = chosen;
    const thinkingLevel = clampCatalogThinkingLevel(form.thinkingLevel, thinkingLevels);
    const { makeDefault, target } = request;
    const read = () => call("models/credentials", {}, { signal });
    const changed = credentialId ?? (await lost.find(provider, read)) ?? null;
    const wish = { provider, modelId, thinkingLevel, makeDefault, scope: target.scope };
    const input = { ...wish, credentialId: changed, codePage: true };
    // A stored connection keeps the name that it was given.
    return call("models/beginOAuth", changed ? input : { ...input, label }, { signal });
  };

  const start = async () => {
    if (!selected || attempt.current) return;
    clearFeedback();
    setSigningIn(true);
    const own = new AbortController();
    attempt.current = own;
    try {
      const begun = await begin(selected, own.signal);
      if (own.signal.aborted) return;
      pendingLoginId.current = begun.loginId;
      setCode("");
      setLogin(begun);
      await openSignInPage(begun);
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
