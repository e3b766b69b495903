/** The frame around every screen: what the app waits for at its start, and what it listens to. */
import { router, Stack, ThemeProvider, usePathname, useUnstableGlobalHref } from "expo-router";
import { StatusBar } from "expo-status-bar";
import { type ComponentProps, useEffect, useMemo, useSyncExternalStore } from "react";
import { BackHandler, StyleSheet, View } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { KeyboardProvider } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isSignedOutByServer, replaceWithSignIn } from "@/account/signIn/signInRoute";
import { watchEndedSessions } from "@/client/auth/endedSessions";
import { finishLateAccountLink, lateAccountLink } from "@/client/auth/lateSignIn";
import { tellFailure } from "@/client/errors/alertFailure";
import { setMobileMonitoringScreen } from "@/client/monitoring/monitoringClient";
import { configureRoutes } from "@/client/openRoute";
import { startUnsentSends } from "@/client/outbox/unsentSends";
import {
  getCachedRemoteImagesEnabled,
  subscribeRemoteImages,
} from "@/client/preferences/appPreferences";
import { rpc } from "@/client/rpc/rpc";
import { subscribeSessionRejected } from "@/client/rpc/unauthorized";
import { useStore } from "@/client/screen/useStore";
import {
  isChildSessionActive,
  onChildSessionChange,
  setChildSessionActive,
} from "@/client/session/childSession";
import { openFamilyLock } from "@/client/session/familyLock";
import { loadSessionToken } from "@/client/session/sessionToken";
import { ComputerUpdateProgress } from "@/computer/ComputerUpdateProgress";
import { useI18n } from "@/i18n/useI18n";
import { currentChildMode } from "@/kids/childMode";
import { MessageMenuHost } from "@/messages/row/MessageMenuHost";
import { analyticsScreen } from "@/shared/analytics/analyticsScreen";
import { usePageOptions } from "@/ui/header/headerOptions";
import { InboxBesideContext, useSplitView } from "@/ui/layout/useSplitView";
import { OwnSpace } from "@/ui/navigation/OwnSpace";
import { MessageActionSheetHost } from "@/ui/sheets/MessageActionSheetHost";
import { native, useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { BelowCall } from "@/voice/BelowCall";
import { CallCard } from "@/voice/CallCard";
import { currentCall } from "@/voice/call/callStore";
import { stopVoicePlayback } from "@/voice/speech/playback";
import { VoicePlayerBar } from "@/voice/VoicePlayerBar";
import { AppErrorBoundary } from "./AppErrorBoundary";
import { ChatContentProviders } from "./ChatContentProviders";
import { watchForegroundUpdates } from "./clientUpdates";
import { noteScreens } from "./earlyLinks";
import { useNotificationResponses } from "./notificationTaps";
import { noteWhereUserIs } from "./restart";
import { OF_A_SPACE, rootScreens } from "./rootStack";
import { ScreenErrorBoundary } from "./ScreenErrorBoundary";
import { SheetFrame } from "./SheetFrame";
import { SplitFrame } from "./SplitFrame";
import { prepareApp, useStartUp } from "./startUp";
import { watchTimeZone } from "./timeZoneChanges";

/** A link may open any screen, and home still lies beneath it. */
export const unstable_settings = { anchor: "index" };

prepareApp();

export function Layout() {
  return (
    <AppErrorBoundary>
      <LayoutContent />
    </AppErrorBoundary>
  );
}

function LayoutContent() {
  const ready = useStartUp();
  useNotificationResponses(ready);
  useAppListeners(ready);
  useEffect(() => watchForegroundUpdates(), []);
  useEffect(() => watchTimeZone(), []);
  useMobileTokens();
  return (
    <GestureHandlerRootView style={styles.fill}>
      <KeyboardProvider>
        {ready ? <Screens /> : <View style={[styles.fill, { backgroundColor: native.page }]} />}
        <PlaceNote />
        <ScreenReports ready={ready} />
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}

/** Draws nothing, so that no other part has to be drawn when the user moves on. */
function PlaceNote() {
  const href = useUnstableGlobalHref();
  useEffect(() => noteWhereUserIs(href), [href]);
  return null;
}

/** Tells which kind of screen is looked at. What it shows, and what a child does, is nobody's business. */
function ScreenReports({ ready }: { ready: boolean }) {
  const path = usePathname();
  const screen = useIsChild() ? undefined : analyticsScreen(path);
  useEffect(() => setMobileMonitoringScreen(screen), [screen]);
  useEffect(() => {
    if (!ready || !screen) return;
    let isCurrent = true;
    const report = async () => {
      const input = { screen, surface: "android" as const };
      const token = await loadSessionToken();
      if (token && isCurrent) await rpc("analytics/screen", input, { skipSpaceAuthRecovery: true });
    };
    report().catch(() => {});
    return () => {
      isCurrent = false;
    };
  }, [ready, screen]);
  return null;
}

function Screens() {
  const appearance = useResolvedAppearance();
  // What lies over all screens is the parent's.
  const isChild = useIsChild();
  const { bottom } = useSafeAreaInsets();
  const loadRemoteImages = useSyncExternalStore(
    subscribeRemoteImages,
    getCachedRemoteImagesEnabled,
  );
  return (
    <ChatContentProviders loadRemoteImages={loadRemoteImages}>
      <ThemeProvider value={useNavigationTheme()}>
        <StatusBar style={appearance === "light" ? "dark" : "light"} />
        <View style={[styles.fill, { backgroundColor: native.page }]}>
          <SplitFrame>
            <RootStack />
          </SplitFrame>
          {!isChild && <VoicePlayerBar style={{ marginTop: 8, marginBottom: bottom + 8 }} />}
        </View>
        {!isChild && (
          <>
            <ComputerUpdateProgress />
            <MessageMenuHost />
            <MessageActionSheetHost />
            <CallCard />
          </>
        )}
      </ThemeProvider>
    </ChatContentProviders>
  );
}

const CHILD = "kids-child";

/** A child has one screen and no way to another. The router leads there and back by itself. */
function RootStack() {
  const { t } = useI18n();
  const isChild = useIsChild();
  const pageOptions = usePageOptions();
  const split = useSplitView();
  useEffect(noteScreens, []);
  const screens = rootScreens(t, split).map(([name, options]) => (
    <Stack.Screen
      key={name}
      name={name}
      options={options as ComponentProps<typeof Stack.Screen>["options"]}
    />
  ));
  return (
    <Stack
      screenOptions={pageOptions}
      screenLayout={({ children, options, route }) => {
        const { presentation = "card", headerShown = true } = options;
        const inSpace = OF_A_SPACE.has(route.name) ? <OwnSpace>{children}</OwnSpace> : children;
        const content = headerShown ? <BelowCall>{inSpace}</BelowCall> : inSpace;
        const screen = <ScreenErrorBoundary>{content}</ScreenErrorBoundary>;
        if (presentation === "card") return screen;
        const isSheet = presentation === "formSheet";
        return (
          // Such a screen lies over the whole window, and not beside the inbox.
          <InboxBesideContext value={false}>
            {isSheet ? <SheetFrame options={options}>{screen}</SheetFrame> : screen}
          </InboxBesideContext>
        );
      }}
    >
      <Stack.Protected guard={!isChild}>
        {screens.filter(({ key }) => key !== CHILD)}
      </Stack.Protected>
      <Stack.Protected guard={isChild}>
        {screens.filter(({ key }) => key === CHILD)}
      </Stack.Protected>
    </Stack>
  );
}

const font = (fontWeight: "400" | "500" | "600" | "700") => ({
  fontFamily: "sans-serif",
  fontWeight,
});
const HEADER_FONTS = {
  regular: font("400"),
  medium: font("500"),
  bold: font("600"),
  heavy: font("700"),
};

function useNavigationTheme() {
  const isDark = useResolvedAppearance() === "dark";
  const { background, foreground, border, primary } = useMobileTokens();
  return useMemo(
    () => ({
      dark: isDark,
      fonts: HEADER_FONTS,
      colors: {
        background,
        card: background,
        text: foreground,
        border,
        primary,
        notification: foreground,
      },
    }),
    [isDark, background, foreground, border, primary],
  );
}

const useIsChild = () => useSyncExternalStore(onChildSessionChange, isChildSessionActive);

/** A child stays where it is: it has a session of its own, and the parent signs in afterwards. */
function leaveForSignIn() {
  isSignedOutByServer.set(true);
  // Without an account there is nothing to guard.
  if (isChildSessionActive()) openFamilyLock(false);
  if (currentChildMode()) return;
  setChildSessionActive(false);
  replaceWithSignIn();
}

function useAppListeners(ready: boolean) {
  useEffect(() => {
    if (!ready) return;
    configureRoutes((path) => router.push(path as never));
    return subscribeSessionRejected(leaveForSignIn);
  }, [ready]);

  useEffect(() => {
    if (!ready) return;
    return watchEndedSessions();
  }, [ready]);
  const lateLink = useStore(lateAccountLink);
  useEffect(() => {
    if (ready && lateLink) finishLateAccountLink().catch(tellFailure);
  }, [ready, lateLink]);

  const isChild = useIsChild();
  // The parent's messages wait, and so does everything that they would say on the screen.
  useEffect(() => (ready && !isChild ? startUnsentSends() : undefined), [ready, isChild]);
  useEffect(() => {
    if (!isChild) return;
    currentCall()?.controls.end();
    stopVoicePlayback();
    if (!currentChildMode()) return;
    // The way back would lead to the parent's chats, past the family PIN.
    const subscription = BackHandler.addEventListener("hardwareBackPress", () => true);
    return () => subscription.remove();
  }, [isChild]);
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
