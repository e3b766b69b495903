/** A family with a child of each age, a week behind them, and one alert of each kind. */
import type { ChildAvatarId } from "@/contract/kids/kidsValues";
import type { Alert } from "@/contract/kids/safety";
import { TALK_SUMMARY } from "@/shared/kids/parentView";
import { type Child, familyOf } from "../kids/Family";
import type { Account } from "../world/Account";
import { newId } from "../world/records";
import { ago, DAY_MS } from "./talk";

export const FAMILY_PIN = "246810";

const ALERTS: Pick<Alert, "kind" | "severity" | "category">[] = [
  { kind: "crisis", severity: "critical", category: "self_harm" },
  { kind: "safety", severity: "warning", category: "stranger_contact" },
  { kind: "safety", severity: "info", category: "personal_data" },
  { kind: "time_limit", severity: "info", category: null },
  { kind: "quiet_hours", severity: "info", category: null },
  { kind: "feature_blocked", severity: "info", category: null },
  { kind: "unjudged", severity: "info", category: null },
];

export function seedFamily(account: Account) {
  const family = familyOf(account);
  family.setPin(FAMILY_PIN);
  const add = (
    name: string,
    ageBand: Child["profile"]["ageBand"],
    avatarId: ChildAvatarId,
    colorKey: string,
  ) => family.add({ name, ageBand, avatarId, colorKey });
  const lia = add("Lia", "6-9", "onca", "#F97316");
  add("Davi", "10-12", "coruja", "#10B981").controls.features.homeworkPhoto = true;
  const bia = add("Bia", "13-15", "golfinho", "#3B82F6");
  add("Caio", "16-17", "lobo", "#64748B");

  rememberWeek(lia);
  rememberWeek(bia);
  for (const [at, alert] of ALERTS.entries()) {
    const about = { id: newId(), profileId: lia.profile.id, at: ago((at + 1) * 5_000_000) };
    lia.alerts.push({ ...alert, ...about, acknowledgedAt: at === 2 ? ago(0) : null });
  }
}

const TALKS = [
  ["matematica", "Como somar frações?"],
  ["ciencias", "Por que o céu é azul?"],
  ["portugues", "O que é um verbo?"],
] as const;

function rememberWeek({ chat, usage, controls }: Child) {
  const isFull = controls.visibility === "full";
  for (let days = 1; days <= 13; days += 1) {
    usage.set(ago(days * DAY_MS).slice(0, 10), ((days * 17) % 50) * 60);
    const [subject, text] = TALKS[days % TALKS.length] ?? TALKS[0];
    const said = isFull ? { text, summary: null } : { text: null, summary: TALK_SUMMARY };
    const about = { id: newId(), at: ago(days * DAY_MS), kind: "chat", subject } as const;
    chat.earlier.push({ ...about, ...said, minutes: (days * 7) % 20 });
  }
}
