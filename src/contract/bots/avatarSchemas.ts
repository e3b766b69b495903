/** Checks a bot's look. Apart from `avatar`, which the app's first screen needs without any schema. */
import { z } from "zod";
import { text } from "../base/text";
import { BOT_AVATAR_SETS, BOT_AVATAR_VALUE_MAX_LENGTH, isBotAvatarValue } from "./avatar";

export const BotAvatarSetSchema = z.enum(BOT_AVATAR_SETS);

export const BotAvatarValueSchema = text({ min: 1, max: BOT_AVATAR_VALUE_MAX_LENGTH }).refine(
  isBotAvatarValue,
  "Invalid bot avatar",
);
