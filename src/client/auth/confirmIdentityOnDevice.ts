/** How people prove, before something sensitive, that they are who is signed in. */
import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";

export type IdentityMethod = "sso" | "email";
export type IdentityProof = "password" | "code";

/** The answer that asks for another code. Nobody can type it. */
export const NEW_CODE = Symbol("new code");
export type IdentityAnswer = string | typeof NEW_CODE | null;

export interface IdentityOperations {
  fetchAccountSecurity: () => Promise<AccountSecurity>;
  requestIdentityCode: () => Promise<void>;
  confirmIdentity: (proof: { password: string } | { code: string }) => Promise<void>;
  /** False when the user gave up. */
  reauthenticate: () => Promise<boolean>;
  choose: (methods: IdentityMethod[]) => Promise<IdentityMethod | null>;
  ask: (kind: IdentityProof, error: string | undefined) => Promise<IdentityAnswer>;
  errorText: (failure: unknown) => string;
}

/** False when the user gave up. Fails when there is no way to ask. */
export async function confirmIdentityOnDevice(operations: IdentityOperations): Promise<boolean> {
  const security = await operations.fetchAccountSecurity();
  if (security.hasPassword) return askUntilProven("password", operations);
  const methods = methodsWithoutPassword(security);
  if (methods.length === 0) throw new Error(t("Could not continue"));
  const chosen = await operations.choose(methods);
  if (chosen === "sso") return operations.reauthenticate();
  if (chosen !== "email") return false;
  await operations.requestIdentityCode();
  return askUntilProven("code", operations);
}

const methodsWithoutPassword = ({ sso, ssoLinked, emailDeletion }: AccountSecurity) => [
  ...(sso && ssoLinked ? (["sso"] as const) : []),
  ...(emailDeletion ? (["email"] as const) : []),
];

/** The server alone decides how often one may try. */
async function askUntilProven(kind: IdentityProof, operations: IdentityOperations) {
  const { ask, confirmIdentity, requestIdentityCode, errorText } = operations;
  let error: string | undefined;
  const attempt = async (request: () => Promise<void>) => {
    error = await request().then(() => undefined, errorText);
    return error === undefined;
  };
  for (;;) {
    const answer = await ask(kind, error);
    if (answer === NEW_CODE) {
      await attempt(requestIdentityCode);
      continue;
    }
    const proof = kind === "code" ? answer?.trim() : answer;
    if (!proof) return false;
    const body = kind === "code" ? { code: proof } : { password: proof };
    if (await attempt(() => confirmIdentity(body))) return true;
  }
}
