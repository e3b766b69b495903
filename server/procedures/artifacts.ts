import { ORPCError } from "@orpc/server";
import {
  AttachmentValidationError,
  decodeAttachmentBase64,
  validateAttachmentMimeType,
} from "@/shared/attachments/attachmentFiles";
import type { Account } from "../world/Account";
import type { Artifact } from "../world/records";
import { type Handlers, OK } from "./caller";

const PAGE = 30;

function fileOf(account: Account, artifactId: string): Artifact {
  const file = account.files.get(artifactId);
  if (!file) throw new ORPCError("NOT_FOUND", { message: "File not found." });
  return file;
}

/** What the user attaches. The files that bots make may be anything. */
function checkAttachment({
  mimeType,
  contentBase64,
}: Pick<Artifact, "mimeType" | "contentBase64">) {
  try {
    validateAttachmentMimeType(mimeType);
    decodeAttachmentBase64(contentBase64);
  } catch (error) {
    if (!(error instanceof AttachmentValidationError)) throw error;
    throw new ORPCError("BAD_REQUEST", { message: error.message });
  }
}

export const artifactProcedures: Handlers = {
  "artifacts/create": ({ clientNonce, ...file }, { account }) =>
    account.once(clientNonce, () => {
      checkAttachment(file);
      return account.files.add(file);
    }),
  "artifacts/get": ({ artifactId }, { account }) => fileOf(account, artifactId),
  "artifacts/getById": ({ artifactId }, { account }) => fileOf(account, artifactId),
  "artifacts/listVersions": ({ familyId }, { account }) =>
    account.files.versions(fileOf(account, familyId)),
  "artifacts/listSpace": ({ botId, cursor, limit = PAGE }, { account, space }) => {
    const all = account.files.latest((file) =>
      botId ? file.botId === botId : space.holds(file.groupId ?? file.botId),
    );
    const start = Number(cursor ?? 0);
    const items = all
      .slice(start, start + limit)
      .map((file) => ({ ...file, versionCount: account.files.versions(file).length }));
    return { items, nextCursor: start + limit < all.length ? String(start + limit) : null };
  },
  "artifacts/remove": ({ artifactId }, { account }) => {
    account.files.remove(fileOf(account, artifactId));
    return OK;
  },
};
