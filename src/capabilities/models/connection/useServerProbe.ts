import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { Keyboard } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { modelHeadersInput } from "@/contract/base/customHeaders";
import { t } from "@/i18n/translate";
import { announce } from "@/platform/announce";
import { connectionThinkingLevels, storedThinkingLevel } from "@/shared/models/connectionForm";
import { createModelProbe, initialModelProbeState } from "@/shared/models/modelProbe";
import type { ModelConnectionState } from "./useModelConnection";

export type ServerProbe = ReturnType<typeof useServerProbe>;

/** Asks the typed address for its models. Whatever changes the question drops the answer. */
export function useServerProbe(connection: ModelConnectionState) {
  const { form, credential, call, edit, publishFeedback, clearFeedback } = connection;
  const { catalog, request } = connection;
  const [state, setState] = useState(initialModelProbeState);
  const [probe] = useState(() => createModelProbe(setState));
  useFocusEffect(useCallback(() => probe.reset, [probe]));
  /** The typed address stays the same, and so does what was found there. */
  const cancel = () => {
    probe.invalidate();
    setState((before) => ({ ...before, probing: false }));
  };

  /** Another model thinks as hard as its provider lets it, unless a level was stored for it. */
  const choose = (modelId: string) => {
    const { provider } = request;
    const { reasoning } = form;
    const levels = connectionThinkingLevels(catalog, { provider, modelId, reasoning });
    edit({ modelId, thinkingLevel: storedThinkingLevel(credential, modelId, levels) });
  };
  const find = () => {
    Keyboard.dismiss();
    clearFeedback();
    void probe.probe({
      ...form,
      request: async (server) =>
        call("models/probeOpenAiCompatible", {
          ...server,
          headers: modelHeadersInput(form.headerRows),
          ...(credential && { credentialId: credential.id }),
        }),
      onSuccess: (models) => {
        const modelId = form.modelId.trim() || (models[0] ?? "");
        if (modelId !== form.modelId) choose(modelId);
        // The list below shows it.
        announce(foundText(models.length));
      },
      onError: (failure) =>
        publishFeedback({
          error: errorText(failure, t("Could not reach this model server")),
        }),
    });
  };
  return { ...state, reset: probe.reset, cancel, find, choose };
}

function foundText(count: number): string {
  if (count === 0) return t("Server found. Enter a model name.");
  if (count === 1) return t("Found {count} model.", { count: "1" });
  return t("Found {count} models.", { count: String(count) });
}
