/** Kids mode without a service: two children, and what a parent would see of their week. */
import type { ChildControls } from "@/contract/kids/controls";
import {
  type AgeBand,
  ageBandFor,
  KIDS_CONFLICT_CODE,
  KIDS_PIN_LOCKED_CODE,
  visibilityForBand,
} from "@/contract/kids/kidsValues";
import type { ActivityItem, ReportSummary } from "@/contract/kids/learning";
import type { ChildProfile, ChildSession } from "@/contract/kids/profiles";
import type { Alert } from "@/contract/kids/safety";
import { defaultContentLevel, patchedControls } from "./childControls";
import type { KidsApi } from "./kidsApi";

const CREATED_AT = "2026-11-02T12:00:00.000Z";
const FAMILY_PIN = "907381";
const PAIRING_CODE = "630574";
const SESSION_TOKEN = "demo-child-session-0123456789abcdefghijk";
const PIN_ATTEMPTS = 5;
const PAIRING_MS = 600_000;
const SESSION_MS = 43_200_000;

const OK = { ok: true } as const;

const DEMO_CHILDREN: readonly ChildProfile[] = [
  {
    id: "c1",
    name: "Lia",
    ageBand: "6-9",
    avatarId: "onca",
    colorKey: "#F59E0B",
    createdAt: CREATED_AT,
    archivedAt: null,
  },
  {
    id: "c2",
    name: "Davi",
    ageBand: "10-12",
    avatarId: "coruja",
    colorKey: "#14B8A6",
    createdAt: CREATED_AT,
    archivedAt: null,
  },
];

const chatAbout = (
  id: string,
  subject: ActivityItem["subject"],
  minutes: number,
  text: string,
): ActivityItem => ({ id, at: CREATED_AT, kind: "chat", subject, minutes, text, summary: null });

const DEMO_ACTIVITY = [
  chatAbout("a1", "matematica", 18, "Frações: como somar"),
  chatAbout("a2", "ciencias", 6, "Por que o céu é azul?"),
  chatAbout("a3", "portugues", 12, "Ditado de palavras"),
];

const DEMO_ALERT: Alert = {
  id: "al1",
  profileId: "c1",
  at: CREATED_AT,
  kind: "crisis",
  severity: "critical",
  category: "self_harm",
  acknowledgedAt: null,
};

const DEMO_REPORT: ReportSummary = {
  id: "r1",
  profileId: "c1",
  periodStart: "2026-10-26T00:00:00.000Z",
  periodEnd: "2026-11-01T23:59:00.000Z",
  totalMinutes: 252,
  days: [
    { date: "2026-10-26", minutes: 40 },
    { date: "2026-10-27", minutes: 65 },
    { date: "2026-10-28", minutes: 30 },
    { date: "2026-10-29", minutes: 80 },
    { date: "2026-10-30", minutes: 55 },
    { date: "2026-10-31", minutes: 20 },
    { date: "2026-11-01", minutes: 45 },
  ],
  subjects: [
    { subject: "matematica", count: 5 },
    { subject: "ciencias", count: 2 },
  ],
  safetyAlertCount: 0,
  summaries: null,
};

const DEMO_LIMITS: Readonly<Record<AgeBand, number>> = {
  "6-9": 60,
  "10-12": 90,
  "13-15": 120,
  "16-17": 120,
};

const demoControls = (profileId: string, band: AgeBand): ChildControls => ({
  profileId,
  version: 1,
  features: { computer: false, web: false, routines: false, voice: false, homeworkPhoto: true },
  dailyLimitMinutes: DEMO_LIMITS[band],
  quietHours: { start: "20:00", end: "07:00" },
  visibility: visibilityForBand(band),
  contentLevel: defaultContentLevel(band),
  directAnswerSubjects: [],
  allowedSkillIds: [],
});

/** Fails as the service does, with a code that `kidsErrorCode` reads. */
function fail(code: string): never {
  throw Object.assign(new Error(code), { data: { code } });
}

interface MemoryOptions {
  /** The year in which the children's ages are counted. */
  year?: number;
  withProfiles?: boolean;
  now?: () => number;
}

