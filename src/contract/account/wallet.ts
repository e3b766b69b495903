/** The wallet from which bots buy for the user. No credential and no cookie ever goes through it. */
import { z } from "zod";
import { IsoDate } from "../base/records";
import { text } from "../base/text";

/**
 * The status decides which other members exist: the link and code for the user come only while
 * connecting, and connectedAt only once connected.
 */
export const PaymentWalletStatusSchema = z.discriminatedUnion("status", [
  z.object({ status: z.literal("disconnected") }),
  z.object({
    status: z.literal("connecting"),
    verificationUrl: z.url(),
    userCode: z.string(),
    expiresAt: IsoDate,
  }),
  z.object({ status: z.literal("connected"), connectedAt: IsoDate }),
]);

export const PURCHASE_CARD_FIELDS = ["number", "expiry", "cvc", "postal_code"] as const;
export const PAID_REQUEST_METHODS = ["GET", "POST", "PUT", "PATCH", "DELETE"] as const;

const Reason = text({ trim: true, min: 100, max: 1000 });
const PurchaseId = text({ trim: true, min: 1, max: 100 });

/**
 * Throws on text that is no URL, so a caller has to test that first, as secureAddress does. A user
 * name or password inside the address also makes it insecure.
 */
function isSecure(address: string): boolean {
  const { protocol, username, password } = new URL(address);
  return protocol === "https:" && !username && !password;
}

/** No rule here aborts: what a bot did wrong would be lost behind the union of paid requests. */
const secureAddress = (message: string) =>
  text({ trim: true, max: 2048 })
    .refine(URL.canParse, "Invalid URL")
    .refine((address) => !URL.canParse(address) || isSecure(address), message);

/**
 * The currency pattern takes either case and the result is lower-cased, so "EUR" and "eur" end up
 * the same. The amount is a whole number from 1 to 100,000,000.
 */
export const PurchaseRequestInput = z.strictObject({
  merchantName: text({ trim: true, min: 1, max: 200 }),
  merchantUrl: secureAddress("Use the HTTPS page the purchase is made on"),
  merchantAccountId: text({ trim: true })
    .regex(/^\w{1,128}$/, "Use the merchantAccountId the page snapshot shows")
    .optional(),
  amount: z.int().min(1).max(100_000_000),
  currency: text({ trim: true })
    .regex(/^[A-Za-z]{3}$/, "Use a three-letter currency code")
    .toLowerCase(),
  reason: Reason,
});

export const PurchaseIdInput = z.strictObject({ id: PurchaseId });

/**
 * Entries must be in lower case, because a name is lower-cased before it is looked up here.
 */
const FORBIDDEN_HEADERS = new Set([
  "authorization",
  "proxy-authorization",
  "cookie",
  "host",
  "content-length",
  "connection",
  "keep-alive",
  "transfer-encoding",
  "upgrade",
  "te",
  "trailer",
]);

/**
 * A line break in a value could start another header, so it is refused; an empty value passes. The
 * rules on names and count run over the whole map, so their issues carry the path of the headers,
 * not of one header.
 */
const PaidRequestHeaders = z
  .record(
    z.string(),
    z
      .string()
      .refine(
        (value) => value.length <= 2048 && !/[\r\n]/.test(value),
        "Header values are one line",
      ),
  )
  .refine(
    (headers) => Object.keys(headers).every((name) => /^[A-Za-z0-9-]{1,64}$/.test(name)),
    "Use plain header names",
  )
  .refine((headers) => Object.keys(headers).length <= 20, "At most 20 headers")
  .refine(
    (headers) => !Object.keys(headers).some((name) => FORBIDDEN_HEADERS.has(name.toLowerCase())),
    "Credentials, cookies and connection headers can't be sent",
  );

/**
 * The method is filled in before the last rule runs, so a body without a method is refused as a
 * GET. Even an empty body counts as one.
 */
const NewPaidRequest = z
  .strictObject({
    url: secureAddress("Use an HTTPS URL"),
    method: text({ trim: true }).toUpperCase().pipe(z.enum(PAID_REQUEST_METHODS)).default("GET"),
    headers: PaidRequestHeaders.optional(),
    body: text({ max: 65_536 }).optional(),
    reason: Reason,
  })
  .refine(({ method, body }) => method !== "GET" || body === undefined, {
    path: ["body"],
    error: "A GET request has no body",
  });

/**
 * Both forms are strict, so an input that mixes a purchase id with a new request matches neither.
 */
export const PaidRequestInput = z.union([z.strictObject({ purchase: PurchaseId }), NewPaidRequest]);
