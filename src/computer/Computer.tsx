/** A bot's computer: how it stands, what its screen shows, and a way to work there oneself. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { displayName } from "@/shared/identity/displayName";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useStackedSettings } from "@/ui/controls/textScaling";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ComputerFailure } from "./ComputerFailure";
import { ComputerModePicker } from "./ComputerModePicker";
import { ComputerPreview } from "./ComputerPreview";
import { ComputerReleaseActions } from "./ComputerReleaseActions";
import { ComputerWindow } from "./ComputerWindow";
import { computerLabel, controlLabel, hasControl, previewPlaceholder } from "./computerLabels";
import { ComputerKeyboardBar } from "./keyboard/ComputerKeyboardBar";
import { ComputerMaintenanceActions } from "./maintenance/ComputerMaintenanceActions";
import { ScreenWebView } from "./screen/ScreenWebView";
import { embeddableScreenUrl, nextLoadedScreenUrl } from "./screen/screenUrl";
import { type ReleaseReason, useComputerControl } from "./useComputerControl";
import { useComputerKeys } from "./useComputerKeys";
import { useComputerStatus } from "./useComputerStatus";
import { useScreenRecovery } from "./useScreenRecovery";

export function Computer() {
  const { botId = "", name } = useLocalSearchParams<{ botId?: string; name?: string }>();
  // Nothing of one bot's computer may show under another.
  return <BotComputer key={botId} botId={botId} name={name} />;
}

function BotComputer({ botId, name: given }: { botId: string; name: string | undefined }) {
  const { t } = useI18n();
  const name = displayName(given, t("Bot"));
  const now = useComputerStatus(botId);
  const { status, refresh, isRunning, isForeground } = now;
  const control = useComputerControl(now);
  const [isWindowOpen, setIsWindowOpen] = useState(false);
  const url = embeddableScreenUrl(now.screenUrl, currentApiBase());
  const screen = useScreenRecovery(now, url, isWindowOpen);
  const windowUrl = useWindowUrl(url, screen.version, isWindowOpen && isRunning && !screen.error);
  const isMine = hasControl(status, botId);
  const keys = useComputerKeys([isWindowOpen, isMine, screen.version, windowUrl].join(":"));
  const title = computerLabel(status?.mode, name);
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);

  const open = async (takesControl: boolean) => {
    const takes = takesControl && !isMine;
    const how = { takesControl: takes, showsProgress: takes || !isRunning, isForced: !isRunning };
    // What went wrong is on the screen by then.
    if (!(await control.boot(how).catch(() => false)) || !refresh.isActive()) return;
    screen.setError(undefined);
    setIsWindowOpen(true);
  };
  const releasing = useOneAtATime();
  const release = (reason?: ReleaseReason) =>
    releasing.run(async () => {
      if (!botId || !refresh.isActive()) return;
      const action = refresh.beginAction();
      try {
        await rpc("computer/release", { botId, reason });
        if (!action.isActive()) return;
        setIsWindowOpen(false);
        await action.refresh().catch(() => {});
      } catch {
        if (action.isActive()) screen.setError({ text: t("Could not continue"), canRetry: false });
      } finally {
        action.finish();
      }
    });

  const placeholder =
    screen.error?.text ?? previewPlaceholder(status?.state, control.isBooting, name, status?.mode);
  const retry = isRunning && screen.error?.canRetry && (
    <NativeActionButton label={t("Retry screen")} onPress={() => void screen.reload()} />
  );
  const releaseActions = (
    <ComputerReleaseActions
      takeoverRequested={status?.takeoverRequested ?? false}
      disabled={releasing.busy}
      onRelease={(reason) => void release(reason)}
    />
  );
  const takeControl = (onPress: () => void) => (
    <NativeActionButton
      label={t("Take control")}
      prominence="secondary"
      disabled={control.isBooting}
      onPress={onPress}
    />
  );
  return (
    <Page>
      <ComputerFailure control={control} isRunning={isRunning} />
      {retry}
      <ComputerPreview
        url={isForeground && isRunning && !screen.error ? url : null}
        screen={screen}
        placeholder={isWindowOpen ? t("Open in full window") : placeholder}
        isInWindow={isWindowOpen}
        isBooting={control.isBooting}
        onOpen={() => void open(false)}
      />
      <ComputerMaintenanceActions
        botId={botId}
        computer={status}
        onChanged={() => refresh.refresh()}
      >
        <ControlLine label={controlLabel(status, name, botId)}>
          {isMine ? releaseActions : takeControl(() => void open(true))}
        </ControlLine>
      </ComputerMaintenanceActions>
      <ComputerModePicker
        value={status?.mode}
        disabled={control.isSwitching || control.isBooting}
        onChange={(mode) => void control.switchMode(mode)}
      />
      {isWindowOpen && (
        <ComputerWindow
          title={title}
          hasControl={isMine}
          actions={
            isMine
              ? releaseActions
              : takeControl(() => void control.boot({ takesControl: true }).catch(() => {}))
          }
          onClose={() => setIsWindowOpen(false)}
        >
          {isForeground && windowUrl ? (
            <ScreenWebView
              key={screen.version}
              url={windowUrl}
              interactive={isMine}
              keyboardSession={keys.session}
              view={keys.view}
              onKeyboardMessage={keys.onMessage}
              {...screen.events}
            />
          ) : (
            <WindowPlaceholder text={placeholder}>{retry}</WindowPlaceholder>
          )}
          {isMine && <ComputerKeyboardBar active={!releasing.busy} onCommand={keys.onCommand} />}
        </ComputerWindow>
      )}
    </Page>
  );
}

/** The address that the window keeps open, until its web view is made anew. */
function useWindowUrl(url: string | null, version: number, shouldLoad: boolean): string | null {
  const loaded = useRef<{ version: number; url: string | null }>({ version, url: null });
  const before = loaded.current.version === version ? loaded.current.url : null;
  loaded.current = { version, url: nextLoadedScreenUrl(before, url, shouldLoad) };
  return loaded.current.url;
}

function Page({ children }: { children: ReactNode }) {
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView
      style={[{ backgroundColor: background }, useSideInsets()]}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
    >
      {children}
    </ScrollView>
  );
}

/** Who has the computer, and what can be done about it. */
function ControlLine({ label, children }: { label: string; children: ReactNode }) {
  const { mutedForeground } = useMobileTokens();
  const isStacked = useStackedSettings();
  return (
    <View style={isStacked ? styles.stacked : styles.line}>
      <Text style={[typeScale.secondary, styles.label, { color: mutedForeground }]}>{label}</Text>
      {children}
    </View>
  );
}

function WindowPlaceholder({ text, children }: { text: string; children: ReactNode }) {
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.placeholder}>
      <Text style={[typeScale.secondary, styles.centred, { color: mutedForeground }]}>{text}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { width: "100%", maxWidth: 760, alignSelf: "center", padding: 24, gap: 16 },
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  stacked: { alignItems: "flex-start", gap: 12 },
  label: { flexGrow: 1 },
  placeholder: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  centred: { textAlign: "center" },
});
