/** Opens what was found, in its own space. Who leaves before that stays in the space they came from. */
import { router, useFocusEffect, useNavigation } from "expo-router";
import { useCallback, useEffect, useRef } from "react";
import { rememberSession } from "@/client/server/place";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { selectSpace, spaceSelectionSeq } from "@/client/server/spaceSelection";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { keyboard } from "@/platform/keyboard";
import type { SearchRow } from "./searchRows";

export function useOpenRow() {
  const navigation = useNavigation();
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

  useEffect(() => navigation.addListener("beforeRemove", leave), [navigation, leave]);
  const isIdle = useCallback(() => screen.focused && !screen.busy, [screen]);

  const open = useCallback(
    async ({ spaceId, destination }: SearchRow) => {
      if (!isIdle()) return;
      screen.busy = true;
      screen.opens += 1;
      const own = screen.opens;
      const isCurrent = () => screen.focused && screen.opens === own;
      const move = spaceId ? moveTo(spaceId) : undefined;
      // Opening the chat removes this screen, which is no reason to go back to the former space.
      let isOpened = false;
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
        isOpened = isCurrent() && (!move || move.isThere());
        if (isOpened) router.replace(destination);
      } finally {
        if (isCurrent()) screen.busy = false;
        else if (!isOpened) await move?.takeBack();
      }
    },
    [screen, isIdle],
  );
  return { open, leave, isIdle };
}

function moveTo(spaceId: string) {
  const before = selectedSpaceId() ?? "";
  const isSameSession = rememberSession();
  const done = selectSpace(spaceId);
  const own = spaceSelectionSeq();
  const isNewest = () => spaceSelectionSeq() === own;
  /** Nobody has moved on since, or signed out. */
  const isThere = () => isSameSession() && isNewest() && selectedSpaceId() === spaceId;
  return {
    done,
    isNewest,
    isThere,
    async takeBack() {
      if ((await done) && isThere() && before !== spaceId) {
        await selectSpace(before).catch(() => {});
      }
    },
  };
}
