/** Draws whatever the inbox lists. */
import { useCallback } from "react";
import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { LeftOutIfBroken } from "@/ui/layout/LeftOutIfBroken";
import { BotRow, GroupRow } from "./ChatRows";
import { SectionHeadingRow, SpaceHeadingRow } from "./InboxHeadings";
import type { InboxItem } from "./inboxItems";
import { type ChatHandlers, PinnedTiles } from "./PinnedTiles";

/** Stays the same for as long as the inbox is open, so that no row is drawn again because of it. */
export interface InboxHandlers extends ChatHandlers {
  chooseInboxSpace: (spaceId: string) => void;
  confirmDeleteSpace: (space: InboxSpace) => void;
  deleteSection: (section: { id: string; name: string }) => void;
  toggleCollapsed: (key: string) => void;
}

interface InboxView {
  /** Whose sections can be changed. */
  spaceId: string | undefined;
  /** The list only serves to pick a bot for something that is shared. */
  sharing: boolean;
  spaceBusy: boolean;
  recovering: boolean;
  /** Today's first moment. */
  day: number;
  handlers: InboxHandlers;
}

export function useInboxRenderItem(view: InboxView) {
  const { spaceId, sharing, spaceBusy, recovering, day, handlers } = view;
  const draw = useCallback(
    (item: InboxItem) => {
      switch (item.type) {
        case "pinned":
          return <PinnedTiles chats={item.chats} handlers={handlers} />;
        case "heading":
          return item.space ? (
            <SpaceHeadingRow
              heading={item}
              isCurrent={item.space.id === spaceId}
              isBusy={spaceBusy}
              mayDelete={!spaceBusy && !recovering}
              hasMenu={!sharing}
              onChoose={handlers.chooseInboxSpace}
              onDelete={handlers.confirmDeleteSpace}
            />
          ) : (
            <SectionHeadingRow
              heading={item}
              onToggle={handlers.toggleCollapsed}
              onDelete={sharing ? undefined : handlers.deleteSection}
            />
          );
        case "bot":
          return (
            <BotRow
              bot={item.bot}
              day={day}
              onPress={handlers.openBot}
              onLongPress={sharing ? undefined : handlers.organizeBot}
            />
          );
        case "group":
          return (
            <GroupRow
              group={item.group}
              day={day}
              onPress={handlers.openGroup}
              onLongPress={handlers.organizeGroup}
            />
          );
      }
    },
    [spaceId, sharing, spaceBusy, recovering, day, handlers],
  );
  return useCallback(
    ({ item }: { item: InboxItem }) => <LeftOutIfBroken>{draw(item)}</LeftOutIfBroken>,
    [draw],
  );
}
