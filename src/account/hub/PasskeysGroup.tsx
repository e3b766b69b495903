/** The passkeys of the account, where server and device know any. */
import { useCallback, useEffect, useState } from "react";
import { passwordResetCapabilities } from "@/client/auth/signIn";
import { errorText } from "@/client/errors/errorText";
import { useAction } from "@/client/useAction";
import { useLastState } from "@/client/useLastShown";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { PageError } from "@/ui/layout/PageMessages";
import { confirm } from "@/ui/sheets/confirm";
import { addPasskey, passkeysAvailable } from "../passkeys/ceremonies";
import { deletePasskey, listPasskeys, type Passkey } from "../passkeys/passkeyList";

export function PasskeysGroup() {
  const { t } = useI18n();
  const { passkeys, listError, load } = usePasskeys();
  const { busy, error, run } = useAction();
  if (!passkeys) return null;
  const passkeyAction = (step: () => Promise<unknown>) =>
    void run(async () => {
      await step();
      await load();
    }, t("Could not continue"));
  return (
    <>
      <SettingsGroup label={t("Passkeys")} accessibilityLabel={t("Passkeys")}>
        {passkeys.map((passkey) => (
          <PasskeyRow
            key={passkey.id}
            passkey={passkey}
            dimmed={busy}
            onDelete={() => passkeyAction(() => deletePasskey(passkey.id))}
          />
        ))}
        <SettingsRow
          title={t("Add passkey")}
          disabled={busy}
          dimmed={busy}
          onPress={() => passkeyAction(addPasskey)}
        />
      </SettingsGroup>
      <PageError onRetry={() => void load()}>{listError}</PageError>
      <PageError>{error}</PageError>
    </>
  );
}

/** Unknown until it is clear that there can be any. */
function usePasskeys() {
  const [passkeys, setPasskeys] = useLastState<Passkey[]>("passkeys");
  const [listError, setListError] = useState<string>();
  const load = useCallback(async () => {
    setListError(undefined);
    try {
      setPasskeys(await listPasskeys());
    } catch (failure) {
      setPasskeys((known = []) => known);
      setListError(errorText(failure, t("Could not continue")));
    }
  }, [setPasskeys]);
  useEffect(() => {
    passwordResetCapabilities()
      .then(passkeysAvailable)
      .then((available) => (available ? load() : undefined))
      .catch(() => {});
  }, [load]);
  return { passkeys, listError, load };
}

interface RowProps {
  passkey: Passkey;
  dimmed: boolean;
  onDelete: () => void;
}

function PasskeyRow({ passkey, dimmed, onDelete }: RowProps) {
  const { t } = useI18n();
  const name = passkey.name ?? t("Passkey");
  const ask = () =>
    confirm({ title: t("Delete {name}?", { name }), action: t("Delete") }, onDelete);
  return (
    <SettingsMenuRow
      title={name}
      detail={dayText(passkey.createdAt)}
      dimmed={dimmed}
      actions={[{ id: "delete", title: t("Delete"), attributes: { destructive: true } }]}
      onAction={ask}
    />
  );
}

const DAY = { day: "numeric", month: "short", year: "numeric" } as const;

function dayText(createdAt: string): string | undefined {
  const time = Date.parse(createdAt);
  if (Number.isNaN(time)) return undefined;
  return new Intl.DateTimeFormat(dateLocaleForUi(), DAY).format(time);
}
