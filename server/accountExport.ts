/** Packs everything that somebody has here into an archive, which can be fetched once. */
import { createHash } from "node:crypto";
import type { ServerResponse } from "node:http";
import type { z } from "zod";
import {
  ACCOUNT_EXPORT_FORMAT,
  ACCOUNT_EXPORT_MANIFEST_PATH,
  ACCOUNT_EXPORT_VERSION,
  AccountExportManifestSchema,
  AccountExportRecordSchema,
  accountExportPaths,
} from "@/contract/account/export";
import type { Account } from "./world/Account";
import { type Artifact, newId, now } from "./world/records";
import type { Space } from "./world/Space";

export const ACCOUNT_EXPORT_PATH = "/api/account/export";
const LINK_LIFETIME_MS = 5 * 60_000;

/** By the token in the link. */
const waiting = new Map<string, { account: Account; expiresAt: number }>();

export function offerAccountExport(account: Account): string {
  const token = newId();
  waiting.set(token, { account, expiresAt: Date.now() + LINK_LIFETIME_MS });
  return token;
}

export async function answerAccountExport(token: string | null, response: ServerResponse) {
  const offer = waiting.get(token ?? "");
  waiting.delete(token ?? "");
  if (!offer || offer.expiresAt < Date.now()) return void response.writeHead(410).end();
  const archive = await pack(offer.account);
  response.writeHead(200, { "content-type": "application/zip" }).end(archive);
}

async function pack(account: Account): Promise<Uint8Array> {
  const { strToU8, zipSync } = await import("fflate");
  const entries: Record<string, Uint8Array> = {};
  const { name, email, timezone } = account;
  const spaces = [...account.spaces.values()];
  const manifest: z.input<typeof AccountExportManifestSchema> = {
    format: ACCOUNT_EXPORT_FORMAT,
    version: ACCOUNT_EXPORT_VERSION,
    exportedAt: now(),
    user: { name, email, timezone },
    spaces: spaces.map((space) => ({ id: space.id, name: space.name, createdAt: now() })),
  };
  entries[ACCOUNT_EXPORT_MANIFEST_PATH] = strToU8(
    JSON.stringify(AccountExportManifestSchema.parse(manifest), null, 2),
  );
  for (const space of spaces) {
    const artifacts = account.files.latest(
      ({ botId, groupId }) => space.holds(botId) || space.holds(groupId),
    );
    const records = recordsOf(space, artifacts).map((record) => JSON.stringify(record));
    entries[accountExportPaths.records(space.id)] = strToU8(records.join("\n"));
    for (const file of artifacts) {
      const path = accountExportPaths.artifact(space.id, file.id, file.name);
      entries[path] = contentOf(file);
    }
  }
  return zipSync(entries);
}

const contentOf = ({ contentBase64 }: Artifact) => Buffer.from(contentBase64, "base64");

const chatOf = (space: Space, id: string) => ({
  botId: space.bots.has(id) ? id : null,
  groupId: space.groups.has(id) ? id : null,
});

/** The archive's format leaves out what only matters while the account lives here. */
function recordsOf(space: Space, artifacts: Artifact[]) {
  const bots = [...space.bots.values()].map((bot, position) => ({
    type: "bot",
    crossSpaceCommunication: false,
    position,
    ...bot,
    avatarSet: bot.avatarSet ?? "",
  }));
  const groups = [...space.groups.values()].map((group) => ({
    type: "chat_group",
    ...group,
    botIds: group.members.map(({ botId }) => botId),
  }));
  const chats = [...space.bots.keys(), ...space.groups.keys()].flatMap((id) => {
    const thread = space.thread({ botId: id });
    if (!thread) return [];
    const record = {
      type: "thread",
      id: thread.id,
      createdAt: thread.messages[0]?.createdAt ?? now(),
      ...chatOf(space, id),
      historyCompactedUpToSeq: null,
      historyCompactionSummary: null,
    };
    const messages = thread.messages.map((message) => ({
      type: "message",
      botId: null,
      replyToMessageId: null,
      replyQuote: null,
      ...message,
    }));
    return [record, ...messages];
  });
  const files = artifacts.map((file) => ({
    type: "artifact",
    rootArtifactId: null,
    ...file,
    hash: createHash("sha256").update(contentOf(file)).digest("hex"),
  }));
  const all = [...space.sections.values()].map((section) => ({ type: "bot_section", ...section }));
  return [...all, ...bots, ...groups, ...chats, ...files].map((record) =>
    AccountExportRecordSchema.parse(record),
  );
}
