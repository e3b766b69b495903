/** The remote computer on which a bot works: its state, its updates and the commands run on it. */
import { z } from "zod";
import { Id, SandboxKind } from "../base/records";
import { COMPUTER_UPDATE_STAGES } from "./computerValues";

/** The computer that a space's bots share, one of the bot's own, or the user's own machine. */
export const ComputerModeSchema = z.enum(["team", "dedicated", "local"]);

export const ComputerStatusSchema = z.object({
  botId: Id,
  mode: ComputerModeSchema,
  kind: SandboxKind,
  state: z.enum(["stopped", "booting", "running", "suspended", "error"]),
  controlHolder: z.enum(["bot", "user", "none"]),
  /** The bot in whose session the control lies. */
  controlBotId: Id.nullable(),
  takeoverRequested: z.boolean(),
  screenAvailable: z.boolean(),
  screenWidth: z.int().min(1),
  screenHeight: z.int().min(1),
  homeRevision: z.string().nullable(),
  /** Another bot that is using the computer now. */
  busyBotName: z.string().nullable(),
  canUpdate: z.boolean(),
  terminalAvailable: z.boolean(),
});
export type ComputerStatus = z.infer<typeof ComputerStatusSchema>;

export const ComputerUpdateSchema = z.object({
  /** An interrupted operation still holds the computer, and may be made to let go. */
  canReleaseReservation: z.boolean().optional(),
  /** A recovery restores the last saved workspace, so unsaved work may be lost. */
  action: z.enum(["update", "recover"]),
  id: Id,
  botId: Id,
  name: z.string(),
  mode: ComputerModeSchema,
  status: z.enum(["queued", "running", "interrupted", "completed", "failed"]),
  stage: z.enum(COMPUTER_UPDATE_STAGES),
});
export type ComputerUpdate = z.infer<typeof ComputerUpdateSchema>;

/** Whether the user did what the bot had asked for. */
export const ComputerReleaseReasonSchema = z.enum(["done", "skipped"]);

export const ComputerCommandKind = z.enum([
  "shell",
  "write_file",
  "attach_file",
  "open_path",
  "launch_app",
]);

export const ComputerCommandSchema = z.object({
  /** All reports of one command share this id. */
  executionId: z.string(),
  kind: ComputerCommandKind,
  command: z.string(),
  cwd: z.string(),
  status: z.enum(["running", "done"]),
  exitCode: z.int().nullable(),
  output: z.string(),
  bytes: z.int().min(0).optional(),
});
export type ComputerCommand = z.infer<typeof ComputerCommandSchema>;
