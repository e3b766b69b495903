/** Extra links that the operator of a server puts into its navigation. */
import { z } from "zod";
import { text } from "../base/text";

/**
 * Base against which a path is resolved. A path that names another host ends up with a different
 * origin, which gives it away.
 */
const PLACEHOLDER_ORIGIN = "https://same-origin.invalid";
const RESERVED_ROOTS = ["/app", "/api", "/rpc", "/novnc", "/health"];

function isOwnPage(path: string): boolean {
  // URL parsers read a backslash as a slash in web addresses and drop tabs and line breaks, so
  // these are refused before parsing.
  if (!path.startsWith("/") || path.startsWith("//") || /[\\\s]/.test(path)) return false;
  if (!URL.canParse(path, PLACEHOLDER_ORIGIN)) return false;
  // The check uses the resolved pathname, without query or fragment: /x/../health becomes /health
  // and /rpc?x becomes /rpc, both reserved.
  const { origin, pathname } = new URL(path, PLACEHOLDER_ORIGIN);
  const isReserved = RESERVED_ROOTS.some(
    (root) => pathname === root || pathname.startsWith(`${root}/`),
  );
  return origin === PLACEHOLDER_ORIGIN && !isReserved;
}

const link = {
  id: text({ min: 1, max: 32 }).regex(/^[a-z0-9-]+$/),
  label: text({ trim: true, min: 1, max: 40 }),
  path: text({ max: 400 }).refine(isOwnPage),
  /** The page runs with the server's own origin. */
  trusted: z.boolean().default(false),
};

export const NavLinkSchema = z.object(link);
export type NavLink = z.infer<typeof NavLinkSchema>;

/**
 * Strict, unlike NavLinkSchema, which drops unknown members silently. Two links with the id docs
 * leave a set of one against a length of two, so the list is refused.
 */
const NavLinksSetting = z
  .array(z.strictObject(link))
  .max(10)
  .refine((links) => new Set(links.map(({ id }) => id)).size === links.length);

export function parseNavLinks(setting?: string): NavLink[] {
  if (!setting?.trim()) return [];
  let value: unknown;
  try {
    value = JSON.parse(setting);
  } catch {
    throw new Error("TUVI_NAV_LINKS must be a JSON array");
  }
  const links = NavLinksSetting.safeParse(value);
  if (links.success) return links.data;
  // An issue with the list as a whole has an empty path and is reported under "value".
  const issues = links.error.issues.map(
    ({ path, message }) => `${path.join(".") || "value"}: ${message}`,
  );
  throw new Error(`Invalid TUVI_NAV_LINKS: ${issues.join("; ")}`);
}

/** What an embedded page may do, as an HTML frame names it. */
export const navLinkSandbox = ({ trusted }: Pick<NavLink, "trusted">) =>
  `allow-scripts allow-forms allow-popups allow-downloads${trusted ? " allow-same-origin" : ""}`;
