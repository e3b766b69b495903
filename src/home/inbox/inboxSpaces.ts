/** Choosing and deleting a space, also when the device can't store which one is selected. */

import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { rpc } from "@/client/rpc/rpc";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { adoptDeletedSpaceFallback, selectSpace } from "@/client/server/spaceSelection";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

type DeletableSpace = Pick<InboxSpace, "name" | "isDefault" | "canDelete" | "botCount" | "bots">;

export const canDeleteInboxSpace = ({ isDefault, canDelete }: DeletableSpace): boolean =>
  !isDefault && canDelete === true;

export function deleteSpaceTitle({ name, botCount, bots }: DeletableSpace): string {
  const count = botCount ?? bots.length;
  if (count === 0) return t("Delete {name}?", { name });
  return count === 1
    ? t("Delete {name} and its bot?", { name })
    : t("Delete {name} and its {count} bots?", { name, count });
}

type Step = () => Promise<void>;

const isStored = (selection: Promise<boolean>) => selection.catch(() => false);

/** False when the space could not be selected. The inbox then stays as it is. */
export async function selectInboxSpace(spaceId: string, refresh: Step): Promise<boolean> {
  if (!(await isStored(selectSpace(spaceId)))) return false;
  await refresh();
  return true;
}

export async function retryInboxSpaceFallback(spaceId: string, refresh: Step): Promise<boolean> {
  if (!(await isStored(adoptDeletedSpaceFallback(spaceId)))) return false;
  await refresh();
  return true;
}

/**
 * Gives the id of the space that the server chose in its place, when the device could not store
 * that. Until it is stored, the next start would look for the deleted space.
 */
export async function removeInboxSpace(spaceId: string, after: Step): Promise<string | undefined> {
  const { activeSpaceId } = await rpc("spaces/remove", { spaceId });
  const settled =
    spaceId !== selectedSpaceId() ||
    (await isStored(selectSpace(activeSpaceId))) ||
    (await isStored(adoptDeletedSpaceFallback(activeSpaceId)));
  await after();
  return settled ? undefined : activeSpaceId;
}

/** The chat that is being opened in another space. A later one takes its place. */
let opening: object | undefined;

/** Runs `proceed` once the space is the selected one. Mostly that is at once. */
export async function openMobileSpace(spaceId: string | undefined, proceed: () => void) {
  if (!spaceId || (!opening && spaceId === selectedSpaceId())) return proceed();
  const own = {};
  opening = own;
  const isSelected = await isStored(selectSpace(spaceId));
  if (own !== opening) return;
  opening = undefined;
  if (isSelected) proceed();
  else dialogs.alert(t("Could not switch spaces"), t("Try again."));
}
