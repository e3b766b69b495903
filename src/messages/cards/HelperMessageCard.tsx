/** A helper that a bot has put to work on a part of its task. */
import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { displayName } from "@/shared/identity/displayName";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useReducedMotion } from "@/ui/theme/useReducedMotion";
import { useResolvedAppearance } from "@/ui/theme/useTheme";
import { type Tokens, typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import type { MessageActionProps } from "../row/messageActions";
import type { ThreadRowActions } from "../types";

interface HelperProps {
  block: BlockOf<"subagent">;
  tokens: Tokens;
  width: number;
  actionProps: MessageActionProps;
  onToggle: ThreadRowActions["helperToggle"];
}

/** Cards are drawn anew as the list scrolls. An open one stays open, in every chat. */
const open = new Set<string>();

export function HelperMessageCard({ block, tokens, width, actionProps, onToggle }: HelperProps) {
  const { agentId, name, task, status, result, progress } = block;
  useI18n();
  const colorScheme = useResolvedAppearance();
  const [isOpen, setOpen] = useState(() => open.has(agentId));
  const card = useRef<View>(null);
  const header = useRef<View>(null);
  const { card: background, foreground, mutedForeground } = tokens;
  const state = helperState(status, tokens);
  const report = result || progress;

  const toggle = () => {
    if (isOpen) open.delete(agentId);
    else open.add(agentId);
    setOpen(!isOpen);
  };
  const measure = (told: (top: number, bottom: number) => void) =>
    header.current?.measureInWindow((_x, top) =>
      card.current?.measureInWindow((_left, y, _width, height) => told(top, y + height)),
    );
  return (
    <View ref={card} style={[styles.card, { backgroundColor: background, width }]}>
      <Pressable
        {...actionProps}
        accessibilityRole="button"
        aria-expanded={isOpen}
        onPress={() => onToggle(measure, toggle, !isOpen)}
        style={styles.header}
      >
        <View ref={header} style={styles.row}>
          <Text numberOfLines={1} style={[typeScale.cardTitle, styles.name, { color: foreground }]}>
            {displayName(name, t("subagent"))}
          </Text>
          <Text style={[typeScale.caption, { color: state.color }]}>{state.text}</Text>
          <TurningChevron isOpen={isOpen} color={mutedForeground} />
        </View>
        {task !== "" && (
          <Text
            {...(!isOpen && { numberOfLines: 1 })}
            style={[typeScale.secondary, { color: mutedForeground }]}
          >
            {task}
          </Text>
        )}
      </Pressable>
      {isOpen && report ? (
        <ChatMarkdown palette={tokens} colorScheme={colorScheme} streaming={status === "running"}>
          {report}
        </ChatMarkdown>
      ) : null}
    </View>
  );
}

function helperState(status: string, { warning, destructive, success }: Tokens) {
  if (status === "running") return { text: t("Running"), color: warning };
  if (status === "failed") return { text: t("Failed"), color: destructive };
  return { text: status === "completed" ? t("Completed") : status, color: success };
}

function TurningChevron({ isOpen, color }: { isOpen: boolean; color: string }) {
  const reducedMotion = useReducedMotion();
  const angle = useSharedValue(isOpen ? 180 : 0);
  useEffect(() => {
    const target = isOpen ? 180 : 0;
    angle.value = reducedMotion ? target : withTiming(target, { duration: 150 });
  }, [isOpen, reducedMotion, angle]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.value}deg` }] }));
  return (
    <Animated.View style={turned}>
      <NativeSymbol android="chevron-down" size={12} color={color} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: "100%", borderRadius: 20, paddingHorizontal: 16, paddingVertical: 12, gap: 8 },
  header: { minHeight: 44, justifyContent: "center", gap: 2 },
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  name: { flex: 1 },
});
