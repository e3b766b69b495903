/** The sign-up form of the public web site. */
import { z } from "zod";
import { text } from "../base/text";

export const WAITLIST_PATH = "/api/waitlist";
/**
 * Read once, when the module loads; only an unset variable gives way to the default.
 */
export const WAITLIST_ORIGIN = process.env.EXPO_PUBLIC_SITE_URL ?? "https://example.com";

/**
 * The form of the address is checked after trimming, so outer blanks don't make it invalid.
 */
export const WaitlistSignupInputSchema = z.object({
  email: text({ trim: true, max: 254 }).check(z.email()),
  name: text({ trim: true, max: 120 }).optional(),
  profession: text({ trim: true, max: 120 }).optional(),
  source: text({ trim: true, max: 64 }).optional(),
  website: z.string().optional(),
});
