/** Checks the name of a secret. Apart from `names`, which screens need without any schema. */
import { z } from "zod";
import { text } from "../base/text";
import { BOT_SECRET_NAME_PATTERN } from "./names";

export const BotSecretName = z.string().regex(BOT_SECRET_NAME_PATTERN);

/** Of a secret that exists already: its name may come from elsewhere. */
export const StoredBotSecretName = text({ min: 1, max: 256 });
