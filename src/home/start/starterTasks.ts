/** Three things to try first. Each makes a bot and sets it to work at once. */
import type { Href } from "expo-router";
import { rpc } from "@/client/rpc/rpc";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { deviceTimeZone } from "@/platform/timeZone";
import { ringOnArrival } from "@/thread/send/switchBot";

export type StarterKind = "watch" | "routine" | "voice";

interface StarterOptions {
  openChat: (route: Href) => void;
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
  const { openChat, timezone, computer = true } = options;
  const bot = await rpc("bots/create", {
    name: t("Assistant"),
    notifyOnFinish: true,
    computerMode: "team",
  });
  const params = { botId: bot.id, name: bot.name };
  const openThread = () => openChat({ pathname: "/thread", params });
  if (kind === "voice") {
    // The chat knows whether this device can hold a call, and what is missing.
    ringOnArrival(bot.id, currentSessionGeneration());
    return openThread();
  }
  if (kind === "routine") await createNewsRoutine(bot, timezone || deviceTimeZone());
  await rpc("threads/send", {
    botId: bot.id,
    clientNonce: `starter-${bot.id}`,
    text: starterPrompt(kind, computer),
  });
  openThread();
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
