/** Says below the newest message who is at work, and on what. */
import { useEffect, useRef, useState } from "react";
import { Animated, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { motion } from "@/platform/motion";
import { BotDotStack } from "@/ui/bots/BotDotStack";
import { glideTo } from "@/ui/layout/glideTo";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { MAX_FONT_SCALE, typeScale } from "@/ui/tokens/tokens";

export interface WorkingBot {
  id: string;
  name: string;
  color: string;
  status: string;
}

interface WorkingBots {
  bots: readonly WorkingBot[];
  label: string;
}

interface FooterProps extends WorkingBots {
  /** How many rows stand above. */
  rows: number;
}

export function ThreadWorkingFooter({ bots, label, rows }: FooterProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const [first, ...others] = bots;
  const { leavesRoom, noteDrawn } = useLeavesRoom(first !== undefined, rows);
  const minHeight = PADDING + typeScale.body.lineHeight * useTextScale();
  if (!first) return leavesRoom ? <ClosingRoom room={minHeight + ABOVE} /> : null;
  const announcement =
    others.length === 0
      ? t("{name} is working", { name: first.name || t("Agent") })
      : t("{count} agents working", { count: String(bots.length) });
  return (
    <View
      accessible
      accessibilityLabel={announcement}
      onLayout={noteDrawn}
      style={[styles.footer, { minHeight }]}
    >
      <ActivityMark bots={bots} label={label} />
    </View>
  );
}

/** Whether the footer has gone without another row taking its place. */
function useLeavesRoom(isThere: boolean, rows: number) {
  const last = useRef({ isThere, rows, leavesRoom: false });
  /** Between the end of an answer and that of its run it may come and go before anybody sees it. */
  const isDrawn = useRef(false);
  const { current } = last;
  const leavesRoom =
    isThere === current.isThere
      ? current.leavesRoom
      : !isThere && isDrawn.current && rows <= current.rows;
  if (!isThere) isDrawn.current = false;
  last.current = { isThere, rows, leavesRoom };
  const noteDrawn = () => {
    isDrawn.current = true;
  };
  return { leavesRoom, noteDrawn };
}

/** The whole chat comes down by this room. It does so gently. */
function ClosingRoom({ room }: { room: number }) {
  const [height] = useState(() => new Animated.Value(motion.isReduced() ? 0 : room));
  useEffect(() => {
    const closing = glideTo(height, {
      toValue: 0,
      duration: CLOSES_IN_MS,
      useNativeDriver: false,
    });
    closing.start();
    return () => closing.stop();
  }, [height]);
  return <Animated.View style={{ height }} />;
}

export function ActivityMark({ bots, label }: WorkingBots) {
  const styles = useThemedStyles(createStyles);
  const members = bots.map(({ id, color }) => ({ botId: id, color }));
  return (
    <View style={styles.mark}>
      <BotDotStack members={members} size={8} />
      {label !== "" && (
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_FONT_SCALE} style={styles.label}>
          {label}
        </Text>
      )}
    </View>
  );
}

/** With it the footer is as high as the first line of the answer that takes its place. */
const PADDING = 20;
const ABOVE = 12;
const CLOSES_IN_MS = 250;

const createStyles = () =>
  StyleSheet.create({
    footer: { marginTop: ABOVE, justifyContent: "center" },
    mark: { flexDirection: "row", alignItems: "center", gap: 8 },
    label: { ...typeScale.secondary, color: mobileTokens().mutedForeground, flexShrink: 1 },
  });
