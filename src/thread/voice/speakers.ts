import type { RosterBot } from "@/messages/types";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";
import type { Speaker } from "@/voice/speech/playback";

/** How the player names whoever is read aloud. */
export const speakerOf = ({
  id,
  name,
  color,
}: Pick<RosterBot, "id" | "name" | "color">): Speaker => ({
  name,
  color: resolvePersonaColorDef(id, color).light,
});
