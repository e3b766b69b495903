/** Follows computers that are being updated, over every screen: a pill for each, and its stages. */
import { usePathname } from "expo-router";
import { useEffect, useState, useSyncExternalStore } from "react";
import {
  ActivityIndicator,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useStore } from "@/client/screen/useStore";
import type { ComputerUpdate } from "@/contract/bots/computer";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import {
  computerUpdateNeedsAttention,
  computerUpdateStages,
} from "@/shared/computer/computerUpdates";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { updatePillsBottom, useFloatingPlace } from "@/ui/layout/floatingPlace";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { callCardBottom } from "@/voice/call/callStore";
import { computerUpdates } from "./maintenance/computerUpdates";

const GAP = 8;

export function ComputerUpdateProgress() {
  const isSignedOut = usePathname() === "/sign-in";
  return isSignedOut ? null : <Progress />;
}

function Progress() {
  useI18n();
  useEffect(() => computerUpdates.watch(), []);
  const { updates, openId } = useSyncExternalStore(
    computerUpdates.subscribe,
    computerUpdates.getSnapshot,
  );
  const open = updates.find(({ id }) => id === openId);
  if (updates.length === 0) return null;
  return (
    <>
      <Pills updates={updates} />
      {open && <UpdateSheet key={open.id} update={open} />}
    </>
  );
}

/** Below the header and a call's card. What the screens show begins below them. */
function Pills({ updates }: { updates: readonly ComputerUpdate[] }) {
  const place = useFloatingPlace();
  const top = Math.max(place.top, useStore(callCardBottom) + GAP);
  const [height, setHeight] = useState(0);
  useEffect(() => {
    updatePillsBottom.set(top + height);
    return () => updatePillsBottom.set(0);
  }, [top, height]);
  return (
    <View
      pointerEvents="box-none"
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={[styles.pills, { top, left: place.left }]}
    >
      {updates.map((update) => (
        <Pill key={update.id} update={update} />
      ))}
    </View>
  );
}

function Pill({ update }: { update: ComputerUpdate }) {
  const { border, foreground, mutedForeground, popover } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      android_ripple={androidRipple()}
      onPress={() => computerUpdates.open(update.id)}
      style={[styles.pill, { backgroundColor: popover, borderColor: border }]}
    >
      <View style={styles.pillTitle}>
        {!computerUpdateNeedsAttention(update) && (
          <ActivityIndicator size="small" color={mutedForeground} />
        )}
        <Text style={[typeScale.secondary, styles.strong, styles.centred, { color: foreground }]}>
          {titleOf(update)}
        </Text>
      </View>
      <Text style={[typeScale.footnote, styles.centred, { color: mutedForeground }]}>
        {stageLabel(update.stage)}
      </Text>
    </Pressable>
  );
}

function UpdateSheet({ update }: { update: ComputerUpdate }) {
  const { id, botId, status } = update;
  const { background, foreground, mutedForeground } = useMobileTokens();
  const { bottom, top } = useSafeAreaInsets();
  const [hasFailed, setHasFailed] = useState(false);
  const recovering = useOneAtATime();
  const attempt = async (action: () => Promise<void>) => {
    setHasFailed(false);
    await action().catch(() => setHasFailed(true));
  };
  const close = () => computerUpdates.open(null);
  const hasEnded = computerUpdateNeedsAttention(update);
  const edges = { paddingTop: top + 24, paddingBottom: bottom + 24 };
  return (
    <Modal animationType="slide" presentationStyle="pageSheet" onRequestClose={close}>
      <ScrollView
        accessibilityViewIsModal
        keyboardShouldPersistTaps="handled"
        style={{ backgroundColor: background }}
        contentContainerStyle={[styles.sheet, edges]}
      >
        <Text accessibilityRole="header" style={[typeScale.title, { color: foreground }]}>
          {titleOf(update)}
        </Text>
        {hasEnded ? (
          <Text style={[typeScale.body, { color: mutedForeground }]}>
            {status === "interrupted"
              ? t("Recovery is unavailable until the previous operation has stopped.")
              : t("Recovery restores the last saved workspace. Unsaved work may be lost.")}
          </Text>
        ) : (
          <Stages update={update} />
        )}
        <ErrorText>{hasFailed ? t("Could not complete action") : undefined}</ErrorText>
        {status === "failed" && (
          <NativeActionButton
            label={t("Recover computer")}
            busy={recovering.busy}
            onPress={() =>
              void recovering.run(() => attempt(() => computerUpdates.start(botId, "recover")))
            }
          />
        )}
        <NativeActionButton
          label={hasEnded ? t("Dismiss") : t("Continue in Background")}
          prominence="secondary"
          fill
          onPress={() => (hasEnded ? void attempt(() => computerUpdates.dismiss(id)) : close())}
        />
      </ScrollView>
    </Modal>
  );
}

function Stages({ update }: { update: ComputerUpdate }) {
  const { faintForeground, foreground, mutedForeground, success } = useMobileTokens();
  const stages = computerUpdateStages(update.action);
  const current = stages.indexOf(update.stage);
  return (
    <View style={styles.stages}>
      {stages.map((stage, at) => (
        <View
          key={stage}
          accessibilityLiveRegion={at === current ? "polite" : "none"}
          // Draws nothing itself. Android would leave it out, and the announcement with it.
          collapsable={false}
          style={styles.stage}
        >
          <View style={styles.mark}>
            {at === current && <ActivityIndicator size="small" color={foreground} />}
            {at < current && <NativeSymbol android="checkmark-circle" size={22} color={success} />}
            {at > current && (
              <NativeSymbol android="ellipse-outline" size={22} color={faintForeground} />
            )}
          </View>
          <Text style={[typeScale.body, { color: at === current ? foreground : mutedForeground }]}>
            {stageLabel(stage)}
          </Text>
        </View>
      ))}
    </View>
  );
}

function titleOf(update: ComputerUpdate): string {
  const { action, mode, name } = update;
  const isRecovery = action === "recover";
  if (computerUpdateNeedsAttention(update)) {
    return isRecovery ? t("Recovery failed") : t("Update failed");
  }
  if (mode === "team") {
    return isRecovery ? t("Recovering Team Computer") : t("Updating Team Computer");
  }
  return isRecovery
    ? t("Recovering {name}’s Computer", { name })
    : t("Updating {name}’s Computer", { name });
}

function stageLabel(stage: ComputerUpdate["stage"]): string {
  switch (stage) {
    case "preparing":
      return t("Getting ready");
    case "saving":
      return t("Saving your workspace");
    case "recreating":
      return t("Recreating the computer");
    case "restoring":
      return t("Restoring your workspace");
    case "reconnecting":
      return t("Reconnecting");
  }
}

const styles = StyleSheet.create({
  pills: { position: "absolute", right: 0, alignItems: "center", gap: GAP, paddingHorizontal: 16 },
  pill: {
    maxWidth: "100%",
    borderRadius: 20,
    borderWidth: StyleSheet.hairlineWidth,
    paddingHorizontal: 18,
    paddingVertical: 10,
    gap: 2,
    overflow: "hidden",
    boxShadow: "0 4px 16px rgba(0, 0, 0, 0.14)",
  },
  pillTitle: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 8 },
  strong: { flexShrink: 1, fontWeight: fontWeight.semibold },
  centred: { textAlign: "center" },
  sheet: { width: "100%", maxWidth: 560, alignSelf: "center", paddingHorizontal: 24, gap: 16 },
  stages: { gap: 18, paddingVertical: 8 },
  stage: { flexDirection: "row", alignItems: "center", gap: 14 },
  mark: { width: 24, alignItems: "center" },
});
