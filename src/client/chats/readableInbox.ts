/**
 * Leaves out of the inbox what can't be listed, so that the rest of it can. One bad record must not
 * keep anybody from their other chats, nor from their account.
 */
import { isId, isRecord, isText, recordsOf, withRecords } from "@/shared/records/recordOf";

type Row = Record<string, unknown>;

const isChat = ({ id, preview }: Row) => isId(id) && isText(preview);

function readableLists(space: Row): Row {
  const { bots, groups, botSections, externalConversations } = space;
  return {
    ...space,
    bots: recordsOf(bots).filter(isChat),
    groups: recordsOf(groups)
      .filter((group) => isChat(group) && Array.isArray(group.members))
      .map((group) => withRecords(group, "members")),
    botSections: recordsOf(botSections).filter(({ id }) => isId(id)),
    externalConversations: recordsOf(externalConversations),
  };
}

export function readableInbox(navigation: unknown): unknown {
  if (!isRecord(navigation) || !isRecord(navigation.current)) return navigation;
  const { current, spaces } = navigation;
  return {
    ...navigation,
    current: readableLists(current),
    spaces: recordsOf(spaces)
      .filter(({ id }) => isId(id))
      .map(readableLists),
  };
}