export function createMemoryKidsApi(options: MemoryOptions = {}): KidsApi {
  const { year = 2026, withProfiles = true, now = Date.now } = options;
  let profiles = withProfiles ? [...DEMO_CHILDREN] : [];
  // Never goes back, so that no child takes over the id of one who was deleted.
  let nextId = profiles.length + 10;
  let familyPin = FAMILY_PIN;
  let pinSet = withProfiles;
  let attemptsLeft = PIN_ATTEMPTS;
  let redeemedId = "";
  let activity = DEMO_ACTIVITY;
  let alerts = [DEMO_ALERT];
  let reports = [DEMO_REPORT];
  const controls = new Map<string, ChildControls>();

  const profileOf = (profileId: string) => profiles.find(({ id }) => id === profileId);
  const later = (ms: number) => new Date(now() + ms).toISOString();
  const botOf = (profileId: string) => `bot-${profileId}`;

  function controlsOf(profileId: string): ChildControls {
    const known = controls.get(profileId);
    if (known) return known;
    const created = demoControls(profileId, profileOf(profileId)?.ageBand ?? "6-9");
    controls.set(profileId, created);
    return created;
  }

  function setPin(pin: string) {
    familyPin = pin;
    pinSet = true;
    attemptsLeft = PIN_ATTEMPTS;
    return OK;
  }

  const sessionOf = (profileId: string): ChildSession => ({
    token: SESSION_TOKEN,
    profileId,
    botId: botOf(profileId),
    expiresAt: later(SESSION_MS),
  });

  return {
    summary: async () => ({
      kidsEnabled: true,
      profiles,
      pinSet,
      pinLockedUntil: null,
      timezoneSet: true,
      parentAgeMethod: null,
    }),
    profile: {
      async create({ name, birthYear, avatarId, colorKey, pin }) {
        const ageBand = ageBandFor(birthYear, year) ?? fail("invalid_age");
        if (pin !== undefined) setPin(pin);
        const id = `c${nextId++}`;
        const created = { id, name, ageBand, avatarId, colorKey };
        const profile = { ...created, createdAt: CREATED_AT, archivedAt: null };
        profiles = [...profiles, profile];
        return profile;
      },
      async delete({ profileId, confirmName }) {
        if (profileOf(profileId)?.name !== confirmName) fail("name");
        profiles = profiles.filter(({ id }) => id !== profileId);
        return OK;
      },
    },
    pin: {
      async verify({ pin }) {
        if (pin === familyPin) {
          attemptsLeft = PIN_ATTEMPTS;
          return OK;
        }
        attemptsLeft = Math.max(attemptsLeft - 1, 0);
        return attemptsLeft > 0
          ? { ok: false, attemptsLeft, lockedUntil: null }
          : fail(KIDS_PIN_LOCKED_CODE);
      },
      set: async ({ pin }) => setPin(pin),
      reset: async ({ pin }) => setPin(pin),
    },
    pairing: {
      create: async () => ({ code: PAIRING_CODE, expiresAt: later(PAIRING_MS) }),
      async redeem({ code }) {
        if (code !== PAIRING_CODE) fail("pairing_invalid");
        redeemedId = profiles[0]?.id ?? "c1";
        return sessionOf(redeemedId);
      },
    },
    homework: {
      upload: async () =>
        controlsOf(redeemedId || "c1").features.homeworkPhoto
          ? { status: "accepted", photoId: "p-homework" }
          : { status: "disabled" },
    },
    async me() {
      // The device of a child who was deleted must not show another child.
      const profile = (redeemedId ? profileOf(redeemedId) : profiles[0]) ?? fail("no_profile");
      const { features, dailyLimitMinutes, visibility } = controlsOf(profile.id);
      const use = { dailyLimitMinutes, usedTodayMinutes: 0, quietNow: false };
      return { profile, botId: botOf(profile.id), features, visibility, ...use };
    },
    session: {
      start: async ({ profileId, pin }) =>
        pin === familyPin ? sessionOf(profileId) : fail("pin_wrong"),
    },
    controls: {
      get: async ({ profileId }) => controlsOf(profileId),
      async update({ profileId, expectedVersion, patch }) {
        const current = controlsOf(profileId);
        if (current.version !== expectedVersion) fail(KIDS_CONFLICT_CODE);
        const changed = patchedControls(current, patch);
        controls.set(profileId, changed);
        return changed;
      },
    },
    activity: {
      list: async ({ profileId }) => ({
        visibility: controlsOf(profileId).visibility,
        items: activity,
      }),
      async clear() {
        activity = [];
        return OK;
      },
    },
    alerts: {
      list: async () => ({ items: alerts }),
      async delete() {
        if (alerts.some(({ acknowledgedAt }) => !acknowledgedAt)) fail("alert_not_acknowledged");
        alerts = [];
        return OK;
      },
      async acknowledge({ alertId }) {
        alerts = alerts.map((alert) => ({ ...alert, acknowledgedAt: CREATED_AT }));
        return { ...DEMO_ALERT, id: alertId, acknowledgedAt: CREATED_AT };
      },
    },
    report: {
      list: async () => ({ items: reports }),
      async delete() {
        reports = [];
        return OK;
      },
    },
  };
}
