/** What two bots have written to each other. Nobody can write here but them. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useMemo } from "react";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { readableOn } from "@/shared/bots/personaColors";
import { displayName } from "@/shared/identity/displayName";
import type { PeerConversation } from "@/shared/thread/peerHistory";
import { centredTitleOptions, leadingItemOptions } from "@/ui/header/headerOptions";
import { HEADER_TITLE_MAX_FONT_SCALE } from "@/ui/header/threadHeader";
import { LoadFailure, LoadingIndicator, LoadState } from "@/ui/layout/LoadState";
import { goBack } from "@/ui/navigation/goBack";
import { SheetCloseButton } from "@/ui/sheets/SheetCloseButton";
import { blendedColor } from "@/ui/theme/colors";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { PeerBubble, type Speaker } from "./PeerBubble";
import { usePeerConversation } from "./usePeerConversation";

type Params = Partial<
  Record<`${"bot" | "peerBot"}${"Name" | "Color"}` | "botId" | "peerBotId", string>
>;

export function PeerChat() {
  const { t } = useI18n();
  const params = useLocalSearchParams<Params>();
  const { botId = "", botName, botColor, peerBotId = "", peerBotName, peerBotColor } = params;
  const { background, mutedForeground } = useMobileTokens();
  const history = usePeerConversation(botId, peerBotId);
  const { conversation } = history;
  const bot = { name: displayName(botName, t("Bot")), color: botColor };
  const peerName = conversation?.peerBotName ?? peerBotName;
  const peer = { name: displayName(peerName, t("Bot")), color: peerBotColor };
  usePeerHeader(bot, peer);

  return (
    <View style={[styles.page, { backgroundColor: background }]}>
      {conversation ? (
        <Conversation
          conversation={conversation}
          history={history}
          botId={botId}
          bot={bot}
          peer={peer}
        />
      ) : conversation === null ? (
        <Text style={[typeScale.secondary, styles.empty, { color: mutedForeground }]}>
          {t("No messages yet")}
        </Text>
      ) : (
        <LoadState
          error={history.hasFailed ? t("Could not load this chat.") : undefined}
          retry={t("Try again")}
          reload={history.reload}
        />
      )}
    </View>
  );
}

interface ConversationProps {
  conversation: PeerConversation;
  history: ReturnType<typeof usePeerConversation>;
  botId: string;
  bot: Speaker;
  peer: Speaker;
}

/** Stands at its end until somebody scrolls, reads on above it, and draws only what is in view. */
function Conversation({ conversation, history, botId, bot, peer }: ConversationProps) {
  const { bottom } = useSafeAreaInsets();
  const latestFirst = useMemo(() => [...conversation.messages].reverse(), [conversation]);
  return (
    <FlatList
      keyboardShouldPersistTaps="handled"
      inverted
      data={latestFirst}
      keyExtractor={(_, at) => String(at)}
      onEndReached={history.loadMore}
      ListFooterComponent={<Earlier history={history} />}
      contentContainerStyle={[styles.messages, { paddingTop: bottom + 16 }]}
      renderItem={({ item }) => (
        <PeerBubble message={item} botId={botId} speaker={item.direction === "sent" ? bot : peer} />
      )}
    />
  );
}

/** The row has one height while it loads: at every other one the list would ask for more again. */
function Earlier({ history }: Pick<ConversationProps, "history">) {
  const { t } = useI18n();
  if (!history.hasMore) return null;
  if (!history.moreFailed) return <LoadingIndicator />;
  return <LoadFailure message={t("Could not load earlier messages")} onRetry={history.loadMore} />;
}

function usePeerHeader(bot: Speaker, peer: Speaker) {
  const navigation = useNavigation();
  const { name: botName, color: botColor } = bot;
  const { name: peerName, color: peerColor } = peer;
  useLayoutEffect(() => {
    navigation.setOptions({
      ...centredTitleOptions,
      ...leadingItemOptions,
      headerBackVisible: false,
      headerLeft: () => <SheetCloseButton onPress={goBack} />,
      headerTitle: () => (
        <Names
          bot={{ name: botName, color: botColor }}
          peer={{ name: peerName, color: peerColor }}
        />
      ),
    });
  }, [navigation, botName, botColor, peerName, peerColor]);
}

function Names({ bot, peer }: { bot: Speaker; peer: Speaker }) {
  const { accent, background, foreground, mutedForeground } = useMobileTokens();
  const fill = blendedColor(accent, background);
  const name = (speaker: Speaker, other: Speaker) => (
    <Text
      numberOfLines={1}
      maxFontSizeMultiplier={HEADER_TITLE_MAX_FONT_SCALE}
      style={[
        styles.name,
        speaker.name.length <= other.name.length && styles.shorterName,
        { color: readableOn(fill, speaker.color || foreground) },
      ]}
    >
      {speaker.name}
    </Text>
  );
  return (
    <View style={[styles.names, { backgroundColor: fill }]}>
      {name(bot, peer)}
      <Text style={{ color: mutedForeground }}>⇄</Text>
      {name(peer, bot)}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  empty: { margin: "auto" },
  // The list is upside down, so that a short conversation begins at the top.
  messages: {
    flexGrow: 1,
    justifyContent: "flex-end",
    width: "100%",
    maxWidth: 720,
    alignSelf: "center",
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  names: {
    flexDirection: "row",
    alignItems: "center",
    maxWidth: 260,
    minHeight: 36,
    borderRadius: 18,
    paddingHorizontal: 14,
    gap: 8,
  },
  name: { ...typeScale.secondary, flexShrink: 1, fontWeight: fontWeight.semibold },
  // The longer one gives way first, but leaves itself half of the room.
  shorterName: { flexShrink: 0, maxWidth: 100 },
});
