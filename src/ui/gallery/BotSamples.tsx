import {
  ORGANIC_AVATAR_FAMILY_COUNT,
  organicAvatarSampleIdentity,
} from "@/shared/bots/avatarOutline";
import { BotAvatar } from "../bots/BotAvatar";
import { BotAvatarStack } from "../bots/BotAvatarStack";
import { BOT_DOT_COLORS, BotDot } from "../bots/BotDot";
import { BotDotStack } from "../bots/BotDotStack";
import { Samples, Section } from "./Section";

const LOOKS = Array.from({ length: ORGANIC_AVATAR_FAMILY_COUNT }, (_, family) => ({
  botId: organicAvatarSampleIdentity(family),
  color: BOT_DOT_COLORS[family] ?? "",
}));
const GROUP = LOOKS.slice(1, 6).map((look, at) => ({
  ...look,
  avatarSet: at === 1 ? ("tuvi" as const) : undefined,
}));

export function BotSamples() {
  return (
    <Section title="Bots">
      {[56, 44, 24].map((size) => (
        <Samples key={size}>
          {LOOKS.map(({ botId, color }) => (
            <BotAvatar key={botId} color={color} identity={botId} size={size} />
          ))}
        </Samples>
      ))}
      <Samples>
        {BOT_DOT_COLORS.map((color) => (
          <BotAvatar key={color} color={color} avatarSet="tuvi" size={44} />
        ))}
        <BotAvatar color="#F97316" avatarSet="tuvi" size={44} muted />
      </Samples>
      <Samples>
        <BotAvatarStack members={GROUP} size={56} />
        <BotAvatarStack members={GROUP} size={30} width={44} max={2} />
        <BotAvatarStack members={GROUP} />
        <BotDot color="#8B5CF6" size={14} />
        <BotDot color="#8B5CF6" size={14} muted />
        <BotDot color="#FFFFFF" size={14} />
        <BotDotStack members={GROUP} size={8} />
      </Samples>
    </Section>
  );
}
