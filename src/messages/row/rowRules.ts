/** How wide a message's row is, and what counts as a double tap on it. */
import type { DimensionValue } from "react-native";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { isSecretAskBlock } from "@/shared/thread/asks";
import { isCenteredAgentEvent } from "../transcript/presentation";

const LIKEABLE: readonly MessageBlock["kind"][] = ["text", "image", "file", "chart"];

export const canReactOnDoubleTap = (
  canReact: boolean,
  blocks: readonly MessageBlock[],
  waitingForUser: boolean,
) =>
  canReact &&
  !waitingForUser &&
  blocks.length > 0 &&
  blocks.every(({ kind }) => LIKEABLE.includes(kind));

export interface TouchPoint {
  x: number;
  y: number;
  time: number;
}

const SLOP = 10;
const PRESS_MS = 250;
const GAP_MS = 300;
const TAP_RADIUS = 40;

const distance = (a: TouchPoint, b: TouchPoint) => Math.hypot(a.x - b.x, a.y - b.y);

export function createDoubleTapDetector() {
  let press: TouchPoint | undefined;
  let lastTap: TouchPoint | undefined;
  const cancel = () => {
    press = undefined;
    lastTap = undefined;
  };
  return {
    cancel,
    start(point: TouchPoint) {
      press = point;
    },
    /** True when the finger has gone too far for a tap. */
    move(point: TouchPoint): boolean {
      const isDrag = press !== undefined && distance(press, point) > SLOP;
      if (isDrag) cancel();
      return isDrag;
    },
    /** True when this was the second tap of two. */
    end(point: TouchPoint): boolean {
      const started = press;
      const before = lastTap;
      cancel();
      const isTap =
        started && point.time - started.time <= PRESS_MS && distance(started, point) <= SLOP;
      if (!isTap) return false;
      const isSecond =
        before && started.time - before.time <= GAP_MS && distance(before, point) <= TAP_RADIUS;
      if (isSecond) return true;
      lastTap = point;
      return false;
    },
  };
}

export interface RowLayout {
  width: DimensionValue | undefined;
  maxWidth: DimensionValue | undefined;
  /** The press surface fills the row, because the card in it does. */
  menuFullWidth: boolean;
  menuMaxWidth: number;
}

/** What the list leaves free at both sides. */
const CONTENT_INSETS = 40;

export function messageRowLayout(
  blocks: readonly MessageBlock[],
  row: { activityBotId?: string | undefined; inGroup: boolean; columnWidth: number },
): RowLayout {
  const { activityBotId, inGroup, columnWidth } = row;
  const isSecretAsk = blocks.some(isSecretAskBlock);
  const isEvent = isCenteredAgentEvent(blocks);
  const isConnectCard = blocks.some(
    ({ kind }) => kind === "app_connect" || kind === "mcp_approval",
  );
  const isWide = isSecretAsk || isEvent;
  const room = columnWidth - CONTENT_INSETS;
  const dot = activityBotId ? (inGroup ? 28 : 36) : 0;
  const besideDot = isSecretAsk || activityBotId ? room - dot : room * 0.9;
  return {
    width: isWide ? "100%" : isConnectCard && !activityBotId ? "90%" : undefined,
    maxWidth: isWide ? "100%" : activityBotId ? undefined : "90%",
    menuFullWidth: isSecretAsk || isConnectCard,
    menuMaxWidth: isEvent && !isSecretAsk ? room : besideDot,
  };
}
