/**
 * A computer on which bots work. It starts when it is needed, sleeps when nobody looks or works any
 * more, and is held by one at a time: a bot, or the user in a bot's place.
 */
import { ORPCError } from "@orpc/server";
import type { ComputerStatus } from "@/contract/bots/computer";
import { canTakeScreenLease, screenLeaseId } from "@/shared/service/screenLease";
import { serverAddress } from "../address";
import { type Bot, newId } from "../world/records";
import { SCREEN_SIZE, Screen, type Workspace } from "./Screen";
import { ScreenLines } from "./ScreenLines";

const SLEEPS_AFTER_MS = 60_000;

/** What a bot wants the user to do at the screen. */
interface Request {
  botId: string;
  settle(outcome: "done" | "skipped"): void;
}

export class Computer {
  state: ComputerStatus["state"] = "stopped";
  screen: Screen | undefined;
  /** The bot that works here now. */
  worker: Bot | undefined;
  request: Request | undefined;
  /** The user's hold, and the bot in whose place. */
  held: { botId: string; leaseId: string } | undefined;
  isUpdating = false;
  readonly lines = new ScreenLines();
  /** What goes wrong the next time. */
  readonly breaks = { boot: false, update: false };
  private darkUntil = 0;
  private revision = 1;
  private fence = 0;
  private workspace: Workspace | undefined;
  private booting: Promise<void> | undefined;
  private bedtime: NodeJS.Timeout | undefined;

  constructor(readonly mode: ComputerStatus["mode"]) {}

  statusFor(botId: string): ComputerStatus {
    return {
      botId,
      mode: this.mode,
      kind: "desktop",
      state: this.state,
      controlHolder: this.held ? "user" : this.worker ? "bot" : "none",
      controlBotId: this.held?.botId ?? this.worker?.id ?? null,
      takeoverRequested: this.request?.botId === botId,
      screenAvailable: this.screen !== undefined,
      screenWidth: SCREEN_SIZE.width,
      screenHeight: SCREEN_SIZE.height,
      homeRevision: String(this.revision),
      busyBotName: this.isBusyFor(botId) ? (this.worker?.name ?? null) : null,
      canUpdate: !this.isUpdating,
      terminalAvailable: false,
    };
  }

  isBusyFor = (botId: string) => this.worker !== undefined && this.worker.id !== botId;

  async boot(): Promise<void> {
    this.booting ??= this.start().finally(() => {
      this.booting = undefined;
    });
    await this.booting;
    this.stayAwake();
  }

  private async start() {
    if (this.state === "running") return;
    this.state = "booting";
    try {
      if (this.breaks.boot) {
        this.breaks.boot = false;
        throw new ORPCError("CONFLICT", { message: "The disk could not be read." });
      }
      const { url = `${serverAddress()}/dev/desk`, state } = this.workspace ?? {};
      this.screen = await Screen.open(url, state);
      this.state = "running";
    } catch (error) {
      this.state = "error";
      throw error;
    }
  }

  /** Somebody looks or works here. */
  stayAwake() {
    clearTimeout(this.bedtime);
    this.bedtime = setTimeout(() => void this.shutDown("suspended"), SLEEPS_AFTER_MS).unref();
  }

  async shutDown(state: "stopped" | "suspended") {
    await this.booting?.catch(() => {});
    const { screen } = this;
    if (!screen) return;
    this.workspace = await screen.save().catch(() => undefined);
    this.screen = undefined;
    this.state = state;
    this.held = undefined;
    this.lines.close();
    await screen.close();
  }

  /** A new machine with the workspace of the old one. */
  async renew() {
    await this.shutDown("stopped");
    this.revision += 1;
  }

  /** Back to the empty workspace with which it began. */
  async reset() {
    await this.renew();
    this.workspace = undefined;
  }

  /** The newest hold wins, on whichever device. */
  hold(botId: string): string {
    this.fence += 1;
    const leaseId = screenLeaseId(newId(), this.fence);
    if (canTakeScreenLease(this.held?.leaseId, leaseId)) this.held = { botId, leaseId };
    return leaseId;
  }

  async release(botId: string, outcome: "done" | "skipped" = "done") {
    // The last keys may still be on their way, and count as typed.
    if (this.held?.botId === botId) {
      await this.lines.flush(this.held.leaseId);
      this.held = undefined;
    }
    if (this.request?.botId === botId) this.request.settle(outcome);
  }

  get isDark() {
    return Date.now() < this.darkUntil;
  }

  /** Cuts all lines to the screen. The computer itself works on. */
  blackOut(ms: number) {
    this.darkUntil = Date.now() + ms;
    this.lines.close();
  }
}
