/** Opens what was found, in its own space. Who leaves before that stays in the space they came from. */
import { router, useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { selectSpace, spaceSelectionSeq } from "@/client/server/spaceSelection";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { keyboard } from "@/platform/keyboard";
import { searchInboxSession } from "../inbox/inboxSnapshot";
import type { SearchRow } from "./searchRows";

export function useOpenRow() {
  const screen = useRef({ focused: false, busy: false, opens: 0 }).current;
  const leave = useCallback(() => {
    Object.assign(screen, { focused: false, busy: true, opens: screen.opens + 1 });
  }, [screen]);
  useFocusEffect(
    useCallback(() => {
      Object.assign(screen, { focused: true, busy: false });
      return leave;
    }, [screen, leave]),
  );

  const open = async ({ spaceId, destination }: SearchRow) => {
    if (!screen.focused || screen.busy) return;
    screen.busy = true;
    screen.opens += 1;
    const own = screen.opens;
    const isCurrent = () => screen.focused && screen.opens === own;
    const move = spaceId ? moveTo(spaceId) : undefined;
    try {
      if (move) {
        const succeeded = await move.done;
        if (!isCurrent() || !move.isNewest()) return;
        if (!succeeded) {
          dialogs.alert(t("Could not switch spaces"), t("Try again."));
          return;
        }
      }
      await keyboard.dismiss();
      if (isCurrent() && (!move || move.isNewest())) router.replace(destination);
    } finally {
      if (isCurrent()) screen.busy = false;
      else await move?.takeBack();
    }
  };
  return { open, leave };
}

function moveTo(spaceId: string) {
  const before = { spaceId: selectedSpaceId() ?? "", session: searchInboxSession() };
  const done = selectSpace(spaceId);
  const own = spaceSelectionSeq();
  const isNewest = () => spaceSelectionSeq() === own;
  return {
    done,
    isNewest,
    /** Unless somebody has moved on since, or signed out. */
    async takeBack() {
      const session = searchInboxSession();
      const isSame =
        session.generation === before.session.generation &&
        session.apiBase === before.session.apiBase;
      const isThere = (await done) && selectedSpaceId() === spaceId && isNewest();
      if (isSame && isThere && before.spaceId !== spaceId) {
        await selectSpace(before.spaceId).catch(() => {});
      }
    },
  };
}
