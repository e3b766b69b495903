/**
 * Whose an unsent message is: one person's on one server. It waits for them over any number of
 * sessions, and nobody else ever finds it.
 */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";

export interface OutboxOwner {
  apiBase: string;
  userId: string;
}

export const isSameOwner = (one: OutboxOwner, other: OutboxOwner) =>
  one.apiBase === other.apiBase && one.userId === other.userId;

export const OUTBOXES: Place = { root: "documents", segments: ["outbox"] };

const folderOfUser = (userId: string) => `user-${encodeURIComponent(userId)}`;

/** What belongs to its owner within a folder for all. */
export const ownPart = (folder: Place, { apiBase, userId }: OutboxOwner) =>
  within(folder, encodeURIComponent(apiBase), folderOfUser(userId));

export const ownerFolder = (owner: OutboxOwner) => ownPart(OUTBOXES, owner);

/** The addresses for which somebody has a part in such a folder. */
export const serversOf = (userId: string, folder = OUTBOXES) =>
  files
    .list(folder)
    .filter(({ name }) => files.exists(within(folder, name, folderOfUser(userId))))
    .map(({ name }) => decodeURIComponent(name));
