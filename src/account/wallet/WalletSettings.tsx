/** The wallet from which bots pay. It is connected on its provider's own page, with a code. */
import { rpcQuery } from "@/client/cache/queryCache";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useReturnToApp } from "@/client/screen/useReturnToApp";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { confirm } from "@/ui/sheets/confirm";

const WALLET_POLL_MS = 3000;

type WalletStatus = ProcedureReply<"paymentWallet/status">;

export function WalletSettings() {
  const { t } = useI18n();
  const { provider, wallet, busy, act, ...loading } = useWallet();
  const row = (title: string, onPress: () => void, destructive = false) => (
    <SettingsRow
      tinted={!destructive}
      destructive={destructive}
      title={title}
      disabled={busy}
      dimmed={busy}
      onPress={onPress}
    />
  );
  if (!provider || !wallet) {
    return (
      <SettingsPage>
        <LoadState {...loading} />
      </SettingsPage>
    );
  }
  const { name } = provider;
  const disconnect = () => act(() => rpc("paymentWallet/disconnect"));
  return (
    <SettingsPage>
      <LoadState {...loading} />
      <SettingsGroup>
        {wallet.status === "disconnected" ? (
          row(t("Connect {name}", { name }), () => void act(() => rpc("paymentWallet/connect")))
        ) : (
          <SettingsRow
            title={name}
            value={wallet.status === "connecting" ? wallet.userCode : undefined}
          />
        )}
        {wallet.status === "connecting" && row(t("Open"), () => void act(async () => wallet))}
        {wallet.status === "connecting" && row(t("Cancel"), () => void disconnect())}
        {wallet.status === "connected" &&
          row(
            t("Disconnect"),
            () =>
              confirm(
                { title: t("Disconnect {name}?", { name }), action: t("Disconnect") },
                disconnect,
              ),
            true,
          )}
      </SettingsGroup>
    </SettingsPage>
  );
}

function useWallet() {
  const { t } = useI18n();
  const { busy, run } = useOneAtATime();
  const fallback = t("Could not load wallet");
  const account = useLoaded(rpcQuery("me"), fallback);
  const wallet = useLoaded(
    {
      ...rpcQuery("paymentWallet/status"),
      refetchInterval: (held) => held?.status === "connecting" && WALLET_POLL_MS,
    },
    fallback,
  );
  useReturnToApp(() => void wallet.reload());

  /** A wallet that waits for its user has a page to open. */
  const act = (change: () => Promise<WalletStatus>) =>
    run(async () => {
      try {
        const changed = await change();
        wallet.show(changed);
        if (changed.status === "connecting") await openWebPage(changed.verificationUrl);
      } catch (failure) {
        dialogs.alert(errorText(failure, t("Could not update wallet")));
      }
    });
  return {
    ...together({ account, wallet }),
    provider: account.data?.paymentWalletProvider,
    wallet: wallet.data,
    busy,
    act,
  };
}
