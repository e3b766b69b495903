/** How the child's screens look at each age: the younger, the larger and the more colourful. */
import type { AgeBand } from "@/contract/kids/kidsValues";

interface BandStyle {
  look: "playful" | "middle" | "teen";
  avatar: number;
  name: number;
  greeting: { fontSize: number; lineHeight: number; fontWeight: "600" | "700" };
  composer: { minHeight: number; borderRadius: number; fontSize: number };
}

const usual = {
  avatar: 32,
  name: 16,
  greeting: { fontSize: 26, lineHeight: 33, fontWeight: "600" },
  composer: { minHeight: 56, borderRadius: 28, fontSize: 17 },
} as const;

const PLAYFUL: BandStyle = {
  look: "playful",
  avatar: 44,
  name: 20,
  greeting: { fontSize: 30, lineHeight: 38, fontWeight: "700" },
  composer: { minHeight: 72, borderRadius: 36, fontSize: 20 },
};

export function bandStyle(band: AgeBand): BandStyle {
  if (band === "6-9") return PLAYFUL;
  return { ...usual, look: band === "10-12" ? "middle" : "teen" };
}
