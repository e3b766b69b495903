/** A message in one line, and the colour of whoever speaks it. */
import type { GroupMember } from "@/contract/bots/groups";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";
import { memberName } from "@/shared/thread/groupMentions";
import { previewMessageText as previewText } from "@/shared/thread/replyPreview";
import type { RosterBot } from "../types";

export const previewMessageText = (message: Pick<ThreadMessage, "role" | "blocks">): string =>
  previewText(message, {
    photo: t("Photo"),
    attachment: t("Attachment"),
    message: t("Message"),
  });

/** Finds also the name of a bot that has left the group since. */
export const speakerNameFor = (
  bots: readonly Pick<RosterBot, "id" | "name">[],
  members: readonly Pick<GroupMember, "botId" | "name">[] | undefined,
  botId: string | undefined,
): string | undefined => memberName(members, botId) ?? bots.find(({ id }) => id === botId)?.name;

export function speakerColorFor(
  bots: readonly Pick<RosterBot, "id" | "color">[],
  members: readonly Pick<GroupMember, "botId" | "color">[] | undefined,
  botId: string | undefined,
): string | undefined {
  if (!botId) return undefined;
  const color =
    bots.find(({ id }) => id === botId)?.color ??
    members?.find((member) => member.botId === botId)?.color;
  return resolvePersonaColorDef(botId, color).light;
}
