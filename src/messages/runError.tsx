/** Explains a failed run: what happened, what helps, and what the provider itself has said. */
import { type ReactNode, useEffect, useReducer, useState } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { explainRunError } from "@/client/errors/runErrorText";
import { useModelSettingsVisible } from "@/client/server/hostedService";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { clipboard } from "@/platform/clipboard";
import type { RunError } from "@/shared/runs/runError";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { Chevron, NativeSymbol } from "@/ui/controls/NativeSymbol";
import { column } from "@/ui/layout/column";
import { NativeSheet, useNativeSheet } from "@/ui/sheets/NativeSheet";
import { SheetCloseButton } from "@/ui/sheets/SheetCloseButton";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { parseRunDiagnostic } from "./runDiagnostic";
import { runErrorWhatHappened } from "./runErrorAdvice";

/** Timers know no longer time. */
const LONGEST_TIMER_MS = 2_147_483_647;

/** The error as a person is told it. A limit that resets is judged again at that moment. */
export function useRunError(details: string | null | undefined, includeReset = true) {
  useI18n();
  useModelSettingsVisible();
  const [ticks, tick] = useReducer((count: number) => count + 1, 0);
  const error = details ? explainRunError(details, includeReset) : undefined;
  const resetAt = error?.resetAt;
  useEffect(() => {
    if (resetAt === undefined) return;
    const wait = Math.min(Math.max(0, resetAt - Date.now()), LONGEST_TIMER_MS);
    const timer = setTimeout(tick, wait);
    return () => clearTimeout(timer);
  }, [resetAt, ticks]);
  return error;
}

export interface RunErrorRecovery {
  label: string;
  press: () => void;
}

interface SheetProps {
  details: string | null | undefined;
  close: () => void;
  action?: RunErrorRecovery;
}

export function RunErrorSheet({ details, close, action }: SheetProps) {
  const error = useRunError(details, false);
  // Other details begin with the technical part closed.
  return error ? <OpenSheet key={details} error={error} close={close} action={action} /> : null;
}

function OpenSheet({ error, close, action }: Omit<SheetProps, "details"> & { error: RunError }) {
  const { locale, t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const textScale = useTextScale();
  const [isExpanded, setExpanded] = useState(false);
  const diagnostic = parseRunDiagnostic(error.details, dateLocaleForUi(locale));
  const rows = [
    [t("Status"), diagnostic.status],
    [t("Provider message"), diagnostic.message],
    [t("Limit"), diagnostic.limit],
    [t("Resets"), diagnostic.resets],
  ];
  return (
    <RunErrorSheetContainer close={close} expanded={isExpanded} label={error.summary}>
      <View style={styles.content}>
        <View style={styles.header}>
          <NativeSymbol
            android="warning-outline"
            size={20 * textScale}
            color={mobileTokens().warning}
          />
          <Text accessibilityRole="header" style={styles.summary}>
            {error.summary}
          </Text>
          <SheetCloseButton onPress={close} />
        </View>
        <Text style={styles.cause}>{runErrorWhatHappened(t, error)}</Text>
        {action && <RunErrorAction {...action} />}
        <RunErrorTextAction
          label={t("Technical details")}
          expanded={isExpanded}
          press={() => setExpanded(!isExpanded)}
        />
        {isExpanded && (
          <>
            {rows.map(
              ([name, value]) =>
                value && (
                  <View key={name}>
                    <Text style={styles.name}>{name}</Text>
                    <Text selectable style={styles.value}>
                      {value}
                    </Text>
                  </View>
                ),
            )}
            <RunErrorTextAction
              label={t("Copy")}
              press={() => void clipboard.writeText(error.details).catch(() => {})}
            />
          </>
        )}
      </View>
    </RunErrorSheetContainer>
  );
}

const LARGE_TEXT = 1.3;

export function RunErrorAction({ label, press }: RunErrorRecovery) {
  const textScale = useTextScale();
  return (
    <NativeActionButton
      label={label}
      onPress={press}
      variant="rectangular"
      fill={textScale > LARGE_TEXT}
    />
  );
}

export function RunErrorTextAction({
  label,
  press,
  expanded,
}: RunErrorRecovery & { expanded?: boolean }) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="button"
      aria-expanded={expanded}
      style={styles.textAction}
      onPress={press}
    >
      <Text style={styles.textActionLabel}>{label}</Text>
      {expanded !== undefined && <Chevron expanded={expanded} />}
    </Pressable>
  );
}

interface ContainerProps {
  children: ReactNode;
  close: () => void;
  expanded: boolean;
  label: string;
}

/** The system's own sheet where there is one, else the whole screen. */
export function RunErrorSheetContainer({ children, close, expanded, label }: ContainerProps) {
  const styles = useThemedStyles(createStyles);
  const insets = useSafeAreaInsets();
  const Sheet = useNativeSheet();
  if (Sheet === undefined) return null;
  if (Sheet === null) {
    return (
      <Modal animationType="slide" onRequestClose={close}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          accessibilityLabel={label}
          style={styles.page}
          contentContainerStyle={{ paddingTop: insets.top + 12, paddingBottom: insets.bottom }}
        >
          {children}
        </ScrollView>
      </Modal>
    );
  }
  return (
    <NativeSheet Sheet={Sheet} onClose={close} expanded={expanded} label={label}>
      {children}
    </NativeSheet>
  );
}

const createStyles = () => {
  const tokens = mobileTokens();
  return StyleSheet.create({
    page: { flex: 1, backgroundColor: tokens.background },
    content: { ...column, paddingHorizontal: 16, paddingBottom: 20, gap: 12 },
    header: { flexDirection: "row", alignItems: "center", gap: 10 },
    summary: {
      ...typeScale.body,
      flex: 1,
      color: tokens.foreground,
      fontWeight: fontWeight.semibold,
    },
    cause: { ...typeScale.secondary, color: tokens.mutedForeground },
    textAction: {
      flexDirection: "row",
      alignItems: "center",
      alignSelf: "flex-start",
      minHeight: 44,
      gap: 6,
    },
    textActionLabel: { ...typeScale.secondary, color: tokens.foreground },
    name: { ...typeScale.caption, color: tokens.mutedForeground },
    value: { ...typeScale.secondary, color: tokens.foreground },
  });
};
