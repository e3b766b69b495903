/** What is typed to keep a credential in the vault, and when it can be saved. */
import { isPrivateNetworkHost } from "@/contract/base/networkAddress";
import type { ProcedureInput, ProcedureReply } from "@/contract/procedures/types";
import {
  BASIC_USERNAME_PATTERN,
  HEADER_NAME_PATTERN,
  isCredentialHeader,
} from "@/contract/secrets/authValues";
import {
  BOT_SECRET_NAME_PATTERN,
  commandVariableName,
  commandVariableProblem,
} from "@/contract/secrets/names";
import { loginText } from "@/contract/secrets/websiteLogin";
import { parseWebUrl } from "@/shared/links/parseUrl";
import { secretDestinationLabel } from "./destinations";
import type { LoginFieldDraft } from "./LoginFieldsEditor";

export type VaultEntry = ProcedureReply<"vault/list">[number];
export type VaultDestination = ProcedureInput<"vault/put">["destination"];
type CredentialAuth = VaultDestination["auth"];
export type CredentialType = CredentialAuth["type"];
/** A credential whose value can be shown and replaced. */
export type ReadableCredential = VaultEntry & { auth: CredentialAuth };

export interface CredentialDraft {
  name: string;
  origin: string;
  type: CredentialType;
  headerName: string;
  basicUsername: string;
}

export const EMPTY_DRAFT: CredentialDraft = {
  name: "",
  origin: "",
  type: "bearer",
  headerName: "",
  basicUsername: "",
};

export interface SecretDraft {
  value: string;
  /** Of a website login, which has no single value. */
  fields: LoginFieldDraft[];
}

export function readableCredential(entry: VaultEntry): ReadableCredential | null {
  const { auth } = entry;
  return auth && BOT_SECRET_NAME_PATTERN.test(entry.name) ? { ...entry, auth } : null;
}

export const credentialDetail = ({ auth, ...entry }: VaultEntry) =>
  auth ? secretDestinationLabel({ ...entry, auth }) : entry.origin;

/** An empty name has no problem yet. */
export function credentialNameProblem(
  draft: Pick<CredentialDraft, "name" | "type">,
): "invalid" | "reserved" | undefined {
  const name = draft.name.trim();
  if (!name) return undefined;
  if (!BOT_SECRET_NAME_PATTERN.test(name)) return "invalid";
  const isTaken = draft.type === "command" && commandVariableProblem(commandVariableName(name));
  return isTaken ? "reserved" : undefined;
}

/** Whether the service takes the header or the user name. An empty one has no problem yet. */
export function isAuthRefused({ type, headerName, basicUsername }: CredentialDraft): boolean {
  const header = headerName.trim();
  if (type === "header") return !HEADER_NAME_PATTERN.test(header) || !isCredentialHeader(header);
  return type === "basic" && !BASIC_USERNAME_PATTERN.test(basicUsername.trim());
}

function credentialAuth({ type, headerName, basicUsername }: CredentialDraft): CredentialAuth {
  switch (type) {
    case "header":
      return { type, name: headerName.trim() };
    case "basic":
      return { type, username: basicUsername.trim() };
    default:
      return { type };
  }
}

export const credentialDestination = (
  name: string,
  origin: string,
  auth: CredentialAuth,
): VaultDestination => (auth.type === "command" ? { name, auth } : { name, origin, auth });

export const draftDestination = (draft: CredentialDraft) =>
  credentialDestination(draft.name.trim(), draft.origin.trim(), credentialAuth(draft));

/**
 * The site that was meant by an address without a scheme, of one of its pages, or of the days before
 * https. Machines on one's own network may still go without. What is no address stays as it was typed.
 */
export function siteOrigin(typed: string): string {
  const address = typed.trim();
  const url = parseWebUrl(address.includes("://") ? address : `https://${address}`);
  if (!url || url.username) return typed;
  const isLocal = url.protocol === "http:" && isPrivateNetworkHost(url.hostname);
  return `${isLocal ? "http" : "https"}://${url.host}`;
}

/** The text to store; nothing while it can't be. */
export const credentialValue = (type: CredentialType, { value, fields }: SecretDraft) =>
  (type === "login" ? loginText(fields) : value) || undefined;

export const secretReady = (type: CredentialType, secret: SecretDraft) =>
  credentialValue(type, secret) !== undefined;

/** The service judges the form of the site. */
export function draftReady(draft: CredentialDraft, secret: SecretDraft): boolean {
  const { name, type, origin, headerName, basicUsername } = draft;
  const needed = {
    bearer: [origin],
    header: [origin, headerName],
    basic: [origin, basicUsername],
    login: [origin],
    command: [],
  }[type];
  return (
    [name, ...needed].every((text) => text.trim() !== "") &&
    !credentialNameProblem(draft) &&
    !isAuthRefused(draft) &&
    secretReady(type, secret)
  );
}

/** A credential of the same name gives its place to the new one. */
export function withCredential(entries: readonly VaultEntry[], entry: VaultEntry): VaultEntry[] {
  return entries.some(({ name }) => name === entry.name)
    ? entries.map((each) => (each.name === entry.name ? entry : each))
    : [...entries, entry];
}
