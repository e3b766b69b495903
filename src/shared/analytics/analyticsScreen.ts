/** Under which name a screen is counted. Paths without a name are not counted. */
import type { AnalyticsScreen } from "@/contract/service/analytics";

const PATHS = new Map<string, AnalyticsScreen>([
  ["/", "home"],
  ["/app", "home"],
  ["/onboarding", "onboarding"],
  ["/artifacts", "artifacts"],
  ["/artifact", "artifacts"],
  ["/image", "artifacts"],
  ["/app/artifacts", "artifacts"],
  ["/app/board", "board"],
  ["/thread", "chat"],
  ["/group-thread", "chat"],
  ["/computer", "computer"],
  ["/search", "search"],
  ["/new", "new_bot"],
  ["/bot-profile", "bot_profile"],
  ["/routine", "routine"],
  ["/integrations/setup", "integrations"],
  ["/integrations", "integrations"],
  ["/integration-setup", "integrations"],
  ["/voice", "settings"],
  ["/language", "settings"],
  ["/archived-bots", "settings"],
  ["/ai-data-sharing", "settings"],
  ["/change-password", "settings"],
  ["/account", "settings"],
  ["/models", "settings"],
  ["/bot-settings", "settings"],
  ["/group-settings", "settings"],
  ["/new-space", "settings"],
  ["/new-group", "settings"],
]);

export function analyticsScreen(path: string): AnalyticsScreen | undefined {
  // The exact paths go first: "/app/board" would otherwise fit the last pattern below and be
  // counted as a chat.
  const named = PATHS.get(path);
  if (named) return named;
  // Just one segment may follow, so "/app/artifacts/x" counts, while "/app/artifacts/" and
  // "/app/artifacts/x/y" fall through and fit the chat pattern no better.
  if (/^\/app\/artifacts\/[^/]+$/.test(path)) return "artifacts";
  // Whatever single segment is left under "/app/" counts as a chat, so another kind of page there
  // needs its own entry in PATHS.
  return /^\/app\/(?:g\/)?[^/]+$/.test(path) ? "chat" : undefined;
}
