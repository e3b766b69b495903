/** What a bot is working on, and what it remembers. Each card shows only while it has something. */
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { together } from "@/client/screen/useLoaded";
import { isEmptyBotMemory } from "@/contract/bots/memoryIndex";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsLabel, SettingsRow } from "@/ui/controls/SettingsGroup";
import { PageError } from "@/ui/layout/PageMessages";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { ProfileEditDialog } from "./ProfileEditDialog";
import type { BotContext } from "./useBotContext";

const TITLE_MAX_LENGTH = 200;
const SHOWN_AT_FIRST = 5;

export function BotContextCards({ context }: { context: BotContext }) {
  const { work, memory } = context;
  const { error, reload } = together({ work, memory });
  return (
    <>
      <OpenWork {...context} />
      <Memory {...context} />
      <PageError onRetry={() => void reload()}>{error}</PageError>
    </>
  );
}

function OpenWork({ botId, work }: Pick<BotContext, "botId" | "work">) {
  const { t } = useI18n();
  const { data: items = [] } = work;
  const { busy, error, run } = useAction();
  const add = (title: string) =>
    title && run(() => work.change(() => rpc("scratchpad/create", { botId, title })));
  const complete = (itemId: string) =>
    run(() => work.change(() => rpc("scratchpad/update", { itemId, status: "done" })));
  const adding = (
    <ProfileEditDialog
      adds
      value=""
      label={t("Add open work")}
      editLabel={t("Add open work")}
      maxLength={TITLE_MAX_LENGTH}
      onCommit={add}
    />
  );
  const rows = items.map((item) => (
    <SettingsRow
      key={item.id}
      title={item.title}
      detail={item.notes}
      leading={
        <Circle
          label={t("Complete {title}", { title: item.title })}
          disabled={busy}
          onPress={() => void complete(item.id)}
        />
      }
    />
  ));
  return (
    <>
      <Card title={t("Open work")} button={adding} rows={rows} />
      <PageError>{error}</PageError>
    </>
  );
}

function Memory({ memory: { data = [] } }: Pick<BotContext, "memory">) {
  const { t } = useI18n();
  const rows = data
    .filter((document) => !isEmptyBotMemory(document))
    .map(({ id, path, content }) => (
      <SettingsRow
        key={id}
        title={path}
        chevron="right"
        onPress={() => dialogs.alert(path, content)}
      />
    ));
  return <Card title={t("Memory")} rows={rows} />;
}

interface CardProps {
  title: string;
  button?: ReactNode;
  rows: ReactNode[];
}

/** Begins with the first few rows. */
function Card({ title, button, rows }: CardProps) {
  const { t } = useI18n();
  const [showsAll, setShowsAll] = useState(false);
  if (rows.length === 0) return null;
  const isCut = !showsAll && rows.length > SHOWN_AT_FIRST;
  return (
    <View style={styles.card}>
      <View style={styles.heading}>
        <SettingsLabel>{title}</SettingsLabel>
        {button}
      </View>
      <SettingsGroup>{isCut ? rows.slice(0, SHOWN_AT_FIRST) : rows}</SettingsGroup>
      {isCut && (
        <NativeActionButton
          label={t("Show more")}
          variant="text"
          style={styles.more}
          onPress={() => setShowsAll(true)}
        />
      )}
    </View>
  );
}

interface CircleProps {
  label: string;
  disabled: boolean;
  onPress: () => void;
}

function Circle({ label, disabled, onPress }: CircleProps) {
  const { mutedForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={false}
      disabled={disabled}
      hitSlop={11}
      onPress={onPress}
      style={[styles.circle, { borderColor: mutedForeground }]}
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: 7 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  more: { alignSelf: "center", minHeight: 44 },
  circle: { width: 22, height: 22, borderRadius: 11, borderWidth: 2 },
});
