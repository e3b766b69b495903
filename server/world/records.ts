/** The contract's records as this server keeps them. */
import type { z } from "zod";
import type { BotSchema } from "@/contract/bots/bots";
import type { BotSectionSchema, GroupSchema } from "@/contract/bots/groups";
import type { RoutineSchema } from "@/contract/bots/routines";
import type { ArtifactWithContentSchema } from "@/contract/thread/artifacts";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEventSchema, ThreadMessageSchema } from "@/contract/thread/messagesAndEvents";
import type { RunSchema } from "@/contract/thread/snapshots";

/**
 * Derives the record types from the contract's schemas, so a change there reaches the server's
 * code through the type checker. They are the output types, the shape after parsing, with defaults
 * filled in. The small helpers beside them give new records their ids and times and read the plain
 * text out of a message.
 */
export type Bot = z.output<typeof BotSchema>;
export type Group = z.output<typeof GroupSchema>;
export type BotSection = z.output<typeof BotSectionSchema>;
export type Routine = z.output<typeof RoutineSchema>;
export type Artifact = z.output<typeof ArtifactWithContentSchema>;
export type Block = z.output<typeof MessageBlock>;
/** What became of a secret that was asked for, beside being answered. */
export type AskFate = Pick<Extract<Block, { kind: "ask" }>, "dismissed" | "remembered">;
export type Message = z.output<typeof ThreadMessageSchema>;
export type ThreadEvent = z.output<typeof ProductEventSchema>;
export type Run = z.output<typeof RunSchema>;

export const newId = () => crypto.randomUUID();
/**
 * UTC in a fixed-width format, so comparing two of these as strings orders them by time, as the
 * sorting of files does.
 */
export const now = () => new Date().toISOString();

/**
 * Blocks of other kinds are skipped; a message without text gives an empty string.
 */
export const textOf = ({ blocks }: Pick<Message, "blocks">) =>
  blocks.flatMap((block) => (block.kind === "text" ? [block.text] : [])).join(" ");
