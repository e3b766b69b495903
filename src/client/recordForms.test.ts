/** The app checks these records without the schemas of the contract, and has to agree with them. */
import { z } from "zod";
import {
  accountSecuritySchema,
  authCapabilitiesSchema,
  legacyAuthCapabilitiesSchema,
} from "@/contract/account/signIn";
import { ConnectionCatalogItemSchema, ConnectionSchema } from "@/contract/integrations/connections";
import { PluginPreviewSchema } from "@/contract/integrations/pluginPreview";
import { TutorBlockSchema } from "@/contract/kids/tutorBlock";
import { ReplyPreviewSchema } from "@/contract/thread/repliesAndReactions";
import { childChatItems } from "@/shared/kids/childChatItems";
import { installedPreview } from "@/shared/plugins/installedPlugins";
import { replyMetadata } from "@/shared/thread/replyPreview";
import { isAccountSecurity, readCapabilities } from "./auth/signInOptions";
import { readIntegrationsCache, writeIntegrationsCache } from "./cache/integrationsCache";

type Sample = { [name: string]: unknown };

/**
 * Asks the cache for its verdict by writing the record and reading it back: null means that it was
 * turned down. The other part stays an empty list, so only this record can be the reason.
 */
function isCached(part: "catalog" | "connections", record: unknown): boolean {
  const scope = { apiBase: "https://a.example", userId: "u", spaceId: "s" } as Parameters<
    typeof readIntegrationsCache
  >[0];
  writeIntegrationsCache(scope, { catalog: [], connections: [], [part]: [record] });
  return readIntegrationsCache(scope) !== null;
}

/**
 * Has neither passwordAuth nor sso. The first case adds both for the newer form, and the second
 * uses it as it is.
 */
const olderOptions = {
  passwordReset: true,
  resetUrl: "https://a.example/reset",
  emailCode: true,
  passkeyRpId: "a.example",
  nativePasskeys: { ios: true, android: true },
  crispWebsiteId: "c",
  signup: { google: true, apple: false },
};

// Each row holds a name for the title, the contract's schema, a record that is valid, and the
// app's own check turned into a yes or no.
test.each<[string, z.ZodType, Sample, (record: unknown) => boolean]>([
  [
    "what a server offers for signing in",
    z.union([authCapabilitiesSchema, legacyAuthCapabilitiesSchema]),
    { ...olderOptions, passwordAuth: true, sso: { name: "Acme", availability: "available" } },
    (record) => readCapabilities(record) !== undefined,
  ],
  [
    "what an older server offers",
    z.union([authCapabilitiesSchema, legacyAuthCapabilitiesSchema]),
    olderOptions,
    (record) => readCapabilities(record) !== undefined,
  ],
  [
    "how an account is secured",
    accountSecuritySchema,
    {
      hasPassword: true,
      passwordChangeEnabled: true,
      freshOidcAuth: false,
      ssoLinked: false,
      emailDeletion: true,
      sso: { name: "Acme" },
    },
    isAccountSecurity,
  ],
  [
    "a connected app",
    ConnectionSchema,
    {
      id: "1",
      connectorId: "c",
      provider: "gmail",
      displayName: "Gmail",
      status: "connected",
      capabilities: ["read"],
      createdAt: "2026-05-20T12:00:00Z",
    },
    (record) => isCached("connections", record),
  ],
  [
    "an app that can be connected",
    ConnectionCatalogItemSchema,
    { connectorId: "c", slug: "gmail", name: "Gmail", logo: null, connected: true, noAuth: false },
    (record) => isCached("catalog", record),
  ],
  [
    "an installed plugin",
    PluginPreviewSchema,
    {
      format: "cursor",
      name: "Notes",
      version: "1",
      description: "",
      author: null,
      homepage: null,
      repository: "r",
      license: null,
      keywords: ["a"],
      pinnedSource: "p",
      resolvedSha: "a".repeat(40),
      digest: `sha256:${"a".repeat(64)}`,
      installedSource: "i",
      skills: [{ name: "s", description: "d", files: ["f"] }],
      mcpServers: [{ name: "m", transport: "sse", endpoint: "e", staticHeaderKeys: ["k"] }],
      skipped: [{ kind: "mcp_stdio", name: "n", reason: "r" }],
      builtinNames: ["b"],
    },
    (record) => installedPreview(record as Sample) !== undefined,
  ],
  [
    "the message that a reply answers",
    ReplyPreviewSchema.nullable(),
    {
      role: "bot",
      botId: "b",
      text: "Hello",
      attachment: { kind: "image", artifactId: "a", mimeType: "image/png", name: "a.png" },
    },
    (record) => "replyPreview" in replyMetadata({ replyPreview: record }, undefined),
  ],
  [
    "a step of the tutor",
    TutorBlockSchema,
    {
      kind: "tutor",
      stage: "hint",
      hintIndex: 0,
      hintTotal: 2,
      subject: "matematica",
      checkResult: "correct",
    },
    (block) => {
      // The app has no separate check for a block, so it goes into a minimal message; a block that
      // is turned down leaves the chat item without a tutor.
      const message = { id: "m", seq: 1, role: "bot", blocks: [block] };
      const [item] = childChatItems([message] as Parameters<typeof childChatItems>[0]);
      return item?.tutor !== undefined;
    },
  ],
])("the app and the contract agree on %s", (_, schema, sample, isAccepted) => {
  // The valid record comes first: a check that refused everything would agree with the schema on
  // many spoilt copies.
  expect(isAccepted(sample)).toBe(true);
  for (const spoilt of spoiltCopies(sample)) {
    const { success } = schema.safeParse(spoilt);
    // The schema decides what is right, also where a spoilt copy is still valid, such as an empty
    // text in a free text field. The copy stands on both sides so that a failure prints the record
    // in question.
    expect([spoilt, isAccepted(spoilt)]).toEqual([spoilt, success]);
  }
});

/**
 * Aims at different rules: undefined and null at required fields, "other" at fixed choices, 1.5 at
 * whole numbers, [null] at the items of a list.
 */
const SPOILT = [undefined, null, "", "other", 0, 1.5, false, [], [null], {}];

/** Copies in each of which one value, at any depth, is another. */
function spoiltCopies(record: Sample): Sample[] {
  // Works on lists as well, whose entries have their indexes as names. For { sso: { name: "Acme" }
  // } it gives twenty copies: ten with another sso and ten with another name inside it.
  return Object.entries(record).flatMap(([name, value]) => {
    const isNested = typeof value === "object" && value !== null;
    // An empty list or object has no entries, so it adds no copies from inside and the recursion
    // ends there.
    const inside = isNested ? spoiltCopies(value as Sample) : [];
    const values = [
      ...SPOILT,
      ...inside.map((copy) => (Array.isArray(value) ? Object.values(copy) : copy)),
    ];
    // Spreading a list makes an object of it, so the line above turns such copies back: ["a"]
    // becomes { 0: null } and then [null]. A value of undefined leaves the name in the record
    // instead of removing it.
    return values.map((each) => ({ ...record, [name]: each }));
  });
}
