import { ORPCError } from "@orpc/server";
import type { Account } from "../world/Account";
import { type Artifact, newId, now } from "../world/records";
import { type Handlers, OK } from "./caller";

function artifactOf(account: Account, artifactId: string): Artifact {
  const artifact = account.artifacts.get(artifactId);
  if (!artifact) throw new ORPCError("NOT_FOUND", { message: "File not found" });
  return artifact;
}

const PAGE = 30;

export const artifactProcedures: Handlers = {
  "artifacts/create": ({ botId, groupId, clientNonce, description, ...file }, { account }) =>
    account.once(clientNonce, () => {
      const artifact: Artifact = {
        ...file,
        id: newId(),
        botId: botId ?? null,
        groupId: groupId ?? null,
        runId: null,
        description: description ?? null,
        size: Buffer.from(file.contentBase64, "base64").length,
        version: 1,
        createdAt: now(),
      };
      account.artifacts.set(artifact.id, artifact);
      return artifact;
    }),
  "artifacts/get": ({ artifactId }, { account }) => artifactOf(account, artifactId),
  "artifacts/getById": ({ artifactId }, { account }) => artifactOf(account, artifactId),
  "artifacts/listVersions": ({ familyId }, { account }) => [artifactOf(account, familyId)],
  "artifacts/listSpace": ({ botId, cursor, limit = PAGE }, { account }) => {
    const all = [...account.artifacts.values()].filter((file) => !botId || file.botId === botId);
    const start = Number(cursor ?? 0);
    const items = all.slice(start, start + limit).map((file) => ({ ...file, versionCount: 1 }));
    return { items, nextCursor: start + limit < all.length ? String(start + limit) : null };
  },
  "artifacts/remove": ({ artifactId }, { account }) => {
    account.artifacts.delete(artifactId);
    return OK;
  },
};
