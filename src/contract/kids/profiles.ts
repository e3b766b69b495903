/** Child profiles, the family PIN that guards them, and the sessions in which children learn. */
import { z } from "zod";
import { Id, IsoDate } from "../base/records";
import { text } from "../base/text";
import { AGE_BANDS, CHILD_AVATAR_IDS, CHILD_NAME_MAX, PARENT_AGE_METHODS } from "./kidsValues";

export const AgeBandSchema = z.enum(AGE_BANDS);
export const ChildAvatarIdSchema = z.enum(CHILD_AVATAR_IDS);

const sixDigits = () => z.string().regex(/^[0-9]{6}$/);
export const PinSchema = sixDigits();
export const PairingCodeSchema = sixDigits();

const ChildName = text({ trim: true, min: 1, max: CHILD_NAME_MAX });
const ColorKey = text({ min: 1 });

/** The birth year itself is never given back, only the band that follows from it. */
export const ChildProfileSchema = z.object({
  id: Id,
  name: ChildName,
  ageBand: AgeBandSchema,
  avatarId: ChildAvatarIdSchema,
  colorKey: ColorKey,
  createdAt: IsoDate,
  archivedAt: IsoDate.nullable(),
});
export type ChildProfile = z.infer<typeof ChildProfileSchema>;

export const KidsSummarySchema = z.object({
  kidsEnabled: z.boolean(),
  profiles: z.array(ChildProfileSchema),
  pinSet: z.boolean(),
  pinLockedUntil: IsoDate.nullable(),
  /** The account's time zone decides what a day and what an evening is. */
  timezoneSet: z.boolean(),
  parentAgeMethod: z.enum(PARENT_AGE_METHODS).nullable(),
});
export type KidsSummary = z.infer<typeof KidsSummarySchema>;

export const GuardianConsentInputSchema = z.object({
  version: z.string(),
  attestedAdult: z.literal(true),
  /** Lets AI providers outside Brazil work on the child's chats, too. */
  deepseekDirect: z.boolean(),
});

const profileFields = {
  name: ChildName,
  birthYear: z.int().min(1900).max(2100),
  avatarId: ChildAvatarIdSchema,
  colorKey: ColorKey,
};
const ProfileIdInput = z.object({ profileId: Id });

export const ProfileCreateInputSchema = z.object({
  ...profileFields,
  /** Becomes the family PIN, which the first profile needs. */
  pin: PinSchema.optional(),
  guardianConsent: GuardianConsentInputSchema,
});
export const ProfileUpdateInputSchema = z.object(profileFields).partial().extend({ profileId: Id });
export const ProfileArchiveInputSchema = ProfileIdInput;
/** The parent types the child's name once more. */
export const ProfileDeleteInputSchema = ProfileIdInput.extend({ confirmName: ChildName });

export const PinSetInputSchema = z.object({ pin: PinSchema });
export const PinVerifyInputSchema = PinSetInputSchema;
export const PinResetInputSchema = PinSetInputSchema.extend({
  /** Of the account. Whoever has none confirms who they are, and sets the PIN instead. */
  password: text({ min: 1, max: 256 }),
});

export const KidsPinResultSchema = z.discriminatedUnion("ok", [
  z.object({ ok: z.literal(true) }),
  z.object({
    ok: z.literal(false),
    attemptsLeft: z.int().min(0),
    lockedUntil: IsoDate.nullable(),
  }),
]);
export type KidsPinResult = z.infer<typeof KidsPinResultSchema>;

export const PairingCreateInputSchema = ProfileIdInput;
export const PairingCodeResultSchema = z.object({ code: PairingCodeSchema, expiresAt: IsoDate });
export type PairingCodeResult = z.infer<typeof PairingCodeResultSchema>;
export const PairingRedeemInputSchema = z.object({ code: PairingCodeSchema });

export const SessionStartInputSchema = ProfileIdInput.extend(PinSetInputSchema.shape);
export const SessionExitInputSchema = PinSetInputSchema;

export const ChildSessionSchema = z.object({
  token: text({ min: 32 }),
  profileId: Id,
  /** The child's tutor. */
  botId: Id,
  expiresAt: IsoDate,
});
export type ChildSession = z.infer<typeof ChildSessionSchema>;
