/** Which servers may ask this app for passkeys: those of the domains that it was built for. */
import { hostMatchesPasskeyRpId } from "@/shared/account/passkeyRules";

const DOMAINS = process.env.EXPO_PUBLIC_PASSKEY_DOMAINS ?? "localhost";

export function isPasskeyServer(
  apiBase: string,
  domain: string | null | undefined,
  domains = DOMAINS,
): boolean {
  const known = domains.split(",").map((each) => each.trim().toLowerCase());
  if (!domain || !known.includes(domain.toLowerCase())) return false;
  try {
    const { protocol, hostname } = new URL(apiBase);
    return protocol === "https:" && hostMatchesPasskeyRpId(hostname, domain);
  } catch {
    return false;
  }
}
