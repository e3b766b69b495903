/** Which AI services may get the user's data. Read once: afterwards each change brings the list. */
import { useCallback, useEffect, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { promptAiConsent } from "@/client/rpc/aiConsentPrompt";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useVisit } from "@/client/useVisit";
import type { AiConsentStatus, AiRecipient } from "@/contract/account/aiConsent";
import { AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { t } from "@/i18n/translate";
import { type DialogButton, dialogs } from "@/platform/dialogs";

export function useDataSharing() {
  const [status, setStatus] = useState<AiConsentStatus>();
  const [failed, setFailed] = useState(false);
  const { busy, run } = useOneAtATime();
  const visit = useVisit();

  const load = useCallback(async () => {
    const isHere = visit();
    setFailed(false);
    try {
      setStatus(await rpc("aiConsent/status"));
    } catch (failure) {
      setFailed(true);
      const cancel: DialogButton = { text: t("Cancel"), style: "cancel" };
      const retry = { text: t("Retry"), onPress: () => void load() };
      if (isHere()) alertSharing(failure, [cancel, retry]);
    }
  }, [visit]);
  const hasBegun = useRef(false);
  useEffect(() => {
    if (!hasBegun.current) void load();
    hasBegun.current = true;
  }, [load]);

  const change = (request: () => Promise<AiConsentStatus | undefined>) =>
    run(async () => {
      const isHere = visit();
      try {
        const changed = await request();
        if (changed) setStatus(changed);
      } catch (failure) {
        if (isHere()) alertSharing(failure);
      }
    });
  const allow = (recipient: AiRecipient) =>
    change(async () => {
      if (!status) return undefined;
      const { scope, version, privacyUrl = AI_PRIVACY_URL } = status;
      const isHere = visit();
      if (!(await promptAiConsent(recipient, privacyUrl)) || !isHere()) return undefined;
      return rpc("aiConsent/allow", { scope, version, keys: [recipient.key] });
    });
  /** Null takes back everything. */
  const revoke = (key: string | null) => change(() => rpc("aiConsent/revoke", { key }));
  return { status, failed, load, busy, allow, revoke };
}

const alertSharing = (failure: unknown, buttons?: DialogButton[]) =>
  dialogs.alert(
    t("AI data sharing"),
    errorText(failure, t("Could not load permissions.")),
    buttons,
  );
