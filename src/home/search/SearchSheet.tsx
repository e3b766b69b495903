/** Finds chats, messages, files, links and routines in every space. */

import { router } from "expo-router";
import { memo, useCallback, useContext, useEffect, useMemo, useRef, useState } from "react";
import { FlatList, Pressable, StyleSheet, Text, type TextInput, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useKnownChats } from "@/client/chats/inboxSnapshot";
import { useRetained } from "@/client/screen/useRetained";
import { useI18n } from "@/i18n/useI18n";
import { keyboard } from "@/platform/keyboard";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { BotAvatarStack } from "@/ui/bots/BotAvatarStack";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { SearchField } from "@/ui/controls/SearchField";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { LeftOutIfBroken } from "@/ui/layout/LeftOutIfBroken";
import { LoadFailure } from "@/ui/layout/LoadState";
import { readableGutters } from "@/ui/layout/splitPane";
import { steadyRows } from "@/ui/layout/steadyRows";
import { InboxBesideContext, useSplitView } from "@/ui/layout/useSplitView";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { CallRoom } from "@/voice/BelowCall";
import { FALLBACK_COLOR } from "../inbox/homeStyles";
import { type SearchRow, searchRowPreview, searchSheetRows } from "./searchRows";
import { useOpenRow } from "./useOpenRow";
import { useSearch } from "./useSearch";

export function SearchSheet() {
  const { t, locale } = useI18n();
  const { background, foreground, mutedForeground } = useMobileTokens();
  const insets = useSafeAreaInsets();
  const gutters = useGutters();
  const [query, setQuery] = useState("");
  const spaces = useKnownChats();
  const { hits, loading, error, reload } = useSearch(query);
  const { open, leave, isIdle } = useOpenRow();
  const input = useFocusOnArrival(isIdle);
  // The texts in the rows follow the language.
  const rows = useRetained(
    useMemo(
      () => (locale ? searchSheetRows(spaces, query, hits) : []),
      [spaces, query, hits, locale],
    ),
  );
  const drawRow = useCallback(
    ({ item }: { item: SearchRow }) => (
      <LeftOutIfBroken>
        <Row row={item} open={open} />
      </LeftOutIfBroken>
    ),
    [open],
  );
  const close = () => {
    leave();
    if (router.canGoBack()) router.back();
    else router.replace("/");
  };
  return (
    <KeyboardAvoidingView
      behavior="padding"
      style={[styles.page, { backgroundColor: background, paddingTop: insets.top + 12 }]}
    >
      <View style={[styles.header, gutters]}>
        <GlassIconButton
          accessibilityLabel={t("Close")}
          android="close"
          size={44}
          iconSize={20}
          color={foreground}
          fallbackStyle={{ backgroundColor: native.groupedCell }}
          onPress={close}
        />
        <SearchField
          ref={input}
          autoFocus
          label={t("Search")}
          clearLabel={t("Clear")}
          maxLength={QUERY_MAX_LENGTH}
          value={query}
          onChange={setQuery}
        />
      </View>
      <CallRoom />
      <FlatList
        data={rows}
        keyExtractor={({ id }) => id}
        renderItem={drawRow}
        {...steadyRows}
        ListEmptyComponent={
          error ? null : (
            <Text
              accessibilityLiveRegion="polite"
              style={[typeScale.secondary, styles.empty, { color: mutedForeground }]}
            >
              {loading ? t("Searching…") : t("No results")}
            </Text>
          )
        }
        ListFooterComponent={
          error ? <LoadFailure message={error} onRetry={() => void reload()} /> : null
        }
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[gutters, { paddingBottom: insets.bottom + 24 }]}
      />
    </KeyboardAvoidingView>
  );
}

function useGutters() {
  const { contentWidth } = useSplitView();
  const { left, right } = useSafeAreaInsets();
  const beside = useContext(InboxBesideContext);
  const gutters = readableGutters(contentWidth, { left: beside ? 0 : left, right });
  return { paddingLeft: gutters.left, paddingRight: gutters.right };
}

/** The server refuses a longer text, which would look as if nothing had been found. */
const QUERY_MAX_LENGTH = 200;

/** By then the screen has slid in. A field that gets the focus earlier may be left without keys. */
const ARRIVED_MS = 350;

function useFocusOnArrival(mayFocus: () => boolean) {
  const input = useRef<TextInput>(null);
  useEffect(() => {
    const timer = setTimeout(() => mayFocus() && keyboard.openFor(input.current), ARRIVED_MS);
    return () => clearTimeout(timer);
  }, [mayFocus]);
  return input;
}

const ICONS: Record<SearchRow["kind"], SymbolProps["android"]> = {
  conversation: "chatbubbles-outline",
  message: "chatbubble-outline",
  file: "document-outline",
  link: "link-outline",
  routine: "time-outline",
};

interface RowProps {
  row: SearchRow;
  open: (row: SearchRow) => Promise<void>;
}

/** Each answer brings most of the rows again. */
const Row = memo(function Row({ row, open }: RowProps) {
  useI18n();
  const { title, label } = row;
  const preview = searchRowPreview(row);
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${title}, ${label}`}
      aria-valuetext={preview}
      onPress={() => void open(row)}
      android_ripple={androidRipple()}
      style={styles.row}
    >
      <Face row={row} />
      <View style={styles.texts}>
        <View style={styles.top}>
          <Text
            numberOfLines={1}
            style={[typeScale.cardTitle, styles.title, { color: foreground }]}
          >
            {title}
          </Text>
          <Text style={[typeScale.caption, { color: mutedForeground }]}>{label}</Text>
        </View>
        <Text numberOfLines={1} style={[typeScale.secondary, { color: mutedForeground }]}>
          {preview}
        </Text>
      </View>
    </Pressable>
  );
});

function Face({ row: { group, bot, kind } }: { row: SearchRow }) {
  const { muted, mutedForeground } = useMobileTokens();
  if (group) return <BotAvatarStack members={group.members} max={2} size={30} width={44} />;
  if (bot) {
    const { id, color, avatarSet } = bot;
    return (
      <BotAvatar color={color || FALLBACK_COLOR} avatarSet={avatarSet} identity={id} size={44} />
    );
  }
  return (
    <View style={[styles.disc, { backgroundColor: muted }]}>
      <NativeSymbol android={ICONS[kind]} size={20} color={mutedForeground} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { flexDirection: "row", alignItems: "center", gap: 10, marginHorizontal: 16 },
  empty: { textAlign: "center", paddingTop: 48 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 72,
    paddingHorizontal: 16,
    paddingVertical: 14,
  },
  texts: { flex: 1, gap: 2 },
  top: { flexDirection: "row", alignItems: "baseline", gap: 8 },
  title: { flex: 1 },
  disc: { width: 44, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
});
