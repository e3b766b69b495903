/** What the service offers under /api/auth beside the sign-in library's own endpoints. */
import { randomInt } from "node:crypto";
import { BASE_ERROR_CODES, type BetterAuthPlugin } from "better-auth";
import {
  APIError,
  createAuthEndpoint,
  createAuthMiddleware,
  getOAuthState,
  sessionMiddleware,
} from "better-auth/api";
import { z } from "zod";
import { sendCode } from "../dev/mail";
import { isHosted } from "../hosted";
import { PROVIDER_NAME } from "../outside/identityProvider";
import { confirmedIdentity, signedInAgain } from "./confirmedIdentity";
import { keepInvitation } from "./invitations";

const CODE_LIFETIME_MS = 10 * 60_000;

const invalidCode = () =>
  new APIError("BAD_REQUEST", { code: "INVALID_OTP", message: "Invalid code" });
const newCode = () => String(randomInt(1_000_000)).padStart(6, "0");

/** Passkeys and other services demand https. */
const isSecure = (baseURL: string) => baseURL.startsWith("https:");

/** A company's own service, for a company's own server. */
const SSO = isHosted ? null : { name: PROVIDER_NAME };

const waysUnderHttps = {
  sso: SSO && { ...SSO, availability: "available" },
  signup: { google: true, apple: true },
  passkeyRpId: "localhost",
  nativePasskeys: { ios: true, android: true },
};

/** Whoever went to the other service once more has proved who they are. */
const noteSignedInAgain = createAuthMiddleware(async (ctx) => {
  const { newSession } = ctx.context;
  const state = await getOAuthState();
  if (!newSession || !state?.reauthenticate) return;
  confirmedIdentity.add(newSession.session.id);
  signedInAgain.add(newSession.session.id);
});

export const accountEndpoints = () =>
  ({
    id: "tuvi-account",
    hooks: {
      before: [{ matcher: ({ path }) => path === "/sign-in/social", handler: keepInvitation }],
      after: [
        {
          matcher: ({ path }) => path?.startsWith("/callback") ?? false,
          handler: noteSignedInAgain,
        },
      ],
    },
    endpoints: {
      capabilities: createAuthEndpoint("/capabilities", { method: "GET" }, async (ctx) =>
        ctx.json({
          sso: null,
          passwordAuth: true,
          passwordReset: true,
          resetUrl: `${new URL(ctx.context.baseURL).origin}/reset-password`,
          emailCode: true,
          ...(isSecure(ctx.context.baseURL) && waysUnderHttps),
        }),
      ),
      accountSecurity: createAuthEndpoint(
        "/account-security",
        { method: "GET", use: [sessionMiddleware] },
        async (ctx) => {
          const { user, session } = ctx.context.session;
          const accounts = await ctx.context.internalAdapter.findAccounts(user.id);
          return ctx.json({
            hasPassword: accounts.some((account) => account.password),
            passwordChangeEnabled: true,
            freshOidcAuth: signedInAgain.has(session.id),
            ssoLinked: accounts.some(({ providerId }) => providerId === "oidc"),
            emailDeletion: true,
            sso: isSecure(ctx.context.baseURL) ? SSO : null,
          });
        },
      ),
      requestAccountDeletion: createAuthEndpoint(
        "/request-account-deletion",
        { method: "POST", use: [sessionMiddleware] },
        async (ctx) => {
          const { user } = ctx.context.session;
          const code = newCode();
          await ctx.context.internalAdapter.createVerificationValue({
            identifier: `delete-account-${code}`,
            value: user.id,
            expiresAt: new Date(Date.now() + CODE_LIFETIME_MS),
          });
          sendCode(user.email, code);
          return ctx.json({ status: true });
        },
      ),
      requestIdentityCode: createAuthEndpoint(
        "/request-identity-code",
        { method: "POST", use: [sessionMiddleware] },
        async (ctx) => {
          const { user } = ctx.context.session;
          const code = newCode();
          await ctx.context.internalAdapter.createVerificationValue({
            identifier: `identity-${user.id}-${code}`,
            value: user.id,
            expiresAt: new Date(Date.now() + CODE_LIFETIME_MS),
          });
          sendCode(user.email, code);
          return ctx.json({ status: true });
        },
      ),
      confirmIdentity: createAuthEndpoint(
        "/confirm-identity",
        {
          method: "POST",
          use: [sessionMiddleware],
          body: z.union([z.object({ password: z.string() }), z.object({ code: z.string() })]),
        },
        async (ctx) => {
          const { user, session } = ctx.context.session;
          if ("password" in ctx.body) {
            const isRight = await ctx.context.password.checkPassword(user.id, ctx);
            if (!isRight) throw APIError.from("BAD_REQUEST", BASE_ERROR_CODES.INVALID_PASSWORD);
          } else {
            const identifier = `identity-${user.id}-${ctx.body.code}`;
            const mailed = await ctx.context.internalAdapter.consumeVerificationValue(identifier);
            if (!mailed) throw invalidCode();
          }
          confirmedIdentity.add(session.id);
          return ctx.json({ status: true });
        },
      ),
      revokeSessionById: createAuthEndpoint(
        "/revoke-session-by-id",
        { method: "POST", use: [sessionMiddleware], body: z.object({ id: z.string() }) },
        async (ctx) => {
          const { user } = ctx.context.session;
          const sessions = await ctx.context.internalAdapter.listSessions(user.id);
          const session = sessions.find(({ id }) => id === ctx.body.id);
          if (session) await ctx.context.internalAdapter.deleteSession(session.token);
          return ctx.json({ status: true });
        },
      ),
    },
  }) satisfies BetterAuthPlugin;
