/** The header that a chat has from the moment it opens, before it knows anything of itself. */
import { type Href, router } from "expo-router";
import { useRef, useSyncExternalStore } from "react";
import { type ColorValue, Pressable, type StyleProp, type TextStyle, View } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { useInboxBot, useInboxGroup } from "@/client/chats/inboxSnapshot";
import type { t as translate } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { displayName } from "@/shared/identity/displayName";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { type AvatarMember, BotAvatarStack } from "@/ui/bots/BotAvatarStack";
import {
  type ChatTitleBot,
  chatTitleOf,
  chatTitleRoute,
  subscribeChatTitles,
} from "@/ui/header/chatTitle";
import { GlassSurface } from "@/ui/header/GlassIconButton";
import {
  centredTitleOptions,
  floatingHeaderOptions,
  HeaderTextButton,
  leadingItemOptions,
} from "@/ui/header/headerOptions";
import {
  createThreadHeaderStyles,
  HEADER_TITLE_MAX_FONT_SCALE,
  HeaderButton,
  threadEdgeOptions,
  threadHeaderRight,
} from "@/ui/header/threadHeader";
import { setInboxHidden } from "@/ui/layout/splitPane";
import { type RouteParam, singleRouteParam } from "@/ui/navigation/threadSpace";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { androidRipple, useThemedStyles } from "@/ui/theme/useTheme";

export const CHAT_TITLE_FADE_MS = 180;
const FACE_SIZE = 24;
const THREE_FACES = 53;

interface ChatRoute {
  key: string;
  params?: object | undefined;
}
type ChatParams = Partial<Record<"botId" | "groupId" | "name" | "readOnly", string>>;

/** Links come from anywhere, and may name a parameter twice. */
function chatParams(params: object = {}): ChatParams {
  const given = params as Record<string, RouteParam>;
  const [botId, groupId, name, readOnly] = ["botId", "groupId", "name", "readOnly"].map((key) =>
    singleRouteParam(given[key]),
  );
  return { botId, groupId, name, readOnly };
}

interface SplitState {
  split: boolean;
  inboxHidden: boolean;
  foldActive: boolean;
}

export function chatRouteHeader(route: ChatRoute, t: typeof translate, split: SplitState) {
  const params = chatParams(route.params);
  const { groupId = "" } = params;
  const color = mobileTokens().foreground;
  return {
    ...centredTitleOptions,
    headerTitle: () => <ChatHeaderTitle routeKey={route.key} params={params} />,
    ...threadEdgeOptions(),
    ...threadHeaderRight({
      inGroup: groupId !== "",
      t,
      color,
      rowStyle: createThreadHeaderStyles().headerActions,
      onGroupSettings: () => router.push({ pathname: "/group-settings", params: { groupId } }),
      onBotActions: () => chatTitleOf(route.key)?.openBotActions(),
    }),
    ...threadHeaderLeft({ ...split, t, color }),
    // A word at the end needs more room than a title in the middle would leave it.
    ...(params.readOnly === "1" && {
      ...floatingHeaderOptions(),
      headerRight: () => <RestoreButton routeKey={route.key} />,
    }),
  };
}

function RestoreButton({ routeKey }: { routeKey: string }) {
  const { t } = useI18n();
  const chat = useChatTitle(routeKey);
  return (
    <HeaderTextButton
      side="trailing"
      label={t("Restore")}
      disabled={chat?.isRestoring}
      onPress={() => chat?.restore()}
    />
  );
}

const useChatTitle = (routeKey: string) =>
  useSyncExternalStore(subscribeChatTitles, () => chatTitleOf(routeKey));

/** Beside the inbox there is nothing to go back to, but the inbox can be hidden. */
export function threadHeaderLeft(options: SplitState & { t: typeof translate; color: ColorValue }) {
  const { split, inboxHidden, foldActive, t, color } = options;
  if (!split || foldActive) return { headerBackVisible: !split, headerLeft: undefined };
  return {
    ...leadingItemOptions,
    headerBackVisible: false,
    headerLeft: () => (
      <HeaderButton
        label={inboxHidden ? t("Show chats") : t("Hide chats")}
        android={inboxHidden ? "contract-outline" : "expand-outline"}
        color={color}
        onPress={() => setInboxHidden(!inboxHidden)}
      />
    ),
  };
}

export function ChatHeaderTitle({ routeKey, params }: { routeKey: string; params: ChatParams }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createThreadHeaderStyles);
  const { groupId, botId, readOnly } = params;
  const published = useChatTitle(routeKey);
  const inboxBot = useInboxBot(botId);
  const inboxGroup = useInboxGroup(groupId);
  const knownName = params.name || inboxBot?.name;
  const { bot, opens, members, ...title } = published ?? {
    bot: inboxBot,
    name: knownName,
    opens: chatTitleRoute({ groupId, botId, name: knownName, readOnly: readOnly === "1" }),
    members: undefined,
  };
  // A link names a group by its id alone.
  const name = title.name || inboxGroup?.name;
  const label = displayName(name, groupId ? t("Group") : t("Bot"));
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={opens ? (groupId ? t("Group settings") : t("Profile")) : label}
      // Nothing else says in which chat one is.
      aria-valuetext={opens ? label : undefined}
      disabled={opens === null}
      android_ripple={androidRipple()}
      style={styles.titleTouch}
      onPress={() => opens && router.push(opens as Href)}
    >
      <GlassSurface style={styles.titleCapsule} fallbackStyle={styles.titleCapsuleFill}>
        {groupId ? <GroupFaces members={members ?? inboxGroup?.members} /> : <BotFace bot={bot} />}
        <ChatTitleLabel label={label} placeholder={!name} style={styles.title} />
      </GlassSurface>
    </Pressable>
  );
}

// Faces that are known late find their room free, or the name would move.

function BotFace({ bot }: { bot: ChatTitleBot | undefined }) {
  if (!bot) return <View style={{ width: FACE_SIZE }} />;
  return (
    <BotAvatar
      color={bot.color}
      avatarSet={bot.avatarSet}
      identity={bot.id}
      size={FACE_SIZE}
      muted={bot.notifyOnFinish === false}
    />
  );
}

function GroupFaces({ members }: { members: readonly AvatarMember[] | undefined }) {
  if (!members) return <View style={{ width: THREE_FACES }} />;
  return <BotAvatarStack members={members} size={22} />;
}

interface LabelProps {
  label: string;
  placeholder: boolean;
  style: StyleProp<TextStyle>;
}

/** A name that arrives late fades in; one that was known from the start just stands there. */
export function ChatTitleLabel({ label, placeholder, style }: LabelProps) {
  const beganAsPlaceholder = useRef(placeholder).current;
  const fadesIn = !placeholder && beganAsPlaceholder;
  return (
    <Animated.Text
      key={placeholder ? "placeholder" : "name"}
      numberOfLines={1}
      maxFontSizeMultiplier={HEADER_TITLE_MAX_FONT_SCALE}
      entering={fadesIn ? FadeIn.duration(CHAT_TITLE_FADE_MS) : undefined}
      exiting={placeholder ? FadeOut.duration(CHAT_TITLE_FADE_MS) : undefined}
      style={style}
    >
      {label}
    </Animated.Text>
  );
}
