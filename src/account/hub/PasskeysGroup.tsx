/** The passkeys of the account, where server and device know any. */
import { passwordResetCapabilities } from "@/client/auth/signIn";
import { accountQuery, seldomChanged } from "@/client/cache/queryCache";
import { useAction } from "@/client/screen/useAction";
import { isAnswered, useLoaded } from "@/client/screen/useLoaded";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { dateText } from "@/shared/locale/dateText";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { PageError } from "@/ui/layout/PageMessages";
import { confirm } from "@/ui/sheets/confirm";
import { addPasskey, passkeysAvailable } from "../passkeys/ceremonies";
import { deletePasskey, listPasskeys, type Passkey } from "../passkeys/passkeyList";

export function PasskeysGroup() {
  const look = async () => passkeysAvailable(await passwordResetCapabilities());
  const { data: isOffered } = useLoaded({
    ...accountQuery("passkeys offered", look),
    ...seldomChanged,
  });
  return isOffered ? <Passkeys /> : null;
}

function Passkeys() {
  const { t } = useI18n();
  const list = useLoaded(accountQuery("auth/passkeys", listPasskeys), t("Could not continue"));
  const { busy, error, run } = useAction();
  if (!isAnswered(list)) return null;
  const passkeyAction = (step: () => Promise<unknown>) => void run(step, t("Could not continue"));
  return (
    <>
      <SettingsGroup label={t("Passkeys")} accessibilityLabel={t("Passkeys")}>
        {list.data?.map((passkey) => (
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
      <PageError onRetry={() => void list.reload()}>{list.error}</PageError>
      <PageError>{error}</PageError>
    </>
  );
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
  return dateText(new Date(time), dateLocaleForUi(), DAY);
}
