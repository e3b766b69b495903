/** When a passkey is offered, and to whom it belongs. */

const OFFER_WINDOW_MS = 3_600_000;

interface OfferFacts {
  userCreatedAt: string;
  sessionCreatedAt: string;
  dismissed: boolean;
  passkeyCount: number;
}

/** Only who has just signed up is asked, and only once. */
export function shouldOfferPasskey(facts: OfferFacts): boolean {
  if (facts.dismissed || facts.passkeyCount > 0) return false;
  const age = Date.parse(facts.sessionCreatedAt) - Date.parse(facts.userCreatedAt);
  return age >= 0 && age < OFFER_WINDOW_MS;
}

export const passkeyOfferDismissedKey = (userId: string) =>
  `tuvi.passkey-offer-dismissed.${userId}`;

/** A passkey of a domain also serves its subdomains. */
export function hostMatchesPasskeyRpId(host: string, rpId: string): boolean {
  if (!rpId) return false;
  const [name, domain] = [host.toLowerCase(), rpId.toLowerCase()];
  return name === domain || name.endsWith(`.${domain}`);
}
