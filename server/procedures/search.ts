/** Finds chats, messages, files, links and routines, in whichever space they are. */
import type { SearchHit } from "@/contract/thread/search";
import { matchesSearchQuery, snippetAroundMatch } from "@/shared/search/searchText";
import type { Account } from "../world/Account";
import { type Message, textOf } from "../world/records";
import type { Space } from "../world/Space";
import type { Handlers } from "./caller";

const MOST_HITS = 25;
const ADDRESS = /https?:\/\/[^\s<>()[\]"']+/g;

/** A chat as its hits name it. */
type Place = Pick<SearchHit, "botId" | "botName" | "groupId" | "groupName"> & { title: string };

const placesOf = (space: Space): Place[] => [
  ...[...space.bots.values()].map(({ id, name }) => ({ botId: id, botName: name, title: name })),
  ...[...space.groups.values()].map(({ id, name }) => ({
    groupId: id,
    groupName: name,
    title: name,
  })),
];

function messageHits(place: Place, message: Message, q: string): SearchHit[] {
  const text = textOf(message);
  if (!matchesSearchQuery(q, text)) return [];
  const found = { ...place, messageId: message.id, seq: message.seq };
  const links = (text.match(ADDRESS) ?? []).filter((url) => matchesSearchQuery(q, url));
  return [
    ...links.map((url) => ({ ...found, kind: "link" as const, title: url, snippet: url, url })),
    { ...found, kind: "message", snippet: snippetAroundMatch(text, q) },
  ];
}

function fileHits(account: Account, space: Space, place: Place, q: string): SearchHit[] {
  const isHere = ({ botId, groupId }: { botId: string | null; groupId: string | null }) =>
    place.groupId ? groupId === place.groupId : !groupId && botId === place.botId;
  const messages = space.thread(place)?.messages ?? [];
  return account.files
    .latest((file) => isHere(file) && matchesSearchQuery(q, file.name))
    .map(({ id, name }) => ({
      ...place,
      kind: "file" as const,
      title: name,
      snippet: "",
      artifactId: id,
      messageId: messages.findLast((message) => holdsFile(message, id))?.id,
    }));
}

const holdsFile = ({ blocks }: Message, id: string) =>
  blocks.some((block) => "artifactId" in block && block.artifactId === id);

const routineHits = (space: Space, q: string): SearchHit[] =>
  [...space.routines.values()]
    .filter(({ name, prompt }) => matchesSearchQuery(q, `${name} ${prompt}`))
    .map(({ id: routineId, botId, name: title, prompt }) => ({
      kind: "routine" as const,
      botId,
      botName: space.bots.get(botId)?.name ?? "",
      title,
      snippet: snippetAroundMatch(prompt, q),
      routineId,
    }));

function hitsIn(account: Account, space: Space, q: string): SearchHit[] {
  const places = placesOf(space);
  const chats = places.filter(({ title }) => matchesSearchQuery(q, title));
  return [
    ...chats.map((place) => ({ ...place, kind: "conversation" as const, snippet: "" })),
    ...routineHits(space, q),
    ...places.flatMap((place) => fileHits(account, space, place, q)),
    ...places.flatMap((place) =>
      (space.thread(place)?.messages ?? []).flatMap((message) => messageHits(place, message, q)),
    ),
  ];
}

export const searchProcedures: Handlers = {
  "search/query": ({ q }, { account }) => ({
    hits: [...account.spaces.values()]
      .flatMap((space) => hitsIn(account, space, q))
      .slice(0, MOST_HITS),
  }),
};
