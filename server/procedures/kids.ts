/** Kids mode: the parent's procedures, and those of a child, who calls with a token of its own. */
import { ORPCError } from "@orpc/server";
import { IDENTITY_CONFIRMATION_REQUIRED } from "@/contract/account/identityConfirmation";
import { ageBandFor, KIDS_CONFLICT_CODE } from "@/contract/kids/kidsValues";
import { applyChildControlsPatch } from "@/shared/kids/childControls";
import { checkGuardianConsent } from "@/shared/kids/consent";
import { judgeHomeworkImage } from "@/shared/kids/homeworkJudge";
import { isQuietNow, localDayOf, localMinuteOfDay } from "@/shared/kids/turnRules";
import { isPasswordOf } from "../auth/auth";
import { confirmedIdentity } from "../auth/confirmedIdentity";
import { sendToTutor } from "../kids/childTurn";
import { classifier } from "../kids/classifier";
import { DAY_MS, kidsNow, later } from "../kids/clock";
import { childCaller, endChildSession, familyOf, redeemPairing } from "../kids/Family";
import { writeDueReport } from "../kids/reports";
import { newId } from "../world/records";
import { type Caller, type Handlers, OK } from "./caller";

const refusal = (code: string) => new ORPCError("BAD_REQUEST", { data: { code } });

/** These answer to a child's token, and only to that. */
export const isChildProcedure = (path: string) =>
  /^kids\/(me$|chat\/|homework\/upload$|session\/exitToParent$)/.test(path);

function callingChild({ childToken }: Caller) {
  const caller = childCaller(childToken);
  if (!caller) throw new ORPCError("UNAUTHORIZED");
  return caller;
}

