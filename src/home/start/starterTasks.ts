/** Three things to try first. Each makes a bot and sets it to work at once. */
import type { Href } from "expo-router";
import { makeBot } from "@/client/chats/makeBot";
import { consentedContext, rpc } from "@/client/rpc/rpc";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { deviceTimeZone } from "@/platform/timeZone";
import { ringOnArrival } from "@/thread/send/switchBot";

export type StarterKind = "watch" | "routine" | "voice";

/** How far a try has come. The next one goes on with the same bot. */
export interface StarterProgress {
  bot?: Bot | undefined;
  /** What to say if the step under way fails. */
  failure?: string;
}

interface StarterOptions {
  openChat: (route: Href) => void;
  /** False once the user has moved on. The bot then works unseen. */
  isHere?: () => boolean;
  progress?: StarterProgress;
  /** The zone of the account. */
  timezone?: string | null | undefined;
  /** Whether the bot has a computer to work on. */
  computer?: boolean;
}

export const computersUnavailable = (sandboxProvider: string | undefined) =>
  sandboxProvider === "none" || sandboxProvider === "";

export function starterLabel(kind: StarterKind): string {
  if (kind === "voice") return t("Talk to it");
  return kind === "watch" ? t("Watch Tuvi work") : t("Every day at 8am, send me the news");
}

function starterPrompt(kind: "watch" | "routine", computer: boolean): string {
  if (kind === "routine") {
    return t(
      "Run my 8am news brief now: find the three most important news items today and send me a short summary.",
    );
  }
  return computer
    ? t(
        "Open the browser and research one current topic in tech. Save what you find in a file, then summarize it here in a few lines.",
      )
    : t(
        "Pick one current topic in tech and research it. Write what you find in a file, then summarize it here in a few lines.",
      );
}

export async function startStarterTask(kind: StarterKind, options: StarterOptions): Promise<void> {
  const { openChat, isHere = () => true, progress = {}, timezone, computer = true } = options;
  progress.failure = t("Could not create bot");
  // Whoever refuses is left without a bot that may do nothing.
  if (kind !== "voice") await consentedContext("threads/send", {}, undefined);
  progress.bot ??= await makeBot(t("Assistant"));
  const { bot } = progress;
  if (kind === "routine") {
    progress.failure = t("Could not create routine");
    await createNewsRoutine(bot, timezone || deviceTimeZone());
  }
  if (kind !== "voice") {
    progress.failure = t("Could not send your message");
    await rpc("threads/send", {
      botId: bot.id,
      clientNonce: `starter-${bot.id}`,
      text: starterPrompt(kind, computer),
    });
  }
  progress.bot = undefined;
  if (!isHere()) return;
  // The chat knows whether this device can hold a call, and what is missing.
  if (kind === "voice") ringOnArrival(bot.id, currentSessionGeneration());
  const params = { botId: bot.id, name: bot.name };
  openChat({ pathname: "/thread", params });
  if (kind === "watch" && computer) openChat({ pathname: "/computer", params });
}

async function createNewsRoutine({ id: botId }: Bot, timezone: string | undefined) {
  const name = t("Morning news");
  const routines = await rpc("routines/list", { botId });
  if (routines.some((routine) => routine.name === name)) return;
  await rpc("routines/create", {
    botId,
    name,
    crons: ["0 8 * * *"],
    active: true,
    notify: true,
    prompt: t("Find the three most important news items today and send me a short summary."),
    ...(timezone && { timezone }),
    webhookEnabled: false,
    githubEnabled: false,
    messageProvider: null,
    modelProvider: null,
    modelId: null,
    thinkingLevel: null,
    watch: null,
  });
}
