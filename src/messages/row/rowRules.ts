/** How wide a message stands in its row, and whether a double tap likes it. */
import type { DimensionValue } from "react-native";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { isSecretAskBlock } from "@/shared/thread/asks";
import { isCenteredAgentEvent } from "../transcript/presentation";

/** Everything else has controls of its own, which a double tap could hit. */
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

export interface RowLayout {
  width: DimensionValue | undefined;
  maxWidth: DimensionValue | undefined;
  /** In pixels, where a card fills its row. Otherwise the bubble decides. */
  surfaceWidth: number | undefined;
}

/** What the list leaves free at both sides. */
const CONTENT_INSETS = 40;

export function messageRowLayout(blocks: readonly MessageBlock[], columnWidth: number): RowLayout {
  const isSecretAsk = blocks.some(isSecretAskBlock);
  const isEvent = isCenteredAgentEvent(blocks);
  const isConnectCard = blocks.some(
    ({ kind }) => kind === "app_connect" || kind === "mcp_approval",
  );
  const room = columnWidth - CONTENT_INSETS;
  const isWide = isSecretAsk || isEvent;
  return {
    width: isWide ? "100%" : isConnectCard ? "90%" : undefined,
    maxWidth: isWide ? "100%" : "90%",
    surfaceWidth: isSecretAsk ? room : isConnectCard ? room * 0.9 : undefined,
  };
}
