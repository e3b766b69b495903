/** The wallet from which bots pay. It is connected on its provider's own page, with a code. */
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { errorText } from "@/client/errors/errorText";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/useLoaded";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useReturnToApp } from "@/client/useReturnToApp";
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
  const { data, error, reload, busy, act } = useWallet();
  const { provider, wallet } = data ?? {};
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
    return <SettingsPage>{!data && <LoadState error={error} reload={reload} />}</SettingsPage>;
  }
  const { name } = provider;
  const disconnect = () => act(() => rpc("paymentWallet/disconnect"));
  return (
    <SettingsPage>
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
  const loaded = useLoaded(async () => {
    const [me, wallet] = await Promise.all([rpc("me"), rpc("paymentWallet/status")]);
    return { provider: me.paymentWalletProvider, wallet };
  }, t("Could not load wallet"));
  const { data, reload, show, save } = loaded;
  useReturnToApp(() => void reload());
  const isConnecting = data?.wallet.status === "connecting";
  useFocusEffect(
    useCallback(() => {
      if (!isConnecting) return;
      const timer = setInterval(() => void reload(), WALLET_POLL_MS);
      return () => clearInterval(timer);
    }, [isConnecting, reload]),
  );

  /** A wallet that waits for its user has a page to open. */
  const act = (change: () => Promise<WalletStatus>) =>
    run(async () => {
      if (!data) return;
      let { wallet } = data;
      try {
        // What was asked for before the change is dropped, also when it answers during it.
        await save(data, async () => {
          wallet = await change();
        });
        show((held) => ({ ...held, wallet }));
        if (wallet.status === "connecting") await openWebPage(wallet.verificationUrl);
      } catch (failure) {
        dialogs.alert(errorText(failure, t("Could not update wallet")));
      }
    });
  return { ...loaded, busy, act };
}
