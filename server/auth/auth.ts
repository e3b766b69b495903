/** Accounts and sign-in. Everything lives in memory and is gone when the server stops. */
import { type BetterAuthPlugin, betterAuth } from "better-auth";
import { memoryAdapter } from "better-auth/adapters/memory";
import { verifyPassword } from "better-auth/crypto";
import { bearer, emailOTP } from "better-auth/plugins";
import { sendCode } from "../dev/mail";
import { endChildSessions } from "../kids/Family";
import { accountEndpoints } from "./accountEndpoints";
import { refuseUninvited } from "./invitations";

export const DEMO_ACCOUNT = {
  email: "demo@tuvi.test",
  password: "tuvi-demo-1",
  name: "Ana Demo",
};
/** Whoever signs up as demo+anything@tuvi.test finds the demo's chats in an account of their own. */
const DEMO_EMAIL = /^demo(\+[\w-]+)?@tuvi\.test$/;

export type Auth = ReturnType<typeof createAuth>;

type People = {
  user: { id: string; email: string }[];
  account: { userId: string; password?: string | null }[];
  session: object[];
  verification: object[];
  passkey: object[];
};

const people: People = { user: [], session: [], account: [], verification: [], passkey: [] };
// Accounts last as long as the process, and so may the key that signs their cookies.
const secret = crypto.randomUUID() + crypto.randomUUID();

/** All addresses of this server know the same people. */
export function createAuth(address: string, more: BetterAuthPlugin[] = []) {
  return betterAuth({
    baseURL: address,
    basePath: "/api/auth",
    secret,
    trustedOrigins: [
      ...["tuvi://", "http://localhost:*", "http://127.0.0.1:*", "https://localhost:*"],
      // Passkeys want to know their page exactly. This one is Expo's.
      "http://localhost:8081",
    ],
    database: memoryAdapter(people),
    rateLimit: { enabled: false },
    emailAndPassword: {
      enabled: true,
      sendResetPassword: async ({ user, token }) => sendCode(user.email, token),
    },
    user: { deleteUser: { enabled: true, afterDelete: async ({ id }) => endChildSessions(id) } },
    databaseHooks: { user: { create: { before: refuseUninvited } } },
    telemetry: { enabled: false },
    plugins: [
      bearer(),
      emailOTP({ sendVerificationOTP: async ({ email, otp }) => sendCode(email, otp) }),
      accountEndpoints(),
      ...more,
    ],
  });
}

/** For procedures that ask for the password once more. */
export async function isPasswordOf(email: string, password: string): Promise<boolean> {
  const user = people.user.find((each) => each.email === email);
  const own = people.account.find((each) => each.userId === user?.id && each.password);
  return !!own?.password && verifyPassword({ hash: own.password, password });
}

export interface SignedIn {
  userId: string;
  email: string;
  name: string;
  sessionId: string;
  isDemo: boolean;
}

export async function signedIn(auth: Auth, headers: Headers): Promise<SignedIn | undefined> {
  const found = await auth.api.getSession({ headers });
  if (!found) return undefined;
  const { user, session } = found;
  const isDemo = DEMO_EMAIL.test(user.email);
  return { userId: user.id, email: user.email, name: user.name, sessionId: session.id, isDemo };
}
