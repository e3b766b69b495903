/** How an animated logo avatar blinks and moves: different for each bot, the same every time. */
import { BOT_AVATAR_COLORS, resolvePersonaColorDef, seededEntry } from "./personaColors";
import { shippedHash, shippedRandom } from "./seededRandom";

export const LOGO_AVATAR_LOOP_MS = 24_000;

const STEADY_PERIODS = [4000, 4800, 6000] as const;
const WRITING_PERIODS = [1200, 1500, 2000] as const;

export function seededLogoAvatarColor(seed: string): string {
  return seededEntry(BOT_AVATAR_COLORS, shippedHash(`logo-avatar/color/v1/${seed}`));
}

export function logoAvatarTraits(seed: string, color?: string) {
  const random = shippedRandom(shippedHash(`logo-avatar/v2/${seed}`));
  // The order of these draws is what makes a bot look the same in every release.
  const blinkVariant = random() < 0.5 ? "three" : "four";
  const blinkDelayMs = -Math.floor(random() * LOGO_AVATAR_LOOP_MS * 1000 + 0.5) / 1000;
  const pace = Math.floor(random() * 3);
  const phase = random();
  const side = random() > 0.5 ? 1 : -1;
  const energy = 0.92 + random() * 0.16;

  const persona = resolvePersonaColorDef(seed, color || seededLogoAvatarColor(seed));
  const steady = STEADY_PERIODS[pace] ?? STEADY_PERIODS[0];
  return {
    color: persona.hex,
    originalOrange: persona.id === "orange",
    blinkMs: LOGO_AVATAR_LOOP_MS,
    blinkVariant,
    blinkDelayMs,
    phase,
    side,
    energy,
    periods: {
      idle: LOGO_AVATAR_LOOP_MS,
      working: steady,
      reading: steady,
      writing: WRITING_PERIODS[pace] ?? WRITING_PERIODS[0],
      thinking: 6000,
      computer: 6000,
      waiting: steady,
      error: steady,
    },
  } as const;
}
