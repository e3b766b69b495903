/**
 * One connection to a model provider: what is stored, what has been typed over it, and the ways to
 * save and to remove it. What was typed stays until it is saved.
 */
import { router } from "expo-router";
import { useMemo, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { useVisit } from "@/client/screen/useVisit";
import { MAX_MODEL_CONTEXT_WINDOW, MAX_MODEL_MAX_TOKENS } from "@/contract/models/limits";
import type { ModelCredential } from "@/contract/models/records";
import { t } from "@/i18n/translate";
import { announce } from "@/platform/announce";
import {
  type ConnectionForm,
  connectionFormFields,
  connectionFormModelId,
  type LimitField,
  modelConnectRequest,
} from "@/shared/models/connectionForm";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { settingsRpc } from "../../settingsTarget";
import { useModelRecords } from "../useModelRecords";
import type { ModelConnectionRequest } from "./modelConnectionRequests";
import { useFeedback } from "./useFeedback";
import { useLostConnection } from "./useLostConnection";

export type ModelConnectionState = ReturnType<typeof useModelConnection>;

export function useModelConnection(request: ModelConnectionRequest) {
  const { provider, target, makeDefault } = request;
  const call = useMemo(() => settingsRpc(target), [target]);
  const visit = useVisit();
  const { feedback, publishFeedback, clearFeedback } = useFeedback();
  const [credentialId, setCredentialId] = useState(request.credentialId);
  const [busy, setBusy] = useState<"connection" | "limits" | "disconnect">();
  const isBusy = useRef(false);
  const records = useModelRecords(target);
  const { loaded, me: account, catalog, connections, showConnections, forgetConnection } = records;

  const credential = connections.find(({ id }) => id === credentialId);
  const [edits, setEdits] = useState<Partial<ConnectionForm>>({});
  const given = { catalog, provider, credential };
  const usualModelId = connectionFormModelId({ ...given, defaults: account });
  const modelId = edits.modelId ?? usualModelId;
  const untouched: ConnectionForm = {
    apiKey: "",
    headerRows: null,
    ...connectionFormFields({ ...given, modelId, presetBaseUrl: request.baseUrl }),
    modelId: usualModelId,
  };
  const form: ConnectionForm = { ...untouched, ...edits };
  const isFilled = JSON.stringify(form) !== JSON.stringify(untouched);
  const leave = useLeaveQuestion(isFilled && busy === undefined);
  const ofProvider = catalog.filter((entry) => entry.provider === provider);
  const selected = ofProvider.find(({ id }) => id === modelId) ?? ofProvider[0];

  const edit = (part: Partial<ConnectionForm>) => setEdits((before) => ({ ...before, ...part }));
  const lost = useLostConnection();

  /** One at a time, and nothing for whoever has left meanwhile. */
  const act = async (
    kind: "connection" | "limits" | "disconnect",
    fallback: string,
    action: (isHere: () => boolean) => Promise<void>,
  ) => {
    if (isBusy.current) return;
    isBusy.current = true;
    const isHere = visit();
    clearFeedback();
    setBusy(kind);
    try {
      await action(isHere);
    } catch (failure) {
      if (isHere()) publishFeedback({ error: errorText(failure, fallback) });
    } finally {
      isBusy.current = false;
      setBusy(undefined);
    }
  };

  /** Shows what is stored by now. Whoever asked for a new connection goes on with its model. */
  const finishConnecting = async (made: ModelCredential, activeModelId: string | undefined) => {
    const isHere = visit();
    setCredentialId(made.id);
    showConnections((held) => [...held.filter(({ id }) => id !== made.id), made]);
    if (!request.onConnected || !activeModelId) {
      return publishFeedback({ notice: t("Saved.") });
    }
    try {
      const choice = { provider, modelId: activeModelId, credentialId: made.id };
      const next = await request.onConnected(choice);
      if (!isHere()) return;
      if (next) router.replace(next);
      else leave();
    } catch (failure) {
      // The connection stands. Only what would have followed is missing.
      const error = errorText(failure, t("Could not load model settings"));
      if (isHere()) publishFeedback({ error });
    }
  };

  const save = (settingsOnly = false) => {
    if (!selected) return;
    const wish = modelConnectRequest({
      form,
      selected,
      credential,
      credentialId,
      settingsOnly,
      makeDefault: { makeDefault, scope: target.scope },
    });
    if (wish.status === "incomplete") return;
    // What comes of it must not stand behind the keyboard.
    Keyboard.dismiss();
    if (wish.status === "invalid") return publishFeedback({ error: limitText(wish.field) });
    const { input, savingLimitOnly, activeModelId } = wish;
    const kind = settingsOnly ? "limits" : "connection";
    void act(kind, t("Could not connect this provider"), async (isHere) => {
      const read = () => call("models/credentials");
      const id = credentialId ?? (await lost.find(provider, read)) ?? null;
      const made = await call("models/connect", { ...input, credentialId: id }).catch((failure) => {
        lost.note(failure, connections);
        throw failure;
      });
      // Also for whoever is elsewhere by now: coming back, they must not connect it once more.
      setCredentialId(made.id);
      setEdits(({ apiKey = "" }) => (settingsOnly ? { apiKey } : {}));
      if (isHere()) await finishConnecting(made, savingLimitOnly ? undefined : activeModelId);
    });
  };

  const disconnectCredential = (name: string) => {
    if (!credential) return;
    const { id, provider } = credential;
    void act("disconnect", t("Could not disconnect this provider"), async (isHere) => {
      await call("models/disconnect", { provider, credentialId: id });
      forgetConnection(id);
      if (!isHere()) return;
      announce(t("Disconnected {provider}.", { provider: name }));
      leave();
    });
  };
  return {
    request,
    call,
    loaded,
    account,
    catalog,
    connections,
    credential,
    credentialId,
    lost,
    selected,
    form,
    edit,
    busy,
    feedback,
    publishFeedback,
    clearFeedback,
    finishConnecting,
    save,
    disconnectCredential,
  };
}

function limitText(field: LimitField): string {
  switch (field) {
    case "maxTokens":
      return t("Enter a whole number from 1 to {max} for maximum output tokens.", {
        max: String(MAX_MODEL_MAX_TOKENS),
      });
    case "maxImagesPerPrompt":
      return t("Enter a whole number from 1 to 1000 for the image limit.");
    case "contextWindow":
      return t("Enter a whole number from 1 to {max} for the context limit.", {
        max: String(MAX_MODEL_CONTEXT_WINDOW),
      });
  }
}
