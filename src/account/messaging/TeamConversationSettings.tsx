/** How a bot behaves in one room of another chat app: what it hears, and whom it answers. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { StyleSheet, Text, TextInput, View } from "react-native";
import { rpcQuery } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useVisit } from "@/client/screen/useVisit";
import { TEAM_CHAT_RULES_MAX_LENGTH } from "@/contract/bots/groupValues";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import {
  AUTOMATED_SENDER_MODES,
  type AutomatedSender,
  ambientValue,
  DEFAULT_ROLLUP_HOURS,
  listenMode,
  roomAutomatedSenders,
  type SenderMode,
  type SenderPolicies,
  senderPolicy,
  withSenderMode,
  withTypedHours,
} from "@/shared/messaging/senderPolicy";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { native } from "@/ui/theme/useTheme";

type Room = ProcedureReply<"spaces/list">["current"]["externalConversations"][number];
type Bot = ProcedureReply<"bots/list">[number];

export function TeamConversationSettings() {
  const { t } = useI18n();
  const { conversationId } = useLocalSearchParams<{ conversationId?: string }>();
  const spaces = useLoaded(rpcQuery("spaces/list"));
  const bots = useLoaded(rpcQuery("bots/list"));
  const rooms = spaces.data?.current.externalConversations;
  const room = rooms?.find(({ id }) => id === conversationId);
  const bot = bots.data?.find(({ id }) => id === room?.botId);
  // What is saved replaces all, so it must not begin with something old.
  const isFresh = (spaces.isFresh && bots.isFresh) || undefined;
  const navigation = useNavigation();
  const title = room?.displayName || t("External conversation");
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  return (
    <SettingsPage>
      <LoadState {...together({ spaces, bots })} data={isFresh} />
      {isFresh && room && bot && <RoomForm key={room.id} room={room} bot={bot} />}
    </SettingsPage>
  );
}

function RoomForm({ room, bot }: { room: Room; bot: Bot }) {
  const { t } = useI18n();
  const [before] = useState(room);
  const [mode, setMode] = useState(listenMode(room.teamChatAmbientEnabled));
  /** Null follows the bot. An empty text doesn't. */
  const [guidance, setGuidance] = useState(room.teamChatRules);
  const [policies, setPolicies] = useState(room.automatedSenderPolicies);
  const [typedHours, setTypedHours] = useState<ReadonlyMap<string, string>>(new Map());
  const { busy, error, run } = useAction();
  const visit = useVisit();
  const senders = roomAutomatedSenders(policies, room.automatedSenders);
  const hears = ambientValue(mode) ?? bot.teamChatAmbientEnabled;
  const names = { bot: bot.name };
  const leave = useLeaveQuestion(
    mode !== listenMode(before.teamChatAmbientEnabled) ||
      guidance !== before.teamChatRules ||
      policies !== before.automatedSenderPolicies ||
      typedHours.size > 0,
  );

  const save = async () => {
    const isHere = visit();
    await rpc("externalConversations/updatePolicy", {
      externalConversationId: room.id,
      teamChatAmbientEnabled: ambientValue(mode),
      teamChatRules: guidance,
      automatedSenderPolicies: withTypedHours(policies, senders, typedHours),
    });
    if (isHere()) leave();
  };
  return (
    <>
      <SettingsGroup
        label={t("Listening")}
        footer={hears ? undefined : t("{bot} will still respond to direct mentions.", names)}
      >
        <View style={styles.inset}>
          <NativeSegmentedControl
            accessibilityLabel={t("Listening")}
            value={mode}
            options={[
              { value: "inherit", label: t("{bot} default", names) },
              { value: "listen", label: t("Listen") },
              { value: "mentions", label: t("Mentions only") },
            ]}
            onChange={setMode}
          />
        </View>
      </SettingsGroup>
      <Guidance bot={bot} override={guidance} onChange={setGuidance} />
      <SettingsGroup
        label={t("Automated senders")}
        footer={
          senders.length === 0
            ? t("Automated senders will appear after they post here.")
            : undefined
        }
      >
        {senders.flatMap((sender) =>
          senderRows({
            sender,
            policies,
            typed: typedHours.get(sender.id),
            onMode: (next) => setPolicies((held) => withSenderMode(held, sender, next)),
            onHours: (text) => setTypedHours((held) => new Map(held).set(sender.id, text)),
          }),
        )}
      </SettingsGroup>
      <NativeActionButton
        label={busy ? t("Saving…") : t("Save")}
        disabled={busy}
        onPress={() => void run(save, t("Could not save"))}
      />
      <ErrorText>{error}</ErrorText>
    </>
  );
}

