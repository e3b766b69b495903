import { shareDocument } from "@/client/files/sharing";
import { rpc } from "@/client/rpc/rpc";
import { refuseToChild } from "@/client/session/childSession";
import type { Bot } from "@/contract/bots/bots";
import { share } from "@/platform/share";

/** Android drops longer texts on their way from one app to another. */
const LONGEST_TEXT = 100_000;

/** Hands over all that belongs to a bot: as a text, or as a file when there is much of it. */
export async function exportBot({ id: botId, name }: Pick<Bot, "id" | "name">): Promise<void> {
  const text = JSON.stringify(await rpc("export/bot", { botId }), null, 2);
  refuseToChild();
  if (text.length <= LONGEST_TEXT) await share.text(text);
  else await shareDocument(text, `${name}.json`, "application/json");
}
