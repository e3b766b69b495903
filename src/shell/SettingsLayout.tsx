/** The settings: a stack of their own, whose first screen closes all of them. */
import { Stack, useNavigation } from "expo-router";
import { HeaderBackButton } from "expo-router/react-navigation";
import { type ComponentProps, useEffect, useMemo } from "react";
import type { ColorValue } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { glassHeaderOptions, usePageOptions } from "@/ui/header/headerOptions";
import {
  registerSettingsSheet,
  type SettingsScreen,
  settingsSheetCloser,
} from "@/ui/navigation/settingsSheet";
import { type RouteParam, singleRouteParam } from "@/ui/navigation/threadSpace";
import { native } from "@/ui/theme/useTheme";
import { BelowCall } from "@/voice/BelowCall";
import { ScreenErrorBoundary } from "./ScreenErrorBoundary";

type ScreenOptions = ComponentProps<typeof Stack.Screen>["options"];
type Translate = ReturnType<typeof useI18n>["t"];

export function SettingsLayout() {
  const { t } = useI18n();
  const pageOptions = usePageOptions();
  const navigation = useNavigation();
  const close = useMemo(
    () => settingsSheetCloser(navigation as Parameters<typeof settingsSheetCloser>[0]),
    [navigation],
  );
  useEffect(() => registerSettingsSheet(close), [close]);
  return (
    <Stack
      screenLayout={({ children }) => (
        <ScreenErrorBoundary>
          <BelowCall>{children}</BelowCall>
        </ScreenErrorBoundary>
      )}
      screenOptions={({ route, navigation: own }) => {
        const isFirst = own.getState()?.routes[0]?.key === route.key;
        return {
          ...pageOptions,
          headerBackButtonMenuEnabled: false,
          ...(isFirst && {
            headerBackVisible: false,
            headerLeft: ({ tintColor }: { tintColor?: ColorValue }) => (
              <HeaderBackButton
                displayMode="minimal"
                tintColor={tintColor}
                accessibilityLabel={t("Back")}
                onPress={settingsSheetCloser(own)}
              />
            ),
          }),
        };
      }}
    >
      {Object.entries(settingsScreens(t)).map(([name, options]) => (
        <Stack.Screen key={name} name={name} options={options} />
      ))}
    </Stack>
  );
}

type NameParam = { name?: RouteParam } | undefined;

const named =
  (fallback: string, more: object = {}): ScreenOptions =>
  ({ route }) => ({
    ...glassHeaderOptions(singleRouteParam((route.params as NameParam)?.name) ?? fallback),
    ...more,
  });

function settingsScreens(t: Translate): Record<SettingsScreen, ScreenOptions> {
  const grouped = { contentStyle: { backgroundColor: native.groupedPage } };
  return {
    account: { ...glassHeaderOptions(t("Account")), ...grouped },
    "ai-data-sharing": glassHeaderOptions(t("AI data sharing")),
    "archived-bots": { title: t("Archived") },
    "change-password": { title: t("Change password") },
    "legal-notices": glassHeaderOptions(t("Legal notices")),
    "signup-survey": glassHeaderOptions(t("Welcome to Tuvi")),
    language: glassHeaderOptions(t("Language")),
    "model-picker": glassHeaderOptions(t("Model")),
    "model-connection": glassHeaderOptions(t("Model")),
    support: glassHeaderOptions(t("Help")),
    feedback: glassHeaderOptions(t("Send feedback")),
    about: glassHeaderOptions(t("About")),
    sessions: glassHeaderOptions(t("Sessions")),
    "support-ticket": glassHeaderOptions(t("Help")),
    models: glassHeaderOptions(t("Models")),
    voice: glassHeaderOptions(t("Voice")),
    wallet: glassHeaderOptions(t("Wallet")),
    // Kids mode speaks Portuguese in every language of the app.
    kids: glassHeaderOptions("Crianças"),
    "kids-add": glassHeaderOptions("Nova criança"),
    "kids-profile": glassHeaderOptions(""),
    "kids-pin": glassHeaderOptions("Digite o PIN da família"),
    approvals: { ...glassHeaderOptions(t("Rules")), ...grouped },
    vault: { ...glassHeaderOptions(t("Vault")), ...grouped },
    secret: { ...glassHeaderOptions(""), ...grouped },
    space: named(t("Space"), grouped),
    messaging: glassHeaderOptions(t("Messaging")),
    "team-conversation": {},
    integrations: glassHeaderOptions(t("Integrations")),
    skills: glassHeaderOptions(t("Skills")),
    skill: glassHeaderOptions(""),
    plugin: glassHeaderOptions(""),
    "integration-setup": glassHeaderOptions(t("Server integrations")),
  };
}
