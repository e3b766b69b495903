/** Points the app at another server, once that has answered. */
import { router, useNavigation } from "expo-router";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { currentApiBase } from "@/client/server/apiBase";
import type { AddressResult } from "@/client/server/serverAddress";
import {
  defaultApiBase,
  normalizeApiBase,
  plainAddressAtHome,
  usesCustomApiBase,
} from "@/client/server/serverAddress";
import { serverHeaders } from "@/client/server/serverHeaders";
import { probeApiBase, resetApiBase, saveApiBase } from "@/client/server/serverSwitch";
import { serverHeadersFromRows } from "@/contract/base/customHeaders";
import { useI18n } from "@/i18n/useI18n";
import { http } from "@/platform/http";
import { ErrorText } from "@/ui/controls/ErrorText";
import { type HeaderRow, HeaderRowsEditor } from "@/ui/controls/HeaderRowsEditor";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { cancelHeaderOptions, trailingHeaderOptions } from "@/ui/header/headerOptions";
import { SettingsPage } from "@/ui/layout/SettingsPage";

export function ServerScreen() {
  const { t } = useI18n();
  const navigation = useNavigation();
  const server = currentApiBase();
  const [address, setAddress] = useState(server);
  const { rows, setRows } = useHeaderRows(address, server);
  /** The same address without encryption, which servers at home often lack. */
  const [plainAddress, offerPlainAddress] = useState<string>();
  const { busy, error, clearError, change, close, isOpen } = useServerChange();

  const type = (text: string) => {
    setAddress(text);
    offerPlainAddress(undefined);
    clearError();
  };
  const save = (typed = address) =>
    change(async () => {
      offerPlainAddress(undefined);
      const headers = serverHeadersFromRows(rows);
      const probed = await probeApiBase(typed, http.fetch, headers);
      // Where the screen was left meanwhile, the server stays as it was.
      if (probed.ok && isOpen()) return saveApiBase(probed.url, headers);
      if (!probed.ok) offerPlainAddress(plainAddressAtHome(typed));
      return probed;
    });
  useLayoutEffect(() => {
    navigation.setOptions({
      title: t("Server"),
      ...cancelHeaderOptions(t("Cancel"), close),
      ...trailingHeaderOptions(busy ? t("Checking…") : t("Save"), () => void save(), busy),
    });
  });
  const offersDefault = usesCustomApiBase(server) || address.trim() !== server;
  return (
    <SettingsPage>
      <SettingsGroup>
        <SettingsInputRow
          accessibilityLabel={t("Server")}
          placeholder={defaultApiBase()}
          value={address}
          editable={!busy}
          onChangeText={type}
          onSubmitEditing={() => void save()}
          keyboardType="url"
          returnKeyType="go"
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
        />
      </SettingsGroup>
      <HeaderRowsEditor
        rows={rows}
        disabled={busy}
        onChange={(next) => {
          setRows(next);
          clearError();
        }}
      />
      {offersDefault && (
        <NativeActionButton
          label={t("Use default server")}
          prominence="plain"
          disabled={busy}
          onPress={() => void change(resetApiBase)}
          style={styles.action}
        />
      )}
      <ErrorText align="center">{error}</ErrorText>
      {plainAddress && (
        <NativeActionButton
          label={t("Try {address}", { address: plainAddress })}
          prominence="secondary"
          disabled={busy}
          onPress={() => {
            type(plainAddress);
            void save(plainAddress);
          }}
          style={styles.action}
        />
      )}
    </SettingsPage>
  );
}

/** What was saved for one server is for no other: another address has rows of its own. */
function useHeaderRows(address: string, server: string) {
  const [saved, setSaved] = useState<HeaderRow[]>(() =>
    Object.entries(serverHeaders(server)).map(([name, value]) => ({ name, value })),
  );
  const [hasSaved] = useState(saved.length > 0);
  const [rows, setRows] = useState<HeaderRow[]>([]);
  const typed = normalizeApiBase(address);
  const isSavedServer = hasSaved && typed.ok && typed.url === server;
  return isSavedServer ? { rows: saved, setRows: setSaved } : { rows, setRows };
}

/** One change at a time, which closes the screen or says there what went wrong. */
function useServerChange() {
  const { t } = useI18n();
  const screen = useRef({ isOpen: true, isChanging: false }).current;
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  useEffect(() => {
    screen.isOpen = true;
    return () => {
      screen.isOpen = false;
    };
  }, [screen]);

  const close = () => {
    if (!screen.isOpen) return;
    screen.isOpen = false;
    if (router.canGoBack()) router.back();
    else router.replace("/sign-in");
  };
  const change = async (request: () => Promise<AddressResult>) => {
    if (screen.isChanging) return;
    screen.isChanging = true;
    setBusy(true);
    setError(undefined);
    try {
      const result = await request();
      if (!screen.isOpen) return;
      if (result.ok) close();
      // One of the errors comes in English.
      else setError(t(result.error));
    } catch (failure) {
      setError(errorText(failure));
    } finally {
      screen.isChanging = false;
      setBusy(false);
    }
  };
  const clearError = () => setError(undefined);
  return { busy, error, clearError, change, close, isOpen: () => screen.isOpen };
}

const styles = StyleSheet.create({ action: { alignSelf: "center", paddingHorizontal: 16 } });