export const kidsProcedures: Handlers = {
  "kids/summary": (_, { account, sessionId }) => {
    const family = familyOf(account);
    return {
      kidsEnabled: true,
      profiles: [...family.children.values()].map(({ profile }) => profile),
      pinSet: family.pin !== "",
      pinLockedUntil: family.lockedUntil(sessionId),
      timezoneSet: account.timezone !== null,
      // No screen proves an age, so here it counts as proven.
      parentAgeMethod: "cpf_birth_date",
    };
  },
  "kids/profile/create": (input, { account }) => {
    const { name, birthYear, avatarId, colorKey, pin, guardianConsent } = input;
    const family = familyOf(account);
    const { version, deepseekDirect } = guardianConsent;
    const problem = checkGuardianConsent({ version, ageMethod: "cpf_birth_date" });
    if (problem) throw refusal(problem);
    const ageBand = ageBandFor(birthYear, kidsNow().getFullYear());
    if (!ageBand) throw refusal("invalid_age");
    if (!family.pin && !pin) throw refusal("pin_required");
    if (!family.pin && pin) family.setPin(pin);
    return family.add({ name, ageBand, avatarId, colorKey }, deepseekDirect).profile;
  },
  "kids/profile/delete": ({ profileId, confirmName }, { account }) => {
    const family = familyOf(account);
    if (family.child(profileId).profile.name !== confirmName) throw refusal("name_mismatch");
    family.children.delete(profileId);
    return OK;
  },

  "kids/pin/verify": ({ pin }, { account, sessionId }) => familyOf(account).tryPin(pin, sessionId),
  "kids/pin/set": ({ pin }, { account, sessionId }) => {
    if (!confirmedIdentity.has(sessionId)) {
      throw new ORPCError(IDENTITY_CONFIRMATION_REQUIRED, { status: 403 });
    }
    familyOf(account).setPin(pin);
    return OK;
  },
  "kids/pin/reset": async ({ password, pin }, { account }) => {
    if (!(await isPasswordOf(account.email, password))) {
      return { ok: false, attemptsLeft: 0, lockedUntil: null };
    }
    familyOf(account).setPin(pin);
    return OK;
  },
  "kids/session/start": ({ profileId, pin }, { account, sessionId }) => {
    const family = familyOf(account);
    family.needPin(pin, sessionId);
    return family.startSession(profileId, sessionId);
  },
  "kids/pairing/create": ({ profileId }, { account }) => familyOf(account).startPairing(profileId),
  "kids/pairing/redeem": ({ code }, { sessionId }) => redeemPairing(code, sessionId),

  "kids/controls/get": ({ profileId }, { account }) => familyOf(account).child(profileId).controls,
  "kids/controls/update": ({ profileId, expectedVersion, patch }, { account }) => {
    const child = familyOf(account).child(profileId);
    const { ageBand } = child.profile;
    const change = { current: child.controls, ageBand, expectedVersion, patch };
    const result = applyChildControlsPatch(change);
    if (!result.ok) {
      throw refusal(result.code === "stale_version" ? KIDS_CONFLICT_CODE : result.code);
    }
    child.controls = result.controls;
    return result.controls;
  },
  "kids/activity/list": ({ profileId, days }, { account }) => {
    const { controls, chat } = familyOf(account).child(profileId);
    const since = later(-days * DAY_MS);
    const items = chat.activityForParent().filter(({ at }) => at > since);
    return { visibility: controls.visibility, items };
  },
  "kids/activity/clear": ({ profileId }, { account }) => {
    familyOf(account).child(profileId).chat.clear();
    return OK;
  },
  "kids/alerts/list": ({ profileId, unackedOnly }, { account }) => {
    const children = [...familyOf(account).children.values()];
    const items = children
      .filter(({ profile }) => !profileId || profile.id === profileId)
      .flatMap(({ alerts }) => alerts)
      .filter(({ acknowledgedAt }) => !unackedOnly || !acknowledgedAt);
    return { items };
  },
  "kids/alerts/acknowledge": ({ alertId }, { account }) => {
    const alert = alertsOf(account).find(({ id }) => id === alertId);
    if (!alert) throw new ORPCError("NOT_FOUND");
    alert.acknowledgedAt ??= later(0);
    return OK;
  },
  "kids/alerts/delete": ({ alertId }, { account }) => {
    for (const child of familyOf(account).children.values()) {
      child.alerts = child.alerts.filter(
        ({ id, acknowledgedAt }) => id !== alertId || !acknowledgedAt,
      );
    }
    return OK;
  },
  "kids/report/list": ({ profileId }, { account }) => {
    const child = familyOf(account).child(profileId);
    writeDueReport(child);
    return { items: child.reports };
  },
  "kids/report/delete": ({ reportId }, { account }) => {
    for (const child of familyOf(account).children.values()) {
      child.reports = child.reports.filter(({ id }) => id !== reportId);
    }
    return OK;
  },

  "kids/me": (_, caller) => {
    const { family, child } = callingChild(caller);
    const { features, dailyLimitMinutes, visibility, quietHours } = child.controls;
    const { timezone } = family.account;
    const now = kidsNow();
    const used = timezone ? (child.usage.get(localDayOf(now, timezone)) ?? 0) : 0;
    return {
      profile: child.profile,
      botId: child.chat.botId,
      features,
      dailyLimitMinutes,
      usedTodayMinutes: Math.round(used / 60),
      quietNow: timezone !== null && isQuietNow(quietHours, localMinuteOfDay(now, timezone)),
      visibility,
    };
  },
  "kids/session/exitToParent": ({ pin }, caller) => {
    const { family, device } = callingChild(caller);
    family.needPin(pin, device);
    endChildSession(caller.childToken);
    return OK;
  },
  "kids/chat/get": (_, caller) => {
    const { child, session } = callingChild(caller);
    return child.chat.snapshot(session);
  },
  "kids/chat/messages": ({ before }, caller) => {
    const { child, session } = callingChild(caller);
    return child.chat.page(session, before);
  },
  "kids/chat/send": ({ text, clientNonce }, caller) => {
    const writer = callingChild(caller);
    return writer.family.account.once(clientNonce, () => sendToTutor(writer, text));
  },
  "kids/chat/stop": (_, caller) => {
    const { child, session } = callingChild(caller);
    child.chat.stop(session);
    return OK;
  },
  "kids/homework/upload": async (photo, caller) => {
    const { child } = callingChild(caller);
    if (!child.controls.features.homeworkPhoto) return { status: "disabled" };
    const verdict = await judgeHomeworkImage(classifier, photo);
    return verdict === "allow"
      ? { status: "accepted", photoId: newId() }
      : { status: "rejected_safety" };
  },
};

const alertsOf = (account: Caller["account"]) =>
  [...familyOf(account).children.values()].flatMap(({ alerts }) => alerts);