interface GuidanceProps {
  bot: Bot;
  override: string | null;
  onChange: (text: string | null) => void;
}

function Guidance({ bot, override, onChange }: GuidanceProps) {
  const { t } = useI18n();
  return (
    <View style={styles.guidance}>
      <View style={styles.guidanceHead}>
        <Text style={[styles.caption, { color: native.secondaryLabel }]}>{t("Room guidance")}</Text>
        {override === null ? (
          <Text style={[styles.caption, { color: native.tertiaryLabel }]}>
            {t("{bot} default", { bot: bot.name })}
          </Text>
        ) : (
          <NativeActionButton
            label={t("Use default guidance")}
            prominence="quiet"
            size="compact"
            fill={false}
            style={styles.besideLabel}
            onPress={() => onChange(null)}
          />
        )}
      </View>
      <TextInput
        multiline
        accessibilityLabel={t("Room guidance")}
        placeholder={t("Engage when... Ignore...")}
        placeholderTextColor={native.tertiaryLabel}
        maxLength={TEAM_CHAT_RULES_MAX_LENGTH}
        textAlignVertical="top"
        value={override ?? bot.teamChatRules}
        onChangeText={onChange}
        style={[styles.field, { color: native.label, backgroundColor: native.groupedCell }]}
      />
    </View>
  );
}

interface SenderProps {
  sender: AutomatedSender;
  policies: SenderPolicies;
  typed: string | undefined;
  onMode: (mode: SenderMode) => void;
  onHours: (text: string) => void;
}

/** Given as rows of their own, so that lines stand between all of them. */
const senderRows = (props: SenderProps) => {
  const { sender, policies } = props;
  const isGrouped = senderPolicy(policies, sender).mode === "rollup";
  return [
    <SenderModeRow key={sender.id} {...props} />,
    isGrouped && <RollupRow key={`${sender.id} hours`} {...props} />,
  ];
};

function SenderModeRow({ sender, policies, onMode }: SenderProps) {
  const { t } = useI18n();
  const labels: Record<SenderMode, string> = {
    ignore: t("Ignore"),
    rollup: t("Group updates"),
    action: t("Always act"),
    user: t("Treat like a person"),
  };
  const { mode } = senderPolicy(policies, sender);
  return (
    <SettingsMenuRow
      title={sender.name}
      value={labels[mode]}
      accessibilityLabel={sender.name}
      accessibilityValue={{ text: labels[mode] }}
      actions={AUTOMATED_SENDER_MODES.map((id) => ({
        id,
        title: labels[id],
        state: id === mode ? "on" : "off",
      }))}
      onAction={(id) => onMode(id as SenderMode)}
    />
  );
}

function RollupRow({ sender, policies, typed, onHours }: SenderProps) {
  const { t } = useI18n();
  const { rollupHours = DEFAULT_ROLLUP_HOURS } = senderPolicy(policies, sender);
  return (
    <SettingsRow
      title={t("Every")}
      trailing={
        <View style={styles.hours}>
          <TextInput
            accessibilityLabel={t("{sender} rollup hours", { sender: sender.name })}
            keyboardType="number-pad"
            value={typed ?? String(rollupHours)}
            onChangeText={onHours}
            style={[styles.hoursField, { color: native.label }]}
          />
          <Text style={[styles.hoursText, { color: native.secondaryLabel }]}>{t("hours")}</Text>
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  inset: { padding: 12 },
  guidance: { gap: 4 },
  guidanceHead: {
    minHeight: 32,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 16,
  },
  besideLabel: { alignSelf: "center" },
  caption: { fontSize: 13 },
  field: { minHeight: 140, borderRadius: 16, padding: 16, fontSize: 16, lineHeight: 22 },
  hours: { flexDirection: "row", alignItems: "center", gap: 6 },
  hoursField: { minWidth: 48, minHeight: 44, textAlign: "right", fontSize: 17 },
  hoursText: { fontSize: 17 },
});
