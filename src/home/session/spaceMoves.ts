/** The user goes to another space, or deletes one. One such move runs at a time. */

import { loadSavedInbox } from "@/client/cache/savedChats";
import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { errorText } from "@/client/errors/errorText";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { NO_ACTIVITY } from "../activity/spaceActivity";
import {
  canDeleteInboxSpace,
  deleteSpaceTitle,
  removeInboxSpace,
  retryInboxSpaceFallback,
  selectInboxSpace,
} from "../inbox/inboxSpaces";
import type { Inbox } from "./Inbox";

/** Also the way out when the device could not store the space that followed a deleted one. */
export async function chooseInboxSpace(
  inbox: Inbox,
  spaceId: string,
  onChosen?: (spaceId: string) => void,
): Promise<void> {
  const { isMoving, spaceRecoveryId } = inbox.state.get();
  if (isMoving) return;
  await move(inbox, async () => {
    onChosen?.(spaceId);
    const select = spaceId === spaceRecoveryId ? retryInboxSpaceFallback : selectInboxSpace;
    try {
      const isSelected = await select(spaceId, () => showSpace(inbox, spaceId));
      if (!isSelected) throw new Error(t("Could not switch spaces"));
    } catch (error) {
      const actionError = errorText(error, t("Could not switch spaces"));
      inbox.change({ actionError });
      dialogs.alert(actionError, t("Try again."));
    }
  });
}

/** What the device remembers of the space stands there until the server has answered. */
async function showSpace(inbox: Inbox, spaceId: string) {
  inbox.change({ spaceRecoveryId: undefined });
  const saved = await loadSavedInbox().catch(() => null);
  if (saved?.me.spaceId === spaceId) {
    const { bots, groups, botSections, me: account } = saved;
    inbox.change({ bots, groups, botSections, account });
  }
  await reload(inbox);
}

async function reload(inbox: Inbox) {
  // This comes first, because a closed inbox refuses to load.
  inbox.change({ isMoving: false, activity: NO_ACTIVITY });
  await inbox.refresh();
  await inbox.loadActivity();
}

async function move(inbox: Inbox, steps: () => Promise<void>) {
  inbox.change({ isMoving: true, spaceBusy: true });
  inbox.dropRunningLoads();
  try {
    await steps();
  } finally {
    inbox.change({ isMoving: false, spaceBusy: false });
  }
}

export function confirmDeleteSpace(
  inbox: Inbox,
  space: InboxSpace,
  onChosen?: (spaceId: string) => void,
) {
  const mayDelete = () => canDeleteInboxSpace(space) && !inbox.isClosed;
  if (!mayDelete()) return;
  dialogs.alert(deleteSpaceTitle(space), t("This removes the space for everyone."), [
    { text: t("Cancel"), style: "cancel" },
    {
      text: t("Delete"),
      style: "destructive",
      onPress: () => {
        if (mayDelete()) void move(inbox, () => deleteSpace(inbox, space.id, onChosen));
      },
    },
  ]);
}

async function deleteSpace(inbox: Inbox, spaceId: string, onChosen?: (spaceId: string) => void) {
  try {
    const spaceRecoveryId = await removeInboxSpace(spaceId, async () => {
      // A chat of the deleted space may still be open beside the inbox.
      onChosen?.(selectedSpaceId() ?? "");
      await reload(inbox);
    });
    if (spaceRecoveryId)
      inbox.change({ spaceRecoveryId, actionError: t("Could not switch spaces") });
  } catch (error) {
    alertFailure(t("Could not delete space"), error);
  }
}
