/** How the screens look to one child: in its own colour, and the younger, the larger and the livelier. */
import type { AgeBand } from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { readableOn, resolvePersonaColorDef } from "@/shared/bots/personaColors";
import { withAlpha } from "@/ui/theme/colors";

interface BandLook {
  kind: "playful" | "middle" | "teen";
  avatar: number;
  name: number;
  greeting: { fontSize: number; lineHeight: number; fontWeight: "600" | "700" };
  composer: { minHeight: number; borderRadius: number; fontSize: number };
  words: { fontSize: number; lineHeight: number };
}

const usual = {
  avatar: 32,
  name: 16,
  greeting: { fontSize: 26, lineHeight: 33, fontWeight: "600" },
  composer: { minHeight: 56, borderRadius: 28, fontSize: 17 },
  words: { fontSize: 17, lineHeight: 25 },
} as const;

const BANDS: Readonly<Record<AgeBand, BandLook>> = {
  "6-9": {
    kind: "playful",
    avatar: 44,
    name: 20,
    greeting: { fontSize: 30, lineHeight: 38, fontWeight: "700" },
    composer: { minHeight: 72, borderRadius: 36, fontSize: 20 },
    words: { fontSize: 20, lineHeight: 28 },
  },
  "10-12": { ...usual, kind: "middle" },
  "13-15": { ...usual, kind: "teen" },
  "16-17": { ...usual, kind: "teen" },
};

export function childLook({ id, ageBand, colorKey }: ChildProfile) {
  const { hex, eyeColor } = resolvePersonaColorDef(id, colorKey);
  return {
    // A newer server may know ages that this app does not.
    ...(BANDS[ageBand] ?? BANDS["16-17"]),
    color: hex,
    onColor: eyeColor,
    /** Lies under words. */
    pale: withAlpha(hex, 0.24),
    /** Shows on every ground, also where the colour is white. */
    line: withAlpha(readableOn("#FFFFFF", hex), 0.5),
  };
}

export type ChildLook = ReturnType<typeof childLook>;
