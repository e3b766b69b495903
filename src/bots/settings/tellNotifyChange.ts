import { afterChatNotifyChange } from "@/client/notifications/shownNotifications";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";

/** Lets the device follow a stored change. The change stands, whether or not it can. */
export async function tellNotifyChange(threadId: string, notify: boolean): Promise<void> {
  try {
    const token = await loadSessionToken();
    const spaceId = selectedSpaceId() ?? "";
    await afterChatNotifyChange(currentApiBase(), token, spaceId, { threadId, notify });
  } catch {}
}
