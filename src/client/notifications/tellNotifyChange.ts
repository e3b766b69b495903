import { currentApiBase } from "../server/apiBase";
import { selectedSpaceId } from "../server/selectedSpace";
import { loadSessionToken } from "../session/sessionToken";
import { afterChatNotifyChange } from "./shownNotifications";

/** Lets the device follow a stored change. The change also stands where the device can't. */
export async function tellNotifyChange(
  threadId: string | undefined,
  notify: boolean,
): Promise<void> {
  try {
    const token = await loadSessionToken();
    const spaceId = selectedSpaceId() ?? "";
    await afterChatNotifyChange(currentApiBase(), token, spaceId, { threadId, notify });
  } catch {}
}
